import { decodeJsonMap, type JsonMap } from '../json';
import type { Row } from '../sql';
import type { MainStore } from './mainStore';
import { keyOf } from './queue';
import type { SchoolWithDetails } from './reading';

// An answer that finds no room is shown as it came: what this phone has changed and the answer does not know lies over it.

type OwnRow = Row & { id: string; place: string | null; donnees: string; retire: number };

/** The schools, classes and pupils of which the phone knows better than an answer that was asked for at `begun`. */
export async function ownRows(store: MainStore, begun: number) {
  const read = (id: string, place: string, table: string) =>
    `SELECT ${id} AS id, ${place} AS place, donnees, retire, etat_local FROM ${table} ORDER BY rang, ${id}`;
  const [schools, classes, pupils] = (await store.db.read([
    [read('school_id', 'NULL', 'ecoles')],
    [read('classroom_id', 'school_id', 'classes')],
    [read('student_id', 'classroom_id', 'eleves')],
  ])) as [OwnRow[], OwnRow[], OwnRow[]];
  const own = (rows: OwnRow[], key: (id: string) => string) =>
    rows.filter(({ id, etat_local }) => etat_local !== 'synchronise' || store.settledSince(key(id), begun));
  return { schools: own(schools, keyOf.school), classes: own(classes, keyOf.class), pupils: own(pupils, keyOf.pupil) };
}

/** The list with these rows in it, changed, added or taken out. */
export function layOver<T extends JsonMap>(list: readonly T[], rows: readonly OwnRow[], name: keyof T & string): T[] {
  const merged = new Map<unknown, T>(list.map((record) => [record[name], record]));
  for (const { id, donnees, retire } of rows)
    if (retire) merged.delete(id);
    else merged.set(id, { ...merged.get(id), ...decodeJsonMap<T>(donnees) });
  return [...merged.values()];
}

export async function layOverSchools(
  store: MainStore,
  answer: readonly SchoolWithDetails[],
  begun: number,
): Promise<SchoolWithDetails[]> {
  const { schools, classes, pupils } = await ownRows(store, begun);
  const trees = new Map(answer.map(([{ school_id }, tree]) => [school_id, tree]));
  const listed = layOver(
    answer.map(([school]) => school),
    schools,
    'school_id',
  );
  return listed.map((school) => {
    const { school_id } = school;
    const before = trees.get(school_id)?.classes ?? [];
    const pupilsOf = new Map(before.map(({ classroom_id, eleves }) => [classroom_id, eleves]));
    const own = classes.filter(({ place }) => place === school_id);
    const inSchool = layOver(before, own, 'classroom_id').map((schoolClass) => {
      const { classroom_id } = schoolClass;
      const changed = pupils.filter(({ place }) => place === classroom_id);
      return { ...schoolClass, eleves: layOver(pupilsOf.get(classroom_id) ?? [], changed, 'student_id') };
    });
    return [school, { ...trees.get(school_id), ...school, classes: inSchool }];
  });
}
