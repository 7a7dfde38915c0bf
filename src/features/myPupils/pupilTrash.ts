import type { App } from '../../app';
import { archivePupil, restorePupil, type PupilPlace } from '../../data/client/pupilEdits';
import { followClassList } from '../register';
import { activeClassOf, classHub, placeOfClass, type ClassEntry } from '../schools';

/** Puts pupils of a class into the trash, by their identifiers; lists show it at once. */
export const putPupilsAway = (app: App, entry: ClassEntry, ids: readonly string[]): Promise<void> =>
  eachOf(app, entry, ids, (id, place) => archivePupil(app.api, place, id));

/** Doubles, each with the one who stays. */
export const putDoublesInTrash = (app: App, entry: ClassEntry, pairs: ReadonlyMap<string, string>): Promise<void> =>
  eachOf(app, entry, [...pairs.keys()], (id, place) => archivePupil(app.api, place, id, pairs.get(id)));

export const takePupilsBack = (app: App, entry: ClassEntry, ids: readonly string[]): Promise<void> =>
  eachOf(app, entry, ids, (id, place) => restorePupil(app.api, place, id));

async function eachOf(
  app: App,
  entry: ClassEntry,
  ids: readonly string[],
  change: (id: string, place: PupilPlace) => Promise<void>,
) {
  try {
    for (const id of ids) await change(id, placeOfClass(entry));
  } finally {
    await app.service(classHub).reread(); // also where only some are done
    void followClassList(app, activeClassOf(entry));
  }
}
