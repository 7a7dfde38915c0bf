/** What became of the copies of one document. */
export interface SaveResult {
  readonly savedInMyDocuments: boolean;
  /** Where the copy in the public Downloads folder lies, when it is certain. */
  readonly downloadsCopyPath?: string;
  readonly phoneFull?: boolean;
}

/** Below the phone's Downloads folder. */
export const downloadsFolder = 'Marelune/Mes documents';

export function documentCopySavedMessage({ savedInMyDocuments, downloadsCopyPath, phoneFull }: SaveResult): string {
  if (downloadsCopyPath !== undefined)
    return `Copie enregistrée dans Téléchargements/${downloadsFolder}${savedInMyDocuments ? ' et dans « Mes documents »' : ''}.`;
  if (savedInMyDocuments) return 'Copie enregistrée dans « Mes documents » (gardée 30 jours).';
  const reason = phoneFull ? 'La mémoire du téléphone est pleine. ' : '';
  return `${reason}Le document n'a pas pu être copié : partagez-le pour le garder.`;
}
