import { dayOf } from '../../core/clock';
import { formatShortDate } from '../../core/days';
import type { OfflineIndexEntry } from './offlineSheetStore';
import type { CopyDownload } from './sheetCopies';
import { copiesEnd } from './storedSheets';

/** Whether a sheet can be read without network, and how long; it follows the PDF copy. */
export function offlineCopyStatusText(kept: OfflineIndexEntry | undefined, download: CopyDownload | undefined): string {
  if (download === 'telechargement') return 'Téléchargement en cours';
  if (kept?.copies.PDF)
    return `Disponible hors ligne jusqu'au ${formatShortDate(dayOf(copiesEnd(kept.date_generation)))}`;
  return download === 'echec' ? 'Téléchargement impossible — réessayer' : 'En ligne uniquement';
}
