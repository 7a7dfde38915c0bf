import * as v from 'valibot';
import { dayOf } from '../../src/core/clock';
import { identify } from './identify';
import { Malformed, Refusal, TooMuch } from './refusal';
import type { Caller, Route, Surroundings } from './route';
import { isObject, tooMuch } from './shapes';
import { refuseOldVersion } from './versions';

/** Before anything of the body is read: nobody waits for what a stranger sends. */
export function admit(route: Route, { headers }: Request, { versions, now, data }: Surroundings): void {
  if (route.path !== '/app/version') refuseOldVersion(versions, headers.get('x-app-version'), dayOf(now()));
  identify(headers, route.access, data);
}

/** From a request to the answer that the phone reads. */
export async function answer(
  route: Route,
  request: Request,
  params: Readonly<Record<string, string>>,
  around: Surroundings,
): Promise<Response> {
  const query = check(route.query, queryOf(request), 'query');
  const body = check(route.body, request.method === 'GET' ? {} : await bodyOf(request), 'body');
  // Only now: while the body was on its way the phone may have joined another account.
  const caller = identify(request.headers, route.access, around.data);
  for (const part of [query, body]) {
    if (caller && isObject(part) && 'device_id' in part && part.device_id !== caller.device)
      throw new Malformed(`device_id ${String(part.device_id)} is not the device of the headers, ${caller.device}`);
  }
  const call = { ...around, ...caller!, params, query, body, request };
  if (caller) noteContact(call);
  const result = await around.data.transaction(() => route.handle(call), caller && [caller.account]);
  return result instanceof Response ? result : Response.json({ status: 'SUCCESS', ...(result && { data: result }) });
}

/** Noted once a minute at most: each change of an account is written to the disk. */
function noteContact({ data, account: id, now }: Surroundings & Caller): void {
  const account = data.accounts.get(id);
  const lastContact = now().toISOString();
  if (!account || account.lastContact?.slice(0, 16) === lastContact.slice(0, 16)) return;
  data.transaction(() => data.accounts.set(id, { ...account, lastContact }));
}

export const refusalAnswer = ({ code, message, status }: Refusal): Response =>
  Response.json({ ...(code && { code }), message }, { status });

function queryOf(request: Request): Record<string, string> {
  const given = new URL(request.url).searchParams;
  for (const name of given.keys()) if (given.getAll(name).length > 1) throw new Malformed(`query.${name} given twice`);
  return Object.fromEntries(given);
}

async function bodyOf(request: Request): Promise<unknown> {
  const type = request.headers.get('content-type');
  if (!type?.startsWith('application/json')) throw new Malformed(`content-type ${type} instead of application/json`);
  const text = await request.text();
  if (!hasFewPieces(text)) throw new TooMuch();
  try {
    return JSON.parse(text);
  } catch {
    throw new Malformed(`the body is not JSON: ${text.slice(0, 100)}`);
  }
}

/** Of what a route takes, so much is read: nobody but the account's phone has a document to send. */
export const largestBody: Readonly<Record<Route['access'], number>> = {
  anyone: 10_000,
  device: 200_000,
  account: 17_000_000,
};

/** A long text is read at once, millions of small lists take seconds in which nobody else is answered. */
function hasFewPieces(json: string): boolean {
  let left = 300_000;
  for (const sign of ',[{')
    for (let at = json.indexOf(sign); at >= 0 && left > 0; at = json.indexOf(sign, at + 1)) left--;
  return left > 0;
}

function check(schema: v.GenericSchema, value: unknown, part: string): unknown {
  // The first fault of a value is enough: what is too long is compared with nothing else.
  const result = v.safeParse(schema, value, { abortPipeEarly: true });
  if (result.success) return result.output;
  if (result.issues.some(({ message }) => message === tooMuch)) throw new TooMuch();
  throw new Malformed(
    result.issues
      .slice(0, 20)
      .map((issue) => `${[part, v.getDotPath(issue)].filter(Boolean).join('.')}: ${issue.message.slice(0, 200)}`)
      .join('; '),
  );
}
