import { ServerRefusal, UnreadableAnswerError } from '../core/errors';
import { objectOf, type JsonObject } from './exchange';

/**
 * What a successful answer gives, empty where it gives nothing: `{ "status": "SUCCESS", "data": {…} }`. Any other one
 * is thrown.
 */
export function dataOf(httpStatus: number, answer: JsonObject, refused?: string): JsonObject {
  const { status, data } = answer;
  if (httpStatus >= 400 || status !== 'SUCCESS') throw refusalOf(httpStatus, answer, refused);
  const given = objectOf(data ?? {});
  if (!given) throw new UnreadableAnswerError('"data" is not an object');
  return given;
}

/** Why an answer gives nothing; `refused` stands for a reason that the backend does not name. */
export function refusalOf(httpStatus: number, { status, code, message }: JsonObject, refused = refusedText): Error {
  // What a portal or a proxy answers must pass neither for empty data nor for a refusal.
  if (status === undefined && code === undefined && message === undefined)
    return new UnreadableAnswerError('not an answer of the backend');
  const told = wordOf(message);
  // An older backend answers so to a route that it does not have.
  if (code === undefined && told?.startsWith('Route inconnue'))
    return new ServerRefusal(httpStatus, 'SERVICE_INDISPONIBLE', unknownRouteText);
  return new ServerRefusal(httpStatus, wordOf(code), told || refused);
}

const refusedText =
  "Le serveur a refusé l'opération. Réessayez ; si cela continue, écrivez au service client (« Réglages », « Nous contacter »).";
const unknownRouteText =
  "Ce service en ligne n'est pas encore disponible. Réessayez plus tard, ou écrivez au service client (« Réglages », « Nous contacter »).";

const wordOf = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : undefined);
