/*
 * Checks that the browser can keep data, and turns a failed start into a page with a reason and a
 * button that reloads. The two halves meet in the error's name: what `requireStorage` throws is
 * looked up in `reasons` by `showStartError`.
 */
import { notFetchedMessage } from '../core/failureMessages';
import { valueAt } from '../core/valueAt';
import { showNotice } from './noticePage';

/** What the browser must offer for a teacher's data to be kept safely; some offer it at secure addresses only. */
export async function requireStorage(): Promise<void> {
  // The order matters: `navigator.storage` may be undefined, and `in` would throw on it.
  const offered =
    'indexedDB' in window && 'locks' in navigator && 'storage' in navigator && 'getDirectory' in navigator.storage;
  if (!offered) throw new DOMException('no storage', 'NotSupportedError');
  // A browser may have the method and still refuse: calling it brings the refusal out now.
  await navigator.storage.getDirectory();
}

const kept = "Vos données restent sur ce téléphone : rien n'a été effacé.";
/**
 * The keys are names of `DOMException`s.
 */
const reasons = {
  NotSupportedError:
    'Ce navigateur ne peut pas garder vos données. Ouvrez le Marelune dans une version récente de Chrome, à une adresse qui commence par « https ».',
  SecurityError:
    'Le navigateur interdit au Marelune de garder vos données. Autorisez les cookies et les données de ce site, puis réessayez.',
  QuotaExceededError: `Le téléphone manque de place. Libérez-en, puis réessayez. ${kept}`,
} satisfies Readonly<Record<string, string>>;

/** Never a blank page, and nothing stored is touched. */
export function showStartError(error: unknown, title = "Le Marelune n'a pas pu démarrer"): void {
  console.error(error);
  // A thrown value that is no `Error` gets the name `Error`, which has no entry in `reasons`, so a
  // later text is taken.
  const { name } = error instanceof Error ? error : new Error(String(error));
  showNotice(
    {
      title,
      text:
        valueAt(reasons, name) ??
        notFetchedMessage(error) ??
        `${kept} Si cela se répète, vérifiez la connexion Internet et la place libre du téléphone.`,
      action: 'Réessayer',
    },
    () => location.reload(),
  );
}
