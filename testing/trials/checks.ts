import { isDeepStrictEqual } from 'node:util';
import type { Data } from '../../backend/data/data';
import type { Change } from '../../backend/data/tables';
import { mapIn, readJsonMap } from '../../src/data/json';
import { readSchoolList, readStoredClassMarks, readStoreSnapshot } from '../../src/data/mainStore/reading';
import type { Operation } from '../../src/data/mainStore/queue';
import type { SqlExecutor } from '../../src/data/sql';
import { recordOf } from '../../src/data/mainStore/operationRecord';
import { withoutYear, type Edit, type TrialPhone } from './trialPhone';

type Fields = Readonly<Record<string, unknown>>;

/** What the operation leaves in its record. */
function written({ type, donnees }: Pick<Edit, 'type' | 'donnees'>): Fields {
  if (type === 'archiver_eleve') return { active: false };
  if (type === 'restaurer_eleve') return { active: true };
  if (type === 'enregistrer_note') return { note_obtenue: donnees['note_obtenue'] };
  if (type === 'enregistrer_appreciation') return { texte: donnees['texte'] };
  if (type === 'creer_ecole' || type === 'creer_classe') return { nom: donnees['nom'] };
  return (donnees['champs'] ?? {}) as Fields;
}

/**
 * Whatever was downloaded meanwhile, the phone shows what was typed there and not yet settled. A record of which a change
 * was dropped may show it until its other changes are settled.
 */
export const checkUnsentKept = (phone: TrialPhone): Promise<void> =>
  phone.store.db.transaction((tx) => unsentKept(phone, tx)); // an answer may settle something at any moment

async function unsentKept({ name, edits }: TrialPhone, tx: SqlExecutor): Promise<void> {
  const rows = await tx.query<Operation>('SELECT * FROM operations ORDER BY ordre');
  const expected = new Map<string, Fields>();
  const dropped = new Set(edits.flatMap((edit) => (edit.dropped ? [edit.cle] : [])));
  // as they were typed: the queue forgets what was seen once the backend has answered
  const corrected = new Set(edits.filter(isCorrectedTotal).map(({ ordre }) => ordre));
  for (const row of rows) {
    const change = { type: row.type, donnees: JSON.parse(row.donnees) as Fields };
    if (!dropped.has(withoutYear(row.cle)) && !corrected.has(row.ordre))
      expected.set(row.cle, { ...recordOf(row).identity, ...expected.get(row.cle), ...written(change) });
  }
  const keys = [...expected.keys()];
  const found = await tx.read(
    keys.map((cle) => {
      const { table, identity } = recordOf({ cle });
      const where = Object.keys(identity).map((column) => `${column} = ?`);
      return [`SELECT * FROM ${table} WHERE ${where.join(' AND ')}`, Object.values(identity)];
    }),
  );
  keys.forEach((key, index) => {
    const row = found[index]?.[0];
    const record = row?.['donnees'] ? (JSON.parse(String(row['donnees'])) as Fields) : row;
    for (const [field, value] of Object.entries(expected.get(key)!))
      if (!isDeepStrictEqual(record?.[field], value))
        throw new Error(`${name} lost ${field} = ${String(value)} of ${key}, and shows ${String(record?.[field])}`);
  });
}

/** Every version that the backend held of each record, in order, under the keys of the phone's queue. */
export class History {
  readonly #versions = new Map<string, Fields[]>();

  add(changes: readonly Change[]): void {
    for (const [table, key, row] of changes) {
      const prefix = keyPrefixes[table];
      if (!prefix || !row) continue;
      const { version, record } = row as { version: number; record: Fields | null };
      const known = this.of(withoutYear(prefix + key));
      // what moves into another account or school year is no new version
      if (version > known.length) known.push(record ?? { active: false });
    }
  }
  of(key: string): Fields[] {
    const known = this.#versions.get(key) ?? [];
    this.#versions.set(key, known);
    return known;
  }
  keys = (): Iterable<string> => this.#versions.keys();
}

/**
 * A phone that has shown something newer never goes back, whichever answer comes late. A mark that came for a year which its
 * class has left is shown nowhere.
 */
