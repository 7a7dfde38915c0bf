import { AppError, RuleError, TimeoutError } from '../core/errors';
import { readUtf8OrNothing, type Answer } from './exchange';
import type { Method, RequestClient } from './requestClient';
import { refusalOf } from './serverEnvelope';

/** The file that an answer brings; where there is none, the backend's own reason, else `refused`. */
export function fileIn(answer: Answer, refused: string): Uint8Array<ArrayBuffer> {
  if (answer.status === 200) return answer.bytes;
  const refusal = readUtf8OrNothing(answer);
  throw refusal ? refusalOf(answer.status, refusal, refused) : new RuleError(refused);
}

/** A file that the backend makes: its making and its way here may take long. */
export async function downloadFile(
  requests: RequestClient,
  method: Method,
  path: string,
  { body, seconds }: { body?: object; seconds: number },
): Promise<Uint8Array<ArrayBuffer>> {
  const answer = await requests.sendForBytes(method, path, body, seconds).catch((failure: unknown) => {
    throw failure instanceof TimeoutError ? new AppError(slowText) : failure;
  });
  return fileIn(answer, 'Téléchargement impossible. Réessayez.');
}

const slowText = 'Le téléchargement prend trop de temps (réseau lent). Réessayez avec une meilleure connexion.';
