import type { App } from '../../app';
import { notedIn, passOn } from '../../classWork';
import { counted } from '../../core/numbers';
import { refreshClassMarks } from '../../data/client/schoolData';
import { classesOfDeletedPupils, readGoneClass, takeDeletedElsewhere } from '../../data/mainStore/deletedElsewhere';
import type { ClassRecord, PupilRecord } from '../../data/records';
import { alreadyThere, namesakesKey } from '../../data/samePupils';
import { routes } from '../../routes';
import { activeClass } from './activeClass';
import { listClassEntries, type ClassEntry } from './classEntries';
import { passToTwin, twinsOf } from './twinClasses';

/**
 * Classes and pupils that the other phone deleted leave the lists, with all that was typed for them here, even if it was
 * sent a moment ago: the teacher is told where they are, and in which class they work now where theirs is gone. A class or a
 * pupil of whom another one stays was there twice: what this phone alone has noted passes to that one, and nobody misses it.
 * `entries`: the classes that are left, `left`: the last active class that went.
 */
export async function tellDeletedElsewhere(
  app: App,
  entries: readonly ClassEntry[],
  left: string | undefined,
): Promise<void> {
  const store = await app.api.getMainStore();
  if (!store) return;
  // before they are taken: the application may be closed meanwhile
  const inClasses = await classesOfDeletedPupils(store);
  for (const { schoolId, schoolYear, record } of entries)
    if (inClasses.has(record.classroom_id))
      await refreshClassMarks(app.api, schoolId, record.classroom_id, schoolYear).catch(console.warn);
  const { classes: gone, pupils } = await takeDeletedElsewhere(store);
  if (gone.length + pupils.length === 0) return;
  const classes: ClassRecord[] = [];
  const doubles: (readonly [ClassEntry, ClassEntry])[] = [];
  for (const record of gone) {
    const [entry] = listClassEntries(await readGoneClass(store, record.classroom_id));
    const [twin] = entry ? twinsOf(entry, entries) : [];
    if (twin && !(await hadMore(app, entry!, twin))) doubles.push([entry!, twin]);
    else classes.push(record);
  }
  const different = app.platform.preferences.getList(namesakesKey) ?? [];
  const single = pupils.filter(({ student_id }) => !different.includes(student_id));
  const { withoutOwnWork } = await import('./twinContents');
  const twice: (readonly [ClassEntry, ReadonlyMap<string, string>])[] = [];
  let withOwnWork = 0;
  for (const entry of entries) {
    const pairs = pairsIn(entry, single);
    const doubled = await withoutOwnWork(app, entry.record.classroom_id, pairs);
    withOwnWork += pairs.size - doubled.size;
    twice.push([entry, doubled]);
  }
  const isDouble = ({ student_id }: PupilRecord) => twice.some(([, pairs]) => pairs.has(student_id));
  const now = app.service(activeClass).activeClassNotifier.value;
  const text = [
    classesText(classes),
    now &&
      classes.some(({ classroom_id }) => classroom_id === left) &&
      `Vous travaillez maintenant dans « ${now.name} ».`,
    pupilsText(pupils.filter((pupil) => !isDouble(pupil))),
    namesakesText(withOwnWork),
    doublesText(pupils.filter(isDouble).length),
  ]
    .filter(Boolean)
    .join(' ');
  if (text)
    app.navigator.messages.show({
      text,
      action: { label: 'Corbeille', run: () => app.navigator.open(routes.trash) },
      seconds: 12,
    });
  for (const [entry, twin] of doubles) await passToTwin(app, entry, twin);
  for (const [entry, pairs] of twice) if (pairs.size > 0) await passOn(app, entry, entry, pairs);
}

/** The wrong one of the two went. */
async function hadMore(app: App, gone: ClassEntry, twin: ClassEntry): Promise<boolean> {
  const [before, now] = [await notedIn(app, gone), await notedIn(app, twin)];
  return before.staying.length > 0 && now.staying.length === 0;
}

function classesText(classes: readonly ClassRecord[]): string {
  const names = classes.map(({ nom }) => `« ${nom} »`).join(', ');
  if (classes.length > 1) return `${names} ont été supprimées sur votre autre appareil, avec leurs notes.`;
  return names && `${names} a été supprimée sur votre autre appareil, avec ses notes.`;
}

function pupilsText(pupils: readonly PupilRecord[]): string {
  if (pupils.length > 1) return `${pupils.length} élèves ont été supprimés sur votre autre appareil.`;
  return pupils
    .map(
      ({ nom, prenoms, sexe }) =>
        `L'élève ${nom} ${prenoms} a été supprimé${sexe === 'F' ? 'e' : ''} sur votre autre appareil.`,
    )
    .join('');
}

/** Another child who left, or a double that was marked here while the other phone put it away: only the teacher knows. */
function namesakesText(count: number): string {
  if (count > 1)
    return `${count} de ces noms restent dans la classe : si ce sont les mêmes enfants, une partie de leurs notes est dans la corbeille.`;
  return count === 0
    ? ''
    : "Ce nom reste dans la classe : si c'est le même enfant, une partie de ses notes est dans la corbeille.";
}

/** Those of the class of whom another entry stays there, each with that one. */
const pairsIn = ({ record }: ClassEntry, pupils: readonly PupilRecord[]): ReadonlyMap<string, string> =>
  new Map(
    pupils.flatMap((pupil) => {
      const [same] = pupil.classroom_id === record.classroom_id ? alreadyThere([pupil], record.eleves) : [];
      return same ? [[pupil.student_id, same.student_id] as const] : [];
    }),
  );
const doublesText = (count: number): string =>
  count === 0 ? '' : `${counted(count, 'doublon a été rangé', 'doublons ont été rangés')} sur votre autre appareil.`;
