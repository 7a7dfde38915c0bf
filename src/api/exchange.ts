import { NoConnectionError, UnreadableAnswerError } from '../core/errors';
import type { Network } from '../platform/platform';

export type JsonObject = Readonly<Record<string, unknown>>;

export interface Outgoing {
  readonly method: 'GET' | 'POST';
  /** Begins with "/"; its values are encoded, see `apiPath`. */
  readonly path: string;
  /** Sent as JSON. */
  readonly body?: object | undefined;
}

/** A whole answer: its body has arrived. */
export interface Answer {
  readonly status: number;
  readonly headers: Headers;
  readonly bytes: Uint8Array<ArrayBuffer>;
}

/** One request over the network. Fails with a `NoConnectionError` where no whole answer came. */
export async function exchange(
  network: Network,
  baseUrl: string,
  { method, path, body }: Outgoing,
  headers: Readonly<Record<string, string>>,
  signal: AbortSignal,
): Promise<Answer> {
  signal.throwIfAborted();
  const request = new Request(baseUrl + path, {
    method,
    headers: body ? { 'content-type': 'application/json', ...headers } : headers,
    body: body ? JSON.stringify(body) : null,
    signal,
    cache: 'no-store',
    // A browser repeats a redirected POST as a GET, whose success would be taken for that of what was sent.
    redirect: method === 'GET' ? 'follow' : 'error',
  });
  try {
    const response = await network.fetch(request);
    return {
      status: response.status,
      headers: response.headers,
      bytes: new Uint8Array(await response.arrayBuffer()),
    };
  } catch {
    throw new NoConnectionError();
  }
}

/** The answer's JSON object, read in the charset that its head declares. */
export const readDeclared = ({ headers, bytes }: Answer): JsonObject =>
  parseObject(bytes, charsetOf(headers.get('content-type') ?? ''));

/** The answer's JSON object, read as UTF-8 whatever its head declares. */
export const readUtf8 = ({ bytes }: Answer): JsonObject => parseObject(bytes, 'utf-8');

export function readUtf8OrNothing(answer: Answer): JsonObject | undefined {
  try {
    return readUtf8(answer);
  } catch {
    return undefined;
  }
}

/** The member as an object; `undefined` where it is anything else. */
export const objectOf = (value: unknown): JsonObject | undefined =>
  typeof value === 'object' && value !== null && !Array.isArray(value) ? (value as JsonObject) : undefined;

function parseObject(bytes: Uint8Array, charset: string): JsonObject {
  let value: unknown;
  try {
    value = JSON.parse(new TextDecoder(charset, { fatal: true }).decode(bytes));
  } catch {
    throw new UnreadableAnswerError('not JSON');
  }
  const object = objectOf(value);
  if (!object) throw new UnreadableAnswerError('not an object');
  return object;
}

function charsetOf(contentType: string): string {
  const named = /charset\s*=\s*"?([^\s;"]+)/i.exec(contentType)?.[1];
  try {
    if (named) return new TextDecoder(named).encoding;
  } catch {
    return 'latin1';
  }
  return /^\s*application\/json\s*(;|$)/i.test(contentType) ? 'utf-8' : 'latin1';
}
