import type { App } from '../../../app';
import { remediationRecords } from '../../../data/moduleRecords/moduleRecords';
import type { PickedFile } from '../../../platform/platform';
import { routes } from '../../../routes';
import { runWithProgress } from '../../../ui/ProgressDialog';
import { openDocument } from '../../documents';
import { teacherProfile } from '../../profile';
import { isOutdated, sheetCopies } from '../../sheetCopies';
import { phoneSheet, storedSheet } from '../../sheets';
import { sheetList } from '../list/sheetList';
import type { ListedSheet } from '../list/sheetTexts';

/** Without network, the copy of a sheet stands in for it. */
export async function openSheet(app: App, sheet: ListedSheet): Promise<void> {
  if (!sheet.id) return;
  if (sheet.onPhone) await openPhoneSheet(app, sheet.id);
  else if (app.service(sheetList).state.value.offlineSince) await openAsPdf(app, sheet);
  else await app.navigator.open(routes.sheet, { source: storedSheet(app, sheet.id) });
  await app.service(sheetList).load();
}

async function openPhoneSheet(app: App, recordId: string): Promise<void> {
  const store = await app.service(remediationRecords).open();
  const { school, schoolYear, fullName } = app.service(teacherProfile).current.value;
  const source = phoneSheet(app, { store, recordId, mark: [school, schoolYear, fullName] });
  await app.navigator.open(routes.sheet, { source });
}

export async function openAsPdf(app: App, sheet: ListedSheet): Promise<void> {
  const file = await pdfOf(app, sheet, "Impossible d'ouvrir le PDF. Vérifiez votre connexion.");
  if (file) await openDocument(app, file);
}

export async function printSheet(app: App, sheet: ListedSheet): Promise<void> {
  const failed = "Impossible d'imprimer la fiche. Vérifiez votre connexion.";
  const file = await pdfOf(app, sheet, failed);
  if (file)
    await app.platform.outside
      .print(file.name.replace(/\.pdf$/, ''), file.bytes)
      .catch(() => app.navigator.showTimedMessage(failed));
}

/** The phone's copy where it is the newest, else a new file of the backend, which becomes the copy. */
async function pdfOf(app: App, sheet: ListedSheet, failed: string): Promise<PickedFile | undefined> {
  const { id, entry, generated } = sheet;
  if (!id) return undefined;
  const copies = app.service(sheetCopies);
  const name = `fiche_${sheet.title.replace(/[^\p{L}\p{N}]+/gu, '_').slice(0, 60)}.pdf`;
  const isOffline = app.service(sheetList).state.value.offlineSince !== undefined;
  const kept = await copies.read(id, 'PDF').catch(() => undefined);
  const copied = copies.index.value?.get(id)?.copies.PDF?.telecharge_le;
  if (kept && (isOffline || (copied && !isOutdated(entry, copied)))) return { name, bytes: kept };
  if (isOffline) {
    app.navigator.showTimedMessage("Cette fiche n'est disponible qu'en ligne. Vérifiez votre connexion.");
    return undefined;
  }
  try {
    const bytes = await runWithProgress(app.navigator, () => copies.exported(id, 'PDF'));
    if (generated) void copies.download({ id, generated }, 'PDF', () => Promise.resolve(bytes));
    return { name, bytes };
  } catch {
    app.navigator.showTimedMessage(failed);
    return undefined;
  }
}