export async function checkNeverOlder({ name, store, edits, shown }: TrialPhone, history: History): Promise<void> {
  const columns = 'version_serveur AS version, retire FROM';
  const state = "WHERE etat_local = 'synchronise'";
  const rows = await store.db.query<{
    key: string;
    localite: string | null;
    inClass: string | null;
    version: string | null;
    retire: number;
  }>(
    `SELECT 'ecole:' || school_id AS key, donnees ->> 'localite' AS localite, NULL AS inClass, ${columns} ecoles ${state}
     UNION ALL SELECT 'classe:' || classroom_id, NULL, NULL, ${columns} classes ${state}
     UNION ALL SELECT 'eleve:' || student_id, NULL, 'classe:' || classroom_id, ${columns} eleves ${state}
     UNION ALL SELECT 'note:' || student_id || '|' || annee_scolaire || '|' || type_evaluation || '|' || discipline,
       NULL, NULL, ${columns} notes ${state}
       AND annee_scolaire = (SELECT donnees ->> 'annee_scolaire' FROM classes WHERE classes.classroom_id = notes.classroom_id)`,
  );
  for (const { key: named, version, retire, localite, inClass } of rows) {
    const key = withoutYear(named);
    const versions = history.of(key);
    // the list of schools brings no versions: the value tells which one it is
    const shownNow = localite ? versions.findIndex((held) => held['localite'] === localite) : Number(version);
    const before = shown.get(key) ?? 0;
    if (shownNow < 0) continue; // a value that the teacher has dropped, until the next download
    if (shownNow < before) throw new Error(`${name} went back from version ${before} of ${key} to ${shownNow}`);
    shown.set(key, shownNow);
    // a class takes its pupils along into the trash
    const allVersions = [...versions, ...(inClass ? history.of(inClass) : [])];
    const everGone = versions.length === 0 || allVersions.some(({ active }) => active === false);
    if (retire === 1 && !everGone && !edits.some((edit) => edit.cle === key && edit.dropped))
      throw new Error(`${name} withdrew ${key}, which the backend has always held`);
  }
}

const keyPrefixes: Readonly<Record<string, string>> = {
  schools: 'ecole:',
  classes: 'classe:',
  pupils: 'eleve:',
  marks: 'note:',
  appreciations: 'appreciation:',
};

/** The teacher is asked about what others did, never about the way in which the phone itself sends its changes. */
export function checkWorthAsking(
  { etat, cle, message, reponse }: Operation,
  ofOthers: readonly (Pick<Edit, 'cle'> & Partial<Edit>)[],
): void {
  // a mark is on the total that another phone has given its class
  const total = mapIn(readJsonMap(reponse)?.['valeur'])['bareme'];
  const totalsIn = ({ donnees }: Partial<Edit>) =>
    Object.values(mapIn(mapIn(mapIn(donnees?.['champs'])['baremes_personnalises'])['compositions']));
  if (etat === 'conflit' && !ofOthers.some((edit) => edit.cle === withoutYear(cle) || totalsIn(edit).includes(total)))
    throw new Error(`${cle} conflicts with itself`);
  if (message?.startsWith('La modification précédente')) throw new Error(`${cle} was refused: ${message}`);
}

/** Where the backend's version was kept, no later change of the same place takes it back; nor any, where it is a deletion. */
export function checkStaysDecided(dropped: Operation, later: readonly Operation[]): void {
  const answer = JSON.parse(dropped.reponse!) as { valeur?: Fields | null };
  if (answer.valeur?.['active'] === false && later.length > 0)
    throw new Error(`${dropped.cle} comes back into the class`);
  const fieldsOf = ({ type, donnees }: Operation) =>
    /^(enregistrer|effacer)_/.test(type)
      ? ['all']
      : Object.keys(written({ type, donnees: JSON.parse(donnees) as Fields }));
  const fields = fieldsOf(dropped);
  for (const change of later)
    if (fieldsOf(change).some((field) => fields.includes(field)))
      throw new Error(`${dropped.cle} comes back after the backend's version was kept: ${change.donnees}`);
}

/**
 * A mark that stands in the end is the last one that somebody has given it: no edit was passed by a later one of the same
 * phone. `phones`: the edits of each, in their order.
 */
export function checkLastMarks(phones: readonly Pick<TrialPhone, 'edits' | 'former'>[], history: History): void {
  for (const key of history.keys()) {
    if (!key.startsWith('note:')) continue;
    const ofMark = ({ cle, dropped }: Edit) => cle === key && !dropped;
    const last = phones.flatMap(({ edits, former }) => [...former.filter(ofMark), ...edits.filter(ofMark).slice(-1)]);
    const stands = history.of(key).at(-1)?.['note_obtenue'];
    if (last.length > 0 && !last.some((edit) => written(edit)['note_obtenue'] === stands))
      throw new Error(`${key} ends with ${String(stands)}, after ${JSON.stringify(last)}`);
  }
}

/** Every edit was applied exactly once, unless the teacher dropped it. */
export function checkEachEditOnce(edits: readonly Edit[], history: History): void {
  const byKey = new Map<string, Edit[]>();
  for (const edit of edits) byKey.set(edit.cle, [...(byKey.get(edit.cle) ?? []), edit]);
  for (const key of new Set([...byKey.keys(), ...history.keys()])) {
    const kept = (byKey.get(key) ?? []).filter(({ dropped }) => !dropped);
    const versions = history.of(key).filter((version, at, all) => !isTrashing(key, version, all[at - 1]));
    const story = () => `${key}: ${JSON.stringify(byKey.get(key))}\nbecame ${JSON.stringify(versions)}`;
    // what was put away, taken back, erased or given the same value on two phones at once needs it only once
    const lasting = kept.filter(({ type }) => !/^(archiver|restaurer|effacer)_/.test(type));
    const atLeast = new Set(
      lasting.map((edit) => JSON.stringify([written(edit), isCorrectedTotal(edit) && edit.donnees['bareme']])),
    ).size;
    if (versions.length > kept.length || versions.length < atLeast)
      throw new Error(`${kept.length} edits were applied ${versions.length} times; ${story()}`);
    for (const edit of kept)
      for (const [field, value] of Object.entries(isCorrectedTotal(edit) ? {} : written(edit))) {
        if (typeof value === 'boolean') continue;
        const isThere = (version: Fields | undefined) => isDeepStrictEqual(version?.[field], value);
        const times = versions.flatMap((version, at) => (isThere(version) && !isThere(versions[at - 1]) ? [at] : []));
        const alike = kept.filter((other) => isDeepStrictEqual(written(other)[field], value));
        if (times.length === 0 || times.length > alike.length)
          throw new Error(`${field} = ${String(value)} came ${times.length} times; ${story()}`);
        const isRight = (at: number) => {
          const change = { before: versions[at - 2], replaced: versions[at - 1]!, now: versions[at]! };
          return at === 0 || alike.some((one) => mayReplace(one, change, field, byKey.get(key)!));
        };
        if (!times.some(isRight))
          throw new Error(`${field} = ${String(value)} took the place of what its phone did not know; ${story()}`);
      }
  }
}

