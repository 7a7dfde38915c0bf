/*
 * Downloads one large file into the phone's private files and resumes after a cut. `downloadFile`
 * repeats `attempt`, which takes the length already stored as its offset, has `openFile` ask for
 * the rest and lets `receive` append it. The stored length is the only memory between attempts, so
 * the file must hold nothing but a correct beginning. The class of a failure decides what follows:
 * passing ones are tried again, a refusal or an interruption ends the transfer.
 */
import type { Clock } from '../core/clock';
import { NoConnectionError } from '../core/errors';
import { withTimeLimit } from '../core/timeLimit';
import type { Platform, PrivateFiles } from '../platform/platform';

/** The transfer ends for good: `refused` where something was unsafe. The message is ready to show. */
export class DownloadRefusal extends Error {
  override name = 'DownloadRefusal';
  constructor(
    message: string,
    readonly refused = false,
  ) {
    super(message);
  }
}
/** The teacher stopped it. */
export class DownloadInterrupted extends Error {
  override name = 'DownloadInterrupted';
}
/** Worth another attempt; never shown. */
class TransferError extends Error {
  override name = 'TransferError';
}

export interface Transfer {
  readonly address: string;
  readonly size: number;
  /** Holds the first bytes of the file, in their order, and nothing else. */
  readonly path: string;
  readonly signal: AbortSignal;
  /** Told once for each thousandth. */
  readonly onProgress: (receivedBytes: number) => void;
}

type Phone = Pick<Platform, 'clock' | 'files' | 'network'>;

/** Brings a large file onto the phone. It goes on where an earlier attempt was cut, and tries four times. */
export async function downloadFile(phone: Phone, transfer: Transfer): Promise<void> {
  const { signal } = transfer;
  // Seconds to wait after each failed attempt; `undefined` marks the fourth, whose failure is
  // thrown.
  for (const wait of [2, 5, 10, undefined]) {
    try {
      await attempt(phone, transfer);
      return;
    } catch (failure) {
      // Comes first because an abort also surfaces as a lost connection, which would be tried
      // again. The stored bytes stay for a later call.
      if (signal.aborted) throw new DownloadInterrupted();
      if (failure instanceof DownloadRefusal && failure.refused) await phone.files.delete(transfer.path);
      const isPassing = failure instanceof TransferError || failure instanceof NoConnectionError;
      if (!isPassing || wait === undefined) throw failure;
      // Nothing is awaited between the abort check above and the listener set in `pause`: an abort
      // in such a gap would go unheard.
      await pause(phone.clock, wait, signal);
    }
  }
}

async function attempt(phone: Phone, transfer: Transfer): Promise<void> {
  const { files } = phone;
  const { path, size, signal } = transfer;
  let offset = (await files.size(path)) ?? 0;
  if (offset > size) {
    await files.delete(path);
    offset = 0;
  }
  // Already whole: no request and no progress call. A `size` of 0 ends here too, so `receive`
  // never divides by zero.
  if (offset === size) return;
  const answer = await openFile(phone, transfer.address, offset, signal);
  const fail = async (failure: Error, forget = false): Promise<never> => {
    await answer.body?.cancel().catch(() => {});
    if (forget) await files.delete(path);
    throw failure;
  };
  if (answer.status === 416) await fail(new TransferError('plage refusee'), true);
  if (answer.status === 404)
    await fail(new DownloadRefusal('Le fichier de mise à jour est introuvable sur GitHub. Réessayez plus tard.'));
  // The dash in the comparison matters: with 500 bytes stored, `bytes 5000-` must not pass for
  // `bytes 500-`.
  if (answer.status === 206 && offset > 0) {
    if (!answer.headers.get('content-range')?.startsWith(`bytes ${offset}-`))
      await fail(new TransferError('plage inattendue'), true);
  } else if (answer.status === 200) {
    // A 200 brings the whole file even where a range was asked for; appended to the stored part,
    // it would give a corrupt file.
    await files.delete(path);
    offset = 0;
  } else await fail(new TransferError(`HTTP ${answer.status}`));
  await receive(files, answer, transfer, offset);
}

