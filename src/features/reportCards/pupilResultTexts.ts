/*
 * Finds one pupil's row in a document of results and words it for print. The row that
 * `pupilResultOf` returns goes to the other two functions beside the same document, which still
 * supplies the subjects, the base and the marks of the classmates.
 */
import type { PupilEvaluationRow } from '../../core/classResults';
import { subjectDisplayName } from '../../core/evaluations';
import { lacksMark, subjectsMarked } from '../../core/evaluationTotals';
import type { PupilResultDocument } from './documentData';
import { formatDecimalComma, formatMarkShort, rankText, totalOfSubjects } from './resultTexts';

export function pupilResultOf({ results, pupilId }: PupilResultDocument): PupilEvaluationRow {
  const pupil = results.eleves.find(({ student_id }) => student_id === pupilId);
  if (!pupil) throw new Error(`no results of ${pupilId}`);
  return pupil;
}

/** Subject, mark and its total; then their sums. */
export function pupilMarkRows({ results }: PupilResultDocument, pupil: PupilEvaluationRow): readonly string[][] {
  // Stands in only where the row has no `total_bareme` of its own, as `bareme` does for a subject
  // without an entry in `anciens_baremes`.
  const total = totalOfSubjects(results.matieres);
  return [
    ...results.matieres.map(({ discipline, bareme }) => [
      subjectDisplayName(discipline),
      formatMarkShort(pupil.notes[discipline]),
      formatMarkShort(pupil.anciens_baremes?.[discipline] ?? bareme),
    ]),
    ['Total', formatMarkShort(pupil.total), formatMarkShort(pupil.total_bareme ?? total)],
  ];
}

export function pupilResultTexts(
  { head, results }: PupilResultDocument,
  { moyenne, notes, rang, sexe, observation }: PupilEvaluationRow,
): readonly (readonly [label: string, value: string])[] {
  // Gaps are judged against the subjects marked in the class, so the notes of all pupils are
  // needed here.
  const isIncomplete = lacksMark(notes, subjectsMarked(results.eleves.map((pupil) => pupil.notes)));
  return [
    ['Moyenne', `${formatDecimalComma(moyenne.valeur)} / ${head.base}${isIncomplete ? ' (incomplète)' : ''}`],
    ['Rang', rankText(rang, sexe)],
    ['Observation', observation ?? '-'],
  ];
}
