import type { App } from '../../app';
import { boundPupils, notedIn, passOn } from '../../classWork';
import { counted } from '../../core/numbers';
import { refreshClassMarks } from '../../data/client/schoolData';
import { loadTrash } from '../../data/client/trash';
import { mapIn, textOf, type JsonMap } from '../../data/json';
import { markedAlone, readGoneClass, type DeletedElsewhere } from '../../data/mainStore/deletedElsewhere';
import type { MainStore } from '../../data/mainStore/mainStore';
import type { PupilRecord } from '../../data/records';
import { routes } from '../../routes';
import { activeClass } from './activeClass';
import { activeClassOf, listClassEntries, type ClassEntry } from './classEntries';
import { classLabel } from './classLabel';
import { twinsOf } from './twinClasses';
import { describeClass } from './twinContents';

/**
 * Classes and pupils that the other phone deleted leave the lists, with all that was typed for them here, even if it was
 * sent a moment ago: the teacher is told where they are, and in which class they work now where theirs is gone. What went
 * because it was there twice says who stays: what this phone alone has noted passes to those.
 * `entries`: the classes that are left, `left`: the last active class that went.
 */
export async function tellDeletedElsewhere(
  app: App,
  store: MainStore,
  { classes, pupils, forget }: DeletedElsewhere,
  { entries, left }: { readonly entries: readonly ClassEntry[]; readonly left: string | undefined },
): Promise<void> {
  const { value: trash, fromLocalCopy } = await loadTrash(app.api);
  if (fromLocalCopy) return; // it is told with the next load
  const stays = whoStays([...trash.ecoles, ...trash.classes, ...trash.eleves]);
  const passed: (readonly [from: ClassEntry, to: ClassEntry, pairs: ReadonlyMap<string, string>])[] = [];
  const goneClasses: ClassEntry[] = [];
  for (const { classroom_id } of classes)
    for (const gone of listClassEntries(await readGoneClass(store, classroom_id))) {
      const kept = entries.find(({ record }) => record.classroom_id === stays.get(classroom_id));
      if (kept) passed.push([gone, kept, pairsOf(gone.record.eleves, stays)]);
      if (!kept || (await notedIn(app, gone, true)).staying.length > 0) goneClasses.push(gone);
    }
  let incomplete = 0;
  for (const entry of entries) {
    const { schoolId, schoolYear, record } = entry;
    const pairs = pairsOf(
      pupils.filter((pupil) => pupil.classroom_id === record.classroom_id),
      stays,
    );
    if (pairs.size === 0) continue;
    passed.push([entry, entry, pairs]);
    // who put them away gave their marks to those who stay
    await refreshClassMarks(app.api, schoolId, record.classroom_id, schoolYear).catch(console.warn);
    const bound = new Set([...(await boundPupils(app, entry)), ...(await markedAlone(store, pairs))]);
    incomplete += [...pairs.keys()].filter((id) => bound.has(id)).length;
  }
  const today = app.platform.clock.today();
  const names: string[] = [];
  for (const gone of goneClasses) {
    const label = classLabel(activeClassOf(gone), entries, today);
    names.push(twinsOf(gone, entries).length > 0 ? `${label} · ${(await describeClass(app, gone)).contents}` : label);
  }
  const now = app.service(activeClass).activeClassNotifier.value;
  const text = [
    classesText(names),
    now &&
      goneClasses.some(({ record }) => record.classroom_id === left) &&
      `Vous travaillez maintenant dans « ${classLabel(now, entries, today)} ».`,
    pupilsText(pupils.filter(({ student_id }) => !stays.has(student_id))),
    doublesText(pupils.filter(({ student_id }) => stays.has(student_id)).length, incomplete),
  ]
    .filter(Boolean)
    .join(' ');
  if (text)
    app.navigator.messages.show({
      text,
      action: { label: 'Corbeille', run: () => app.navigator.open(routes.trash) },
      seconds: 12,
    });
  try {
    for (const each of passed) await passOn(app, ...each);
  } finally {
    await forget();
  }
}

/** What the records that were put away say of those who stay in their place; some of these went in the same way later. */
function whoStays(trash: readonly JsonMap[]): ReadonlyMap<string, string> {
  const doubles = new Map(
    trash.flatMap(({ doublons }) => Object.entries(mapIn(doublons)).map(([gone, kept]) => [gone, textOf(kept)])),
  );
  const lastOf = (id: string, passed = new Set([id])): string => {
    const kept = doubles.get(id);
    return !kept || passed.has(kept) ? id : lastOf(kept, passed.add(kept));
  };
  return new Map(Array.from(doubles.keys(), (id) => [id, lastOf(id)]));
}

const pairsOf = (pupils: readonly PupilRecord[], stays: ReadonlyMap<string, string>): ReadonlyMap<string, string> =>
  new Map(pupils.flatMap(({ student_id }) => (stays.has(student_id) ? [[student_id, stays.get(student_id)!]] : [])));

function classesText(labels: readonly string[]): string {
  const names = labels.map((label) => `« ${label} »`).join(', ');
  if (labels.length > 1) return `${names} ont été supprimées sur votre autre appareil, avec leurs notes.`;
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

/** `incomplete`: for so many something was noted here while the other phone put them away. */
function doublesText(doubles: number, incomplete: number): string {
  if (doubles === 0) return '';
  const text = `${counted(doubles, 'doublon a été rangé', 'doublons ont été rangés')} sur votre autre appareil.`;
  return incomplete > 0 ? `${text} Une partie de ${doubles > 1 ? 'leurs' : 'ses'} notes est dans la corbeille.` : text;
}
