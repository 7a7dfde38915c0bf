/*
 * Turns what the teacher types, erases, restores or comments into a changed row on the phone and
 * an operation in the queue, both within one transaction. For a mark, the stored row and the class
 * record are read first, the checks run on them, and the new row is handed to `enqueueOperation`
 * as a statement together with the operation. A failed check throws before anything is written.
 * The row keeps the server version it had, and the operation carries that version and what the
 * screen showed.
 */
import { evaluationNamesForLevel, subjectTotalsFor } from '../../core/evaluations';
import { isKindergartenLevel } from '../../core/levels';
import { decodeJsonMap, readJsonMap } from '../json';
import type { ClassRecord, MarkKey } from '../records';
import type { SqlExecutor, Statement } from '../sql';
import { StoreValidationError } from '../storeErrors';
import type { MainStore } from './mainStore';
import { enqueueOperation, keyOf } from './queue';
import { readEvaluationTotals } from './evaluationTotals';

/** Where a mark or an appreciation belongs. */
export interface MarkPlace extends MarkKey {
  school_id: string;
  classroom_id: string;
}
/**
 * Without `seen` the screen showed no mark in that place.
 */
export interface ChangedMark extends MarkPlace {
  /** The mark that stood there on the screen: to replace it is no conflict. */
  seen?: number | undefined;
}
export interface EnteredMark extends ChangedMark {
  niveau: string;
  note_obtenue: number;
  /** That of the mark which it replaces, else the one on which the class is marked in this evaluation. */
  bareme: number;
}

/**
 * `checkMark` does not compare `seen` with the stored mark: here it only travels with the
 * operation.
 */
export const saveMarkLocally = (store: MainStore, mark: EnteredMark): Promise<void> => keepMark(store, mark, checkMark);

/** A mark that was erased or replaced is there again as it was given, where what took its place still stands (`seen`). */
export const restoreMarkLocally = (store: MainStore, mark: EnteredMark): Promise<void> =>
  keepMark(store, mark, async (_, __, stored) => checkSeen(stored, mark));

/**
 * A withdrawn row counts as no mark. After an erasure `seen` must therefore be undefined for the
 * restoring to pass; with 13 stored and 12 seen it is refused.
 */
const checkSeen = ({ before }: StoredMark, mark: ChangedMark): void =>
  checkStands(before?.retire === 0 ? readJsonMap(before.donnees)?.['note_obtenue'] : undefined, mark);

export function checkStands(now: unknown, { seen }: ChangedMark): void {
  if (now !== seen) throw new StoreValidationError('Une autre note a été saisie depuis : elle reste.');
}

async function keepMark(
  store: MainStore,
  mark: EnteredMark,
  check: (tx: SqlExecutor, mark: EnteredMark, stored: StoredMark) => Promise<void>,
): Promise<void> {
  const { school_id, classroom_id, student_id, annee_scolaire, niveau, type_evaluation, discipline } = mark;
  const { note_obtenue, bareme } = mark;
  // Reading, checking and writing share the transaction, so the row that was checked is the one
  // replaced.
  await store.db.transaction(async (tx) => {
    const stored = await storedMark(tx, mark);
    await check(tx, mark, stored);
    const { before } = stored;
    // Goes into both the operation and the stored record. Spread over the old record further down,
    // it replaces the fields typed now and leaves the others as they were.
    const place = { classroom_id, student_id, annee_scolaire, niveau, type_evaluation, discipline };
    const operation = {
      type: 'enregistrer_note',
      key: keyOfMark(mark),
      payload: { school_id, ...place, note_obtenue, bareme },
      serverVersion: before?.version_serveur,
      seen: seenMark(mark, before),
    } as const;
    // a damaged record is mended by what is typed
    const changed = { ...readJsonMap(before?.donnees), ...place, note_obtenue, bareme, statut: 'SAISIE' };
    // The row is passed along as a statement, so that the visible change and the operation stand
    // or fall together.
    await enqueueOperation(store, tx, operation, [markRow(store, mark, before, changed)]);
  });
}

