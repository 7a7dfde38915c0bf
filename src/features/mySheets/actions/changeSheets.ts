/*
 * Changes sheets on the backend and keeps the shared `sheetList` in step: the star, the move to
 * the trash and the way back from it. Both deletions ask first, then go through `archive`, which
 * sends the ids in turn, takes the successes out of the list and reports the outcome.
 * `tellDeleted` then shows the message, whose « Annuler » restores the same ids and loads the list
 * again.
 */
import { apiPath } from '../../../api/apiPath';
import type { App } from '../../../app';
import { counted } from '../../../core/numbers';
import { TimeoutError } from '../../../core/errors';
import { failureText } from '../../../data/client/apiClient';
import { restoreSheet } from '../../../data/client/trash';
import { confirm } from '../../../ui/ConfirmDialog';
import { runWithProgress } from '../../../ui/ProgressDialog';
import { sheetList, type ListedSheet } from '../../sheetCopies';

/**
 * Closes the sentence of both dialogs; the no-break spaces keep each arrow on the line of the word
 * before it.
 */
const trash = 'Corbeille (Mes classes\u00A0› ⋮\u00A0› Corbeille).';

/** The star is turned at once, and turned back where the backend did not take it. */
export async function toggleFavourite(app: App, { id, favourite }: ListedSheet): Promise<void> {
  if (!id) return;
  // Sets the field and the raw `entry` together, as both are read elsewhere and must agree. It
  // works on the list as it is when called, so other changes made during the request are kept.
  const mark = (favori: boolean) =>
    app
      .service(sheetList)
      .change((sheets) =>
        sheets.map((sheet) =>
          sheet.id === id ? { ...sheet, favourite: favori, entry: { ...sheet.entry, favori } } : sheet,
        ),
      );
  const refused = "Le favori n'a pas pu être enregistré. Vérifiez votre connexion, puis réessayez.";
  mark(!favourite);
  try {
    // Within the `try`, so that a failure to get the device id turns the star back too.
    const body = { device_id: await app.identity.getDeviceId(), favori: !favourite };
    await app.api.post(apiPath`/fiches/${id}/favori`, body, refused);
  } catch {
    mark(favourite);
    app.navigator.showTimedMessage(refused);
  }
}

/** Puts one sheet into the trash, once the teacher has agreed. */
export async function deleteSheet(app: App, sheet: ListedSheet): Promise<void> {
  const { id, entry } = sheet;
  if (!id) return;
  // Takes the first text that is not blank: a `position` of spaces gives way to `seance`, and with
  // neither the dialog says « cette fiche ».
  const named = [entry['position'], entry['seance']].find((text) => typeof text === 'string' && text.trim() !== '');
  const title = typeof named === 'string' ? named : 'cette fiche';
  const agreed = await confirm(app.navigator, {
    title: 'Supprimer cette fiche ?',
    text: `« ${title} » sera retirée de vos fiches. Vous pourrez la restaurer depuis la ${trash}`,
    yes: 'Supprimer',
    danger: true,
  });
  if (!agreed) return;
  await archive(app, [id], ({ done }) => {
    if (done.length === 0)
      app.navigator.showTimedMessage('Impossible de supprimer la fiche. Vérifiez votre connexion.');
    else tellDeleted(app, `« ${title} » a été supprimée.`, done, 'Restauration impossible. Utilisez la Corbeille.');
  });
}

/** Puts several sheets into the trash; answers those that are there now. */
export async function deleteSheets(app: App, ids: readonly string[]): Promise<readonly string[]> {
  const one = ids.length === 1;
  // No dialog for nothing; `archive` is not reached with an empty list from here.
  if (ids.length === 0) return [];
  const agreed = await confirm(app.navigator, {
    title: one ? 'Supprimer cette fiche ?' : `Supprimer ces ${ids.length} fiches ?`,
    text: `${one ? 'Elle sera retirée' : 'Elles seront retirées'} de vos fiches. Vous pourrez les restaurer depuis la ${trash}`,
    yes: 'Supprimer',
    danger: true,
  });
  if (!agreed) return [];
  return archive(app, ids, ({ done, failed }) => {
    // A part with a count of 0 becomes `false` and is filtered out, so a full success gives one
    // sentence and a partial one gives two.
    const text = [
      done.length > 0 && `${counted(done.length, 'fiche supprimée')}.`,
      failed > 0 && `${counted(failed, 'non supprimée', 'non supprimées')} : vérifiez votre connexion.`,
    ].filter(Boolean);
    tellDeleted(app, text.join(' '), done, 'Restauration incomplète. Utilisez la Corbeille.');
  });
}

interface Archived {
  readonly done: readonly string[];
  /**
   * Counts the ids never tried as well: of five, with a timeout at the third, two are done and
   * three failed.
   */
  readonly failed: number;
}

/** One after the other; a refusal does not stop the next one, a network that is silent does. Answers what succeeded. */
async function changeEach(ids: readonly string[], change: (id: string) => Promise<unknown>): Promise<string[]> {
  const done: string[] = [];
  for (const id of ids)
    try {
      await change(id);
      // Reached only when the call has resolved, so `done` keeps the order of `ids` and holds no
      // refused one.
      done.push(id);
    } catch (failure) {
      if (failure instanceof TimeoutError) break;
    }
  return done;
}

/** The list changes once, and `tell` hears of it also where the teacher no longer waits. */
async function archive(
  app: App,
  ids: readonly string[],
  tell: (outcome: Archived) => void,
): Promise<readonly string[]> {
  const archiveAll = async () => {
    // Fetched once and shared by all the requests.
    const body = { device_id: await app.identity.getDeviceId() };
    const refused = failureText('La suppression de la fiche');
    const done = await changeEach(ids, (id) => app.api.post(apiPath`/fiches/${id}/archiver`, body, refused));
    // Done inside the work and not after the dialog, so the list is right even if the dialog was
    // left early. Sheets without an id stay.
    app.service(sheetList).change((sheets) => sheets.filter(({ id }) => !id || !done.includes(id)));
    return { done, failed: ids.length - done.length };
  };
  const title = ids.length > 1 ? 'Suppression des fiches…' : 'Suppression de la fiche…';
  const outcome = await runWithProgress(app.navigator, archiveAll, { title, late: tell });
  if (outcome) tell(outcome);
  // Empty also where no outcome came back, even if sheets are archived later; callers may not take
  // it as proof that nothing went.
  return outcome?.done ?? [];
}

function tellDeleted(app: App, text: string, ids: readonly string[], failed: string): void {
  const restore = async () => {
    const restoreAll = async () => {
      const restored = await changeEach(ids, (id) => restoreSheet(app.api, id));
      if (restored.length < ids.length) app.navigator.showTimedMessage(failed);
      // The sheets were taken out of the list on deletion, so only a new load brings them back,
      // after a partial restoration too.
      void app.service(sheetList).load();
    };
    await runWithProgress(app.navigator, restoreAll, { title: 'Restauration…' });
  };
  const undone = `${counted(ids.length, 'fiche revenue')}.`;
  // Where nothing was deleted there is nothing to undo, and the message comes without a button.
  const action = ids.length > 0 ? { label: 'Annuler', run: restore, undone } : undefined;
  app.navigator.messages.show({ text, action, seconds: 2 });
}
