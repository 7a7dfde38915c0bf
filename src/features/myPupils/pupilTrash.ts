import type { App } from '../../app';
import { archivePupil, restorePupil } from '../../data/client/pupilEdits';
import { classHub, placeOfClass, type ClassEntry } from '../schools';

/** Puts pupils of a class into the trash, by their identifiers; lists show it at once. */
export const putPupilsAway = (app: App, entry: ClassEntry, ids: readonly string[]): Promise<void> =>
  eachOf(app, entry, ids, archivePupil);

export const takePupilsBack = (app: App, entry: ClassEntry, ids: readonly string[]): Promise<void> =>
  eachOf(app, entry, ids, restorePupil);

async function eachOf(app: App, entry: ClassEntry, ids: readonly string[], change: typeof archivePupil) {
  try {
    for (const id of ids) await change(app.api, placeOfClass(entry), id);
  } finally {
    await app.service(classHub).reread(); // also where only some are done
  }
}
