import type { App } from '../../app';
import { isConnectionFailure } from '../../core/failureMessages';
import { textOf } from '../../data/json';
import type { PickedFile } from '../../platform/platform';
import type { SheetFormat } from '../../data/client/sheets';
import { isOutdated, lastChange, sheetCopies } from './sheetCopies';
import { storedMoment, type SheetEntry } from './storedSheets';

/** The phone's copy of a sheet, where it is whole and in time; `current`: and no older than the sheet's last change. */
export async function findOfflineCopy(
  app: App,
  sheet: SheetEntry,
  format: SheetFormat,
  { current = false } = {},
): Promise<PickedFile | undefined> {
  const copies = app.service(sheetCopies);
  const id = textOf(sheet['fiche_id']) ?? '';
  const bytes = await copies.read(id, format).catch(() => undefined);
  const copy = copies.index.value?.get(id)?.copies[format];
  if (!bytes || (current && copy && isOutdated(copy, sheet))) return undefined;
  // What the phone knows of the sheet may be old too.
  if (app.session.sessionElsewhere.value) app.navigator.showTimedMessage(elsewhereText);
  return named(app, format, bytes);
}

/**
 * The sheet's file as the backend makes it now; it becomes the phone's copy. Where no answer comes, the copy that is there
 * serves although the sheet has changed since, and the teacher is told.
 */
export async function newestFile(app: App, sheet: SheetEntry, format: SheetFormat): Promise<PickedFile> {
  const copies = app.service(sheetCopies);
  const id = textOf(sheet['fiche_id']) ?? '';
  try {
    const bytes = await copies.exported(id, format);
    keepAsCopy(app, sheet, format, bytes);
    return named(app, format, bytes);
  } catch (failure) {
    const older = isConnectionFailure(failure) && (await findOfflineCopy(app, sheet, format));
    if (!older) throw failure;
    app.navigator.showTimedMessage("Le réseau ne répond pas : cette copie n'a pas vos dernières corrections.");
    return older;
  }
}

/** Nobody waits for it: without a copy the sheet only needs the network later. */
export function keepAsCopy(app: App, sheet: SheetEntry, format: SheetFormat, bytes: Uint8Array<ArrayBuffer>): void {
  app.service(sheetCopies).made.value++; // its pages are counted now, and it may be validated
  const id = textOf(sheet['fiche_id']);
  const generated = storedMoment(sheet['date_generation']);
  if (id && generated) void app.service(sheetCopies).keep({ id, generated, changed: lastChange(sheet) }, format, bytes);
}

const elsewhereText =
  "Votre compte est ouvert sur votre autre appareil : cette copie n'a peut-être pas ses dernières corrections.";

const named = ({ platform }: App, format: SheetFormat, bytes: Uint8Array<ArrayBuffer>): PickedFile => ({
  name: `fiche_${platform.clock.now().getTime()}.${format.toLowerCase()}`,
  bytes,
});
