import type { App } from '../../../app';
import { isKindergartenLevel } from '../../../core/levels';
import { kindergartenRecords, remediationRecords } from '../../../data/moduleRecords/moduleRecords';
import type { PickedFile } from '../../../platform/platform';
import { routes } from '../../../routes';
import { runWithProgress } from '../../../ui/ProgressDialog';
import { openDocument, printDocument } from '../../documents';
import { findOfflineCopy, type ListedSheet, newestFile, sheetList } from '../../sheetCopies';
import {
  correctionsWaitText,
  keptCorrections,
  phoneSheet,
  readPhoneSheet,
  saveKeptCorrections,
  sheetFileName,
  storedSheet,
} from '../../sheets';

const isOffline = (app: App): boolean => app.service(sheetList).state.value.offlineSince !== undefined;

/** At a glance; without network, the copy of a sheet stands in for it. */
export async function openSheet(app: App, sheet: ListedSheet): Promise<void> {
  if (!sheet.id) return;
  if (sheet.onPhone) await openPhoneSheet(app, sheet.id);
  else if (isOffline(app)) await openAsPdf(app, sheet);
  else await app.navigator.open(routes.sheetViewer, { sheet: sheet.entry });
  void app.service(sheetList).refresh();
}

export async function editSheet(app: App, { id }: ListedSheet): Promise<void> {
  if (!id) return;
  await app.navigator.open(routes.sheet, { source: storedSheet(app, id) });
  void app.service(sheetList).refresh();
}

async function openPhoneSheet(app: App, recordId: string): Promise<void> {
  const store = await app.service(remediationRecords).open();
  const source = phoneSheet(app, { store, recordId });
  await app.navigator.open(routes.sheet, { source });
}

export async function openAsPdf(app: App, sheet: ListedSheet): Promise<void> {
  const file = await pdfOf(app, sheet, "Impossible d'ouvrir le PDF. Vérifiez votre connexion.");
  if (file) await openDocument(app, file);
}

export async function printSheet(app: App, sheet: ListedSheet): Promise<void> {
  const failed = "Impossible d'imprimer la fiche. Vérifiez votre connexion.";
  const file = await pdfOf(app, sheet, failed);
  if (file) await printDocument(app, file).catch(() => app.navigator.showTimedMessage(failed));
}

/**
 * A sheet of the kindergarten is a record of its class too: until its corrections have left, only the phone has them, and
 * without network nothing is newer.
 */
async function recordPdf(app: App, id: string, level: ListedSheet['level']): Promise<PickedFile | undefined> {
  if (!isKindergartenLevel(level)) return undefined;
  const store = await app.service(kindergartenRecords).open();
  const record = await store.getRecord(id);
  if (!record || record.supprime || (record.etat_local === 'synchronise' && !isOffline(app))) return undefined;
  // Corrected in « Mes fiches » without network, it is kept apart until it can be saved.
  const sheet = await readPhoneSheet(store, id, keptCorrections(app.platform, id).read());
  const bytes = await phoneSheet(app, { store, recordId: id }).makeFile!('PDF', sheet);
  return { name: `${sheetFileName(sheet)}.pdf`, bytes };
}

/** The phone's copy where it is the newest, or where there is no network; else a new file of the backend. */
async function pdfOf(app: App, { id, entry, level }: ListedSheet, failed: string): Promise<PickedFile | undefined> {
  if (!id) return undefined;
  const ofRecord = await recordPdf(app, id, level);
  if (ofRecord) return ofRecord;
  const offline = isOffline(app);
  const waits = keptCorrections(app.platform, id).read() !== undefined;
  const save = () => runWithProgress(app.navigator, () => saveKeptCorrections(app, id));
  const waiting = waits && (offline ? correctionsWaitText : await save());
  if (waiting) app.navigator.showTimedMessage(waiting);
  const copy = await findOfflineCopy(app, entry, 'PDF', { current: !offline });
  if (copy) return copy;
  let problem = "Cette fiche n'est disponible qu'en ligne. Vérifiez votre connexion.";
  if (!offline)
    try {
      return await runWithProgress(app.navigator, () => newestFile(app, entry, 'PDF'));
    } catch {
      problem = failed;
    }
  app.navigator.showTimedMessage(problem);
  return undefined;
}