/** The answer's head. Redirects are followed by hand: each must be secure. */
async function openFile({ clock, network }: Phone, address: string, offset: number, signal: AbortSignal) {
  let next = address;
  for (let request = 0; ; request++) {
    const answer = await withTimeLimit(clock, 30, (late) =>
      network.fetch(
        new Request(next, {
          ...(offset > 0 && { headers: { range: `bytes=${offset}-` } }),
          redirect: 'manual',
          cache: 'no-store',
          signal: AbortSignal.any([signal, late]),
        }),
      ),
    ).catch(() => {
      throw new NoConnectionError();
    });
    const location = answer.status >= 300 && answer.status < 400 && answer.headers.get('location');
    if (!location) return answer;
    await answer.body?.cancel().catch(() => {});
    // Five redirects are followed and the sixth fails; the stored bytes stay.
    if (request >= 5) throw new DownloadRefusal('Téléchargement impossible : trop de redirections.');
    const target = URL.canParse(location, next) ? new URL(location, next) : undefined;
    // A target that cannot be parsed is `undefined` and is refused here as well.
    if (target?.protocol !== 'https:')
      throw new DownloadRefusal('Téléchargement refusé : adresse non sécurisée.', true);
    next = target.href;
  }
}

/** Each write opens the file anew: it is worth a megabyte. */
const pieceSize = 1_048_576;

async function receive(files: PrivateFiles, answer: Response, transfer: Transfer, from: number): Promise<void> {
  const { path, size, signal, onProgress } = transfer;
  const reader = (answer.body ?? new Blob().stream()).getReader();
  const stop = () => void reader.cancel().catch(() => {});
  signal.addEventListener('abort', stop);
  let waiting: Uint8Array[] = [];
  let held = 0;
  let offset = from;
  // Below any real value, so that the first chunk is told even at thousandth 0.
  let told = -1;
  const write = async () => {
    const bytes = new Uint8Array(held);
    let at = 0;
    for (const chunk of waiting) {
      bytes.set(chunk, at);
      at += chunk.length;
    }
    waiting = [];
    held = 0;
    if (bytes.length > 0) await files.append(path, bytes);
  };
  try {
    for (;;) {
      // A broken read leaves the loop just as a normal end does; the length check after it tells
      // them apart.
      const chunk = await reader.read().catch(() => undefined);
      if (signal.aborted || !chunk || chunk.done) break;
      const { value } = chunk;
      offset += value.length;
      if (offset > size) throw new DownloadRefusal('Le fichier reçu est plus gros que prévu : il a été refusé.', true);
      waiting.push(value);
      held += value.length;
      if (held >= pieceSize) await write();
      // With a `size` of 50,000,000, offset 125,000 gives 2, and nothing more is told before
      // 150,000.
      const thousandth = Math.floor((offset * 1000) / size);
      if (thousandth !== told) onProgress(offset);
      told = thousandth;
    }
    await write(); // what came before a cut need not come again
  } finally {
    signal.removeEventListener('abort', stop);
    stop();
  }
  // Comes before the length check, since a stopped transfer that is short would otherwise pass for
  // a cut.
  if (signal.aborted) throw new DownloadInterrupted();
  if (offset !== size) throw new TransferError('connexion interrompue');
}

const pause = (clock: Clock, seconds: number, signal: AbortSignal) =>
  new Promise<void>((resolve, reject) => {
    const stop = () => {
      cancel();
      reject(new DownloadInterrupted());
    };
    // Assigned before `stop` can run, as the listener is added last. The timer removes that
    // listener, else each wait would leave one on the signal.
    const cancel = clock.after(seconds * 1000, () => {
      signal.removeEventListener('abort', stop);
      resolve();
    });
    signal.addEventListener('abort', stop, { once: true });
  });
