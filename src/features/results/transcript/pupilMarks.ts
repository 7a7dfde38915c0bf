/*
 * Opens the mark sheet for one pupil and connects it to the transcript and to the saving and
 * erasing of marks. The sheet reads through `markOf` and writes through `save` and `erase`, which
 * both pass through `made`. A write that fails reaches the sheet as a sentence, one that succeeds
 * as `undefined`. The transcript stays the one given at the opening, even after `onChange` has
 * loaded a newer one.
 */
import type { App } from '../../../app';
import { subjectDisplayName } from '../../../core/evaluations';
import { networkErrorMessage } from '../../../core/failureMessages';
import { pupilFullName } from '../../pupils';
import { eraseAndTell, keepTypedEvaluation, openMarkSheet, saveAndTell, type SubjectTotal } from '../../marks';
import { shortEvaluationLabel } from '../evaluationNames';
import { pupilMarkFor } from './transcript';
import type { TranscriptOf } from './transcriptOf';

/** Opens the marks of the pupil in these subjects, one after the other. */
export async function enterMarksFrom(
  app: App,
  { schoolClass, transcript, pupil }: TranscriptOf,
  evaluation: string,
  subjects: readonly SubjectTotal[],
  onChange: () => Promise<void>,
): Promise<void> {
  const { schoolId, classId, schoolYear, level = '' } = schoolClass;
  const nameOf = (subject: string) => `${subjectDisplayName(subject)}, ${pupilFullName(pupil)}`;
  // Erasing sends the same fields as saving, mark and total included; only saving adds `seen`.
  const enteredMark = (discipline: string, note_obtenue: number, bareme: number) => ({
    school_id: schoolId,
    classroom_id: classId,
    annee_scolaire: schoolYear,
    student_id: pupil.student_id,
    type_evaluation: evaluation,
    ...{ discipline, niveau: level, note_obtenue, bareme },
  });
  /** The reason where it was not kept. */
  const made = async (change: Promise<void>, failed: string): Promise<string | undefined> => {
    try {
      await change;
    } catch (failure) {
      return failed + networkErrorMessage(failure);
    }
    // Not awaited: the sheet has its answer as soon as the mark is kept. It stands outside the
    // `try`, so a reload that fails is not told as a mark that was not saved.
    void onChange();
    return undefined;
  };
  await openMarkSheet(app, {
    label: shortEvaluationLabel(evaluation),
    marks: subjects.map(({ discipline, bareme }) => ({ key: discipline, subject: discipline, total: bareme })),
    markOf: (subject) => pupilMarkFor(transcript, evaluation, subject),
    save: async (subject, mark, { total, seen, restored }) => {
      const entered = { ...enteredMark(subject, mark, total), seen };
      const told = { of: nameOf(subject), confirmed: true, restored };
      const failure = await made(saveAndTell(app, entered, told), 'Note non enregistrée : ');
      // Judged by the transcript of the opening: a subject that was empty then counts as new at
      // each save, while correcting a mark it already had does not call `keepTypedEvaluation`.
      const isNew = !pupilMarkFor(transcript, evaluation, subject); // also where it was erased here before
      if (failure === undefined && isNew) keepTypedEvaluation(app, schoolClass, evaluation, { inSheet: true });
      return failure;
    },
    erase: (subject, mark, { total, restored }) =>
      made(
        eraseAndTell(app, enteredMark(subject, mark, total), { of: nameOf(subject), restored }),
        'Note non effacée : ',
      ),
  });
}
