/*
 * Collects in one read the class record, its number of pupils, its marks counted by total and the
 * evaluations entered, and hands them to the shared calculation. It writes nothing, and gives
 * undefined when the class is not on the phone.
 */
import { evaluationTotals, type EvaluationTotals, type MarksOnTotal } from '../../core/evaluationTotals';
import { decodeJsonMap } from '../json';
import type { ClassRecord } from '../records';
import type { SqlExecutor } from '../sql';
import { enteredEvaluations } from './reading';

/** The subjects of a class in an evaluation and the totals on which it is marked there, from what the phone holds. */
export async function readEvaluationTotals(
  db: SqlExecutor,
  classId: string,
  year: string,
  evaluation: string,
): Promise<EvaluationTotals | undefined> {
  // Marks are grouped by subject and total, so a subject marked on both 10 and 20 gives two rows.
  // Erased marks, marks without a value and those of pupils withdrawn or now in another class are
  // not counted.
  const [classes = [], pupils = [], marks = [], entered = []] = await db.read([
    ['SELECT donnees FROM classes WHERE classroom_id = ?', [classId]],
    ['SELECT COUNT(*) AS count FROM eleves WHERE classroom_id = ? AND retire = 0', [classId]],
    [
      `SELECT discipline, donnees ->> '$.bareme' AS bareme, COUNT(*) AS count FROM notes
       WHERE classroom_id = ? AND annee_scolaire = ? AND type_evaluation = ? AND retire = 0
       AND donnees ->> '$.note_obtenue' IS NOT NULL
       AND student_id IN (SELECT student_id FROM eleves WHERE classroom_id = notes.classroom_id AND retire = 0)
       GROUP BY 1, 2`,
      [classId, year, evaluation],
    ],
    [enteredEvaluations, [classId, year]],
  ]);
  if (!classes[0]) return undefined;
  const { niveau: level, baremes_personnalises: custom } = decodeJsonMap<ClassRecord>(classes[0]['donnees']);
  const known = { level, custom, pupils: Number(pupils[0]?.['count']) };
  return evaluationTotals(
    { ...known, entered: new Set(entered.map((row) => String(row['name']))) },
    evaluation,
    marks as unknown as MarksOnTotal[],
  );
}