/** The row stays, withdrawn, until the backend no longer lists the mark. `onlySeen`: another mark than that one stays. */
export async function eraseMarkLocally(store: MainStore, place: ChangedMark, onlySeen = false): Promise<void> {
  const { school_id, classroom_id, student_id, annee_scolaire, type_evaluation, discipline } = place;
  await store.db.transaction(async (tx) => {
    const stored = await storedMark(tx, place);
    // Lets an undo remove just the mark it knows: if another value has come since, the erasure
    // throws and that value stays.
    if (onlySeen) checkSeen(stored, place);
    const { before } = stored;
    const operation = {
      type: 'effacer_note',
      key: keyOfMark(place),
      payload: { school_id, classroom_id, student_id, annee_scolaire, type_evaluation, discipline },
      serverVersion: before?.version_serveur,
      seen: seenMark(place, before),
    } as const;
    // Serves where no row exists or its JSON cannot be read. A withdrawn row is written even then,
    // and its record still says which mark it stands for.
    const minimal = { student_id, annee_scolaire, type_evaluation, discipline, classroom_id };
    const record = readJsonMap(before?.donnees) ?? minimal;
    await enqueueOperation(store, tx, operation, [markRow(store, place, before, record, true)]);
  });
}

/** With its total, where the phone has the mark that the screen showed. */
function seenMark({ seen }: ChangedMark, before: MarkRow | undefined) {
  // An undefined `seen` claims nothing about an earlier mark.
  if (seen === undefined) return undefined;
  // With 12 seen and 12 out of 50 stored, the result is 12 with total 50. With 13 out of 50 stored
  // it is 12 alone, because that total belongs to another mark than the one shown.
  const { note_obtenue, bareme } = readJsonMap(before?.donnees) ?? {};
  return note_obtenue === seen ? { note_obtenue, bareme } : { note_obtenue: seen };
}

export interface EnteredComment {
  school_id: string;
  classroom_id: string;
  student_id: string;
  annee_scolaire: string;
  texte: string;
  /** The text that stood there on the screen. */
  seenText?: string | undefined;
}

/**
 * The row is found by pupil and year; the class is merely a column that takes the value given now.
 * Saving again replaces the text.
 */
export async function saveCommentLocally(store: MainStore, comment: EnteredComment): Promise<void> {
  const { school_id, classroom_id, student_id, annee_scolaire, texte, seenText } = comment;
  await store.db.transaction(async (tx) => {
    const [before] = await tx.query<{ recu_le: string; version_serveur: string | null }>(
      'SELECT recu_le, version_serveur FROM appreciations WHERE student_id = ? AND annee_scolaire = ?',
      [student_id, annee_scolaire],
    );
    // A first comment gets the present time and no server version. An existing one keeps both,
    // since replacing the row would otherwise lose them.
    const { recu_le = store.now(), version_serveur = null } = before ?? {};
    const operation = {
      type: 'enregistrer_appreciation',
      key: keyOf.comment(student_id, annee_scolaire),
      payload: { school_id, classroom_id, student_id, annee_scolaire, texte },
      serverVersion: version_serveur,
      seen: seenText === undefined ? undefined : { texte: seenText },
    } as const;
    // `retire` is written as 0, so a comment that had been withdrawn stands again once it is
    // typed.
    await enqueueOperation(store, tx, operation, [
      [
        `INSERT OR REPLACE INTO appreciations
         (student_id, annee_scolaire, classroom_id, texte, retire, recu_le, version_serveur, etat_local)
         VALUES (?, ?, ?, ?, 0, ?, ?, 'modifie')`,
        [student_id, annee_scolaire, classroom_id, texte, recu_le, version_serveur],
      ],
    ]);
  });
}

/**
 * Goes from the cheapest test to the dearest: level, range, then evaluation and total. The last
 * may need one more query.
 */
