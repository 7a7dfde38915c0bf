import { subjectTotalsFor } from '../../core/evaluations';
import { isKindergartenLevel } from '../../core/levels';
import { decodeJsonMap } from '../json';
import type { ClassRecord, MarkKey } from '../records';
import type { SqlExecutor } from '../sql';
import { StoreValidationError } from '../storeErrors';
import type { MainStore } from './mainStore';
import { enqueueOperation, keyOf } from './queue';

/** Where a mark or an appreciation belongs. */
export interface MarkPlace extends MarkKey {
  school_id: string;
  classroom_id: string;
}
export interface EnteredMark extends MarkPlace {
  niveau: string;
  note_obtenue: number;
  /** The total of the subject for this level and evaluation, exactly as the class has it. */
  bareme: number;
}

export async function saveMarkLocally(store: MainStore, mark: EnteredMark): Promise<void> {
  const { school_id, classroom_id, student_id, annee_scolaire, niveau, type_evaluation, discipline } = mark;
  const { note_obtenue, bareme } = mark;
  await store.db.transaction(async (tx) => {
    const { before, record } = await storedMark(tx, mark);
    checkMark(mark, record);
    const identity = { student_id, classroom_id, annee_scolaire, niveau, type_evaluation, discipline };
    await writeMark(store, tx, mark, before, {
      ...(before && decodeJsonMap(before.donnees)),
      ...identity,
      note_obtenue,
      bareme,
      statut: 'SAISIE',
    });
    const payload = { school_id, classroom_id, student_id, annee_scolaire, niveau, type_evaluation, discipline };
    await enqueueOperation(
      store,
      tx,
      'enregistrer_note',
      keyOfMark(mark),
      { ...payload, note_obtenue, bareme },
      before?.version_serveur,
    );
  });
}

/** The row stays, withdrawn, until the backend no longer lists the mark. */
export async function eraseMarkLocally(store: MainStore, place: MarkPlace): Promise<void> {
  const { school_id, classroom_id, student_id, annee_scolaire, type_evaluation, discipline } = place;
  await store.db.transaction(async (tx) => {
    const { before } = await storedMark(tx, place);
    const record = before
      ? decodeJsonMap(before.donnees)
      : { student_id, annee_scolaire, type_evaluation, discipline, classroom_id };
    await writeMark(store, tx, place, before, record, true);
    const payload = { school_id, classroom_id, student_id, annee_scolaire, type_evaluation, discipline };
    await enqueueOperation(store, tx, 'effacer_note', keyOfMark(place), payload, before?.version_serveur);
  });
}

export interface EnteredComment {
  school_id: string;
  classroom_id: string;
  student_id: string;
  annee_scolaire: string;
  texte: string;
}

export async function saveCommentLocally(store: MainStore, comment: EnteredComment): Promise<void> {
  const { school_id, classroom_id, student_id, annee_scolaire, texte } = comment;
  await store.db.transaction(async (tx) => {
    const [before] = await tx.query<{ recu_le: string; version_serveur: string | null }>(
      'SELECT recu_le, version_serveur FROM appreciations WHERE student_id = ? AND annee_scolaire = ?',
      [student_id, annee_scolaire],
    );
    await tx.execute(
      `INSERT OR REPLACE INTO appreciations
       (student_id, annee_scolaire, classroom_id, texte, retire, recu_le, version_serveur, etat_local)
       VALUES (?, ?, ?, ?, 0, ?, ?, 'modifie')`,
      [
        student_id,
        annee_scolaire,
        classroom_id,
        texte,
        before?.recu_le ?? store.now(),
        before?.version_serveur ?? null,
      ],
    );
    await enqueueOperation(
      store,
      tx,
      'enregistrer_appreciation',
      keyOf.comment(student_id, annee_scolaire),
      { school_id, classroom_id, student_id, annee_scolaire, texte },
      before?.version_serveur,
    );
  });
}

function checkMark({ niveau, type_evaluation, discipline, note_obtenue, bareme }: EnteredMark, record?: ClassRecord) {
  if (isKindergartenLevel(niveau) || isKindergartenLevel(record?.niveau))
    throw new StoreValidationError('Utilisez le suivi qualitatif de la maternelle.');
  const inRange = Number.isFinite(note_obtenue) && Number.isFinite(bareme) && bareme > 0;
  if (!inRange || note_obtenue < 0 || note_obtenue > bareme)
    throw new StoreValidationError(
      `Note invalide : ${note_obtenue} hors de l'intervalle [0, ${bareme}] pour ${discipline}`,
    );
  const totals = subjectTotalsFor(niveau, type_evaluation, record?.baremes_personnalises);
  if (totals?.[discipline] !== bareme) throw new StoreValidationError('Discipline ou bareme invalide pour ce niveau');
}

interface MarkRow {
  donnees: string;
  recu_le: string;
  version_serveur: string | null;
}

/** The mark as stored, if any, and the record of its class. */
async function storedMark(tx: SqlExecutor, place: MarkPlace): Promise<{ before?: MarkRow; record?: ClassRecord }> {
  const { student_id, annee_scolaire, type_evaluation, discipline, classroom_id } = place;
  const [marks, classRows] = await tx.read([
    [
      `SELECT donnees, recu_le, version_serveur FROM notes
       WHERE student_id = ? AND annee_scolaire = ? AND type_evaluation = ? AND discipline = ?`,
      [student_id, annee_scolaire, type_evaluation, discipline],
    ],
    ['SELECT donnees FROM classes WHERE classroom_id = ?', [classroom_id]],
  ]);
  const before = marks?.[0] as unknown as MarkRow | undefined;
  const stored = classRows?.[0];
  return { ...(before && { before }), ...(stored && { record: decodeJsonMap<ClassRecord>(stored['donnees']) }) };
}

async function writeMark(
  store: MainStore,
  tx: SqlExecutor,
  { student_id, annee_scolaire, type_evaluation, discipline, classroom_id }: MarkPlace,
  before: MarkRow | undefined,
  record: object,
  erased = false,
): Promise<void> {
  await tx.execute(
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
  );
}

const keyOfMark = ({ student_id, annee_scolaire, type_evaluation, discipline }: MarkKey) =>
  keyOf.mark(student_id, annee_scolaire, type_evaluation, discipline);
