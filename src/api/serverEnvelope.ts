import { ServerRefusal, UnreadableAnswerError } from '../core/errors';
import { objectOf, type JsonObject } from './exchange';

/**
 * What a successful answer gives, empty where it gives nothing: `{ "status": "SUCCESS", "data": {…} }`. Any other one
 * is thrown.
 */
export function dataOf(httpStatus: number, answer: JsonObject, refused = refusedText): JsonObject {
  const { status, data, code, message } = answer;
  if (httpStatus < 400 && status === 'SUCCESS') return objectOf(data) ?? {};
  // What a portal or a proxy answers must pass neither for empty data nor for a refusal.
  if (status === undefined && code === undefined && message === undefined)
    throw new UnreadableAnswerError('not an answer of the backend');
  const told = wordOf(message);
  // An older backend answers so to a route that it does not have.
  if (httpStatus === 404 && code === undefined && told?.startsWith('Route inconnue'))
    throw new ServerRefusal(404, 'SERVICE_INDISPONIBLE', unknownRouteText);
  throw new ServerRefusal(httpStatus, wordOf(code), told || refused);
}

const refusedText =
  "Le serveur a refusé l'opération. Réessayez ; si cela continue, écrivez au service client (menu Plus).";
const unknownRouteText =
  "Ce service en ligne n'est pas encore disponible. Réessayez plus tard, ou écrivez au service client (menu Plus).";

const wordOf = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : undefined);