async function checkMark(tx: SqlExecutor, mark: EnteredMark, { before, record }: StoredMark): Promise<void> {
  const { niveau, type_evaluation, discipline, note_obtenue, bareme } = mark;
  // Both levels are looked at, the one sent by the screen and the one in the class record, as they
  // may differ.
  if (isKindergartenLevel(niveau) || isKindergartenLevel(record?.niveau))
    throw new StoreValidationError('Utilisez le suivi qualitatif de la maternelle.');
  // Finiteness has to be tested apart: comparisons with NaN are false, so NaN would pass the two
  // range tests below. Both ends are allowed: out of 50, the marks 0 and 50 pass and 50.5 does
  // not.
  const inRange = Number.isFinite(note_obtenue) && Number.isFinite(bareme) && bareme > 0;
  if (!inRange || note_obtenue < 0 || note_obtenue > bareme)
    throw new StoreValidationError(
      `Note invalide : ${note_obtenue} hors de l'intervalle [0, ${bareme}] pour ${discipline}`,
    );
  const totals = subjectTotalsFor(niveau, type_evaluation, record?.baremes_personnalises);
  const isKnown = evaluationNamesForLevel(niveau).includes(type_evaluation);
  // A mark may be corrected on the total it already has. If 12 out of 50 is stored and the class
  // is now marked on 40, then 13 out of 50 is still accepted. A withdrawn mark gives no such
  // right.
  const isOwn = before?.retire === 0 && readJsonMap(before.donnees)?.['bareme'] === bareme;
  // A function rather than a value, so that the stored totals are queried only when neither the
  // mark's own total nor the one for its level matches.
  const isOfClass = async () =>
    totals?.[discipline] === bareme ||
    (await readEvaluationTotals(tx, mark.classroom_id, mark.annee_scolaire, type_evaluation))?.totals[discipline] ===
      bareme;
  if (!isKnown || !(isOwn || (await isOfClass())))
    throw new StoreValidationError('Discipline ou barème invalide pour ce niveau');
}

/**
 * `donnees` is the record as JSON text, `retire` is 1 for a withdrawn mark, and `version_serveur`
 * is null while no version is known.
 */
interface MarkRow {
  donnees: string;
  retire: number;
  recu_le: string;
  version_serveur: string | null;
}

/** The mark as stored, if any, and the record of its class. */
interface StoredMark {
  readonly before?: MarkRow;
  readonly record?: ClassRecord;
}
/**
 * The class is not among the conditions for the mark: pupil, year, evaluation and subject identify
 * it. The results come back in the order of the two statements.
 */
async function storedMark(tx: SqlExecutor, place: MarkPlace): Promise<StoredMark> {
  const { student_id, annee_scolaire, type_evaluation, discipline, classroom_id } = place;
  const [marks, classRows] = await tx.read([
    [
      `SELECT donnees, retire, recu_le, version_serveur FROM notes
       WHERE student_id = ? AND annee_scolaire = ? AND type_evaluation = ? AND discipline = ?`,
      [student_id, annee_scolaire, type_evaluation, discipline],
    ],
    ['SELECT donnees FROM classes WHERE classroom_id = ?', [classroom_id]],
  ]);
  const before = marks?.[0] as unknown as MarkRow | undefined;
  const stored = classRows?.[0];
  // What was not found is left out of the object, so callers test for undefined alone.
  return { ...(before && { before }), ...(stored && { record: decodeJsonMap<ClassRecord>(stored['donnees']) }) };
}

/**
 * `INSERT OR REPLACE` removes the old row whole, so the time received and the server version have
 * to be copied from `before`. As `erased` is false by default, saving over a withdrawn mark brings
 * it back.
 */
const markRow = (
  store: MainStore,
  { student_id, annee_scolaire, type_evaluation, discipline, classroom_id }: MarkPlace,
  before: MarkRow | undefined,
  record: object,
  erased = false,
): Statement => [
  `INSERT OR REPLACE INTO notes (student_id, annee_scolaire, type_evaluation, discipline, classroom_id, donnees,
   retire, recu_le, version_serveur, etat_local) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, 'modifie')`,
  [
    student_id,
    annee_scolaire,
    type_evaluation,
    discipline,
    classroom_id,
    JSON.stringify(record),
    erased ? 1 : 0,
    before?.recu_le ?? store.now(),
    before?.version_serveur ?? null,
  ],
];

/**
 * Leaves the class out, like the lookup in `storedMark`, so saving and erasing the same mark give
 * the same key.
 */
export const keyOfMark = ({ student_id, annee_scolaire, type_evaluation, discipline }: MarkKey) =>
  keyOf.mark(student_id, annee_scolaire, type_evaluation, discipline);
