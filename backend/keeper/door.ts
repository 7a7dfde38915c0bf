import { createHash, randomBytes, timingSafeEqual } from 'node:crypto';
import { chmodSync, writeFileSync } from 'node:fs';
import * as v from 'valibot';
import { Refusal } from '../http/refusal';
import { list, writing } from '../http/shapes';
import { atDesk, type Desk } from './desk';

/** Where the keeper's command asks: only who can read the backend's own files knows the key. */
export const deskPath = '/gestion';
export const keyFile = (port: number): string => `.data/backend-${port}.cle`;

/** Another one at each start, which nobody but the account that runs the backend may read. */
export function makeKey(port: number): string {
  const key = randomBytes(32).toString('hex');
  const file = keyFile(port);
  writeFileSync(file, '', { mode: 0o600 });
  chmodSync(file, 0o600); // one that lay there keeps its rights
  writeFileSync(file, key);
  return key;
}

const words = v.strictObject({ words: list(writing, 200) });
const digest = (secret: string) => createHash('sha256').update(secret).digest();

export async function openDesk(request: Request, key: string, desk: Desk): Promise<Response> {
  const given = request.headers.get('authorization') ?? '';
  if (!timingSafeEqual(digest(given), digest(`Bearer ${key}`))) throw new Refusal('Clé inconnue.', undefined, 403);
  const asked = v.parse(words, await request.json());
  return Response.json(atDesk(desk, asked.words));
}
