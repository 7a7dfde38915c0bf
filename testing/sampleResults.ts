/*
 * Turns a generated class into the inputs of printed results: a snapshot of pupils and marks, the
 * heading and a calculator built on that snapshot. Marks can be filtered, pupils renamed and
 * custom totals supplied, so a test can reach incomplete or unusual results without building a
 * class by hand.
 */
import type { PupilRecord } from '../src/data/records';
import type { ClassSnapshot } from '../src/core/classResults';
import { averageBase, type CustomTotals } from '../src/core/evaluations';
import type { Level } from '../src/core/levels';
import { classCalculator } from '../src/features/marks/results/calculator';
import type { ResultsHead } from '../src/features/reportCards/resultsHead';
import { sampleSchool } from '../backend/sample/sampleSchool';

/** A class with a year of marks and all that its printed results are made from. */
export function sampleResults(
  level: Level,
  pupils: number,
  {
    keeps = undefined as ((mark: ClassSnapshot['notes'][number]) => boolean) | undefined,
    custom = null as CustomTotals | null,
    rename = (pupil: PupilRecord): PupilRecord => pupil,
  } = {},
) {
  const sample = sampleSchool({ classes: { [level]: pupils } });
  const [schoolClass] = sample.classes;
  // Renaming happens in the snapshot only and the marks stay as generated, so `rename` should keep
  // a pupil's identifier. An appreciation without text becomes an empty string.
  const snapshot = {
    classroom_id: schoolClass!.classroom_id,
    annee_scolaire: schoolClass!.annee_scolaire,
    niveau: level,
    eleves: sample.pupils.map((pupil) => rename(pupil as unknown as PupilRecord)),
    notes: keeps ? sample.marks.filter(keeps) : sample.marks,
    appreciations: Object.fromEntries(sample.appreciations.map(({ student_id, texte }) => [student_id, texte ?? ''])),
    notes_completes: true,
    effacees: [],
    baremes_personnalises: custom,
  };
  // `custom` goes into both the snapshot and `averageBase`, so the base in the heading rests on
  // the same totals as the calculation.
  const head: ResultsHead = {
    schoolName: sample.school.nom,
    locality: 'Abidjan',
    sector: 'Cocody Riviera',
    className: schoolClass!.nom,
    level,
    schoolYear: schoolClass!.annee_scolaire,
    base: averageBase(level, custom),
    teacher: "KOUAKOU N'Guessan Aya",
    director: 'TRAORÉ Moussa',
  };
  return { snapshot, head, calculator: classCalculator(snapshot, '2027-06-20')! };
}
