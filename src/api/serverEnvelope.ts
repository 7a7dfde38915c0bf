import { ServerRefusal } from '../core/errors';
import { objectOf, type JsonObject } from './exchange';

/** A successful answer of the backend: `{ "status": "SUCCESS", "data": {…}, "message": "…" }`. */
export class ServerEnvelope {
  constructor(readonly answer: JsonObject) {}

  get data(): JsonObject {
    const { data } = this.answer;
    if (data === undefined || data === null) return {};
    const object = objectOf(data);
    if (!object) throw new TypeError('"data" is not an object');
    return object;
  }

  get message(): string {
    return textOf(this.answer, 'message') ?? '';
  }
}

/** The answer as a success, or its refusal thrown. Nothing stands for a body that could not be read. */
export function openEnvelope(status: number, answer: JsonObject | undefined): ServerEnvelope {
  if (!answer) throw new ServerRefusal(status, undefined, `Réponse illisible du serveur (code ${status}).`);
  if (status === 200 && answer['status'] === 'SUCCESS') return new ServerEnvelope(answer);
  const code = textOf(answer, 'code');
  const message = textOf(answer, 'message');
  // An older backend answers so to a route that it does not have.
  if (status === 404 && code === undefined && message?.startsWith('Route inconnue'))
    throw new ServerRefusal(
      404,
      'SERVICE_INDISPONIBLE',
      "Ce service en ligne n'est pas encore disponible. Réessayez plus tard, ou écrivez au service client (menu Plus).",
    );
  throw new ServerRefusal(
    status,
    code,
    message ?? "Le serveur a refusé l'opération. Réessayez ; si cela continue, écrivez au service client (menu Plus).",
  );
}

function textOf(answer: JsonObject, member: string): string | undefined {
  const value = answer[member] ?? undefined;
  if (value !== undefined && typeof value !== 'string') throw new TypeError(`"${member}" is not a text`);
  return value;
}