/**
 * Unless the teacher wanted it, a change replaces only what its phone showed, or would have shown once it had heard that an
 * earlier change was dropped; and a mark stays on the total that another phone has given it. Where another mark than the one
 * that it showed has been erased since, there is nothing left to ask about.
 */
function mayReplace(
  edit: Edit,
  { before, replaced, now }: { readonly before: Fields | undefined; readonly replaced: Fields; readonly now: Fields },
  field: string,
  edits: Edit[],
) {
  const shown = edit.seen?.[field] ?? '';
  const isErased = field === 'note_obtenue' && replaced[field] === undefined;
  const isKnown = isDeepStrictEqual(shown, replaced[field] ?? '') || (isErased && before?.[field] !== shown);
  const left = (other: Edit) => (other.type === 'effacer_note' ? '' : written(other)[field]);
  const wasDropped = () => edits.some((other) => other.dropped && isDeepStrictEqual(left(other), shown));
  const total = now['bareme'];
  const typedOn = (on: unknown) => edits.filter(({ donnees }) => donnees['bareme'] === on);
  // one that nobody typed was given on arrival
  const isGiven =
    [total, replaced['bareme']].some((on) => typedOn(on).length === 0) || typedOn(total).some(({ dropped }) => dropped);
  const keepsTotal = field !== 'note_obtenue' || [total, undefined].includes(replaced['bareme']) || isGiven;
  return edit.insisted || ((isKnown || wasDropped()) && keepsTotal);
}

/** The same mark out of something else. */
export const isCorrectedTotal = ({ type, donnees, seen }: Pick<Edit, 'type' | 'donnees' | 'seen'>): boolean =>
  type === 'enregistrer_note' && seen?.['note_obtenue'] === donnees['note_obtenue'];

/** A school or class was put away or brought back, which no queue has. */
const isTrashing = (key: string, version: Fields, before: Fields | undefined): boolean =>
  /^(ecole|classe):/.test(key) && isDeepStrictEqual({ ...version, active: true }, { ...before, active: true });

/** The phone shows exactly what the backend holds. */
export async function checkSameData({ name, store }: TrialPhone, data: Data): Promise<void> {
  const shown: Record<string, Fields> = {};
  const held: Record<string, Fields> = {};
  for (const school of await readSchoolList(store)) {
    shown[school.school_id] = school;
    const tree = await readStoreSnapshot(store, school.school_id);
    for (const { eleves, ...schoolClass } of tree?.classes ?? []) {
      shown[schoolClass.classroom_id] = schoolClass;
      for (const pupil of eleves) shown[pupil.student_id] = pupil;
      const [marks] = (await readStoredClassMarks(store, schoolClass.classroom_id, schoolClass.annee_scolaire!)) ?? [];
      for (const mark of marks?.notes ?? [])
        shown[`${mark.student_id}|${mark.type_evaluation}|${mark.discipline}`] = mark;
      for (const comment of marks?.appreciations ?? []) shown[`${comment.student_id} appreciation`] = { ...comment };
    }
  }
  for (const { record } of data.schools.all()) if (record.active) held[record.school_id] = { ...record };
  for (const { record } of data.classes.all())
    if (record.active && held[record.school_id]) held[record.classroom_id] = { ...record };
  for (const { record } of data.pupils.all())
    if (record.active && held[record.classroom_id]) held[record.student_id] = { ...record };
  for (const { record } of data.marks.all())
    if (record && held[record.classroom_id])
      held[`${record.student_id}|${record.type_evaluation}|${record.discipline}`] = { ...record };
  for (const { record, classroom_id } of data.appreciations.all())
    if (held[classroom_id]) held[`${record.student_id} appreciation`] = { ...record };
  for (const key of new Set([...Object.keys(shown), ...Object.keys(held)])) {
    const [here, there] = [shown[key], held[key]];
    const same = here && there && Object.keys(there).every((field) => isDeepStrictEqual(here[field], there[field]));
    if (!same)
      throw new Error(`${name} shows ${JSON.stringify(here)} where the backend holds ${JSON.stringify(there)}`);
  }
}
