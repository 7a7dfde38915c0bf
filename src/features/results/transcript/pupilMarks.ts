import type { App } from '../../../app';
import { networkErrorMessage } from '../../../core/failureMessages';
import { eraseMark, saveMark } from '../../../data/client/markEdits';
import { openMarkSheet, type SubjectTotal } from '../../marks';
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
  const markOf = (subject: string) => pupilMarkFor(transcript, evaluation, subject);
  const placeOf = (discipline: string) => ({
    school_id: schoolId,
    classroom_id: classId,
    annee_scolaire: schoolYear,
    student_id: pupil.student_id,
    type_evaluation: evaluation,
    discipline,
    seen: markOf(discipline)?.value,
  });
  /** The reason where it was not kept. */
  const made = async (change: Promise<void>, failed: string): Promise<string | undefined> => {
    try {
      await change;
    } catch (failure) {
      return failed + networkErrorMessage(failure);
    }
    void onChange();
    return undefined;
  };
  await openMarkSheet(app, {
    label: shortEvaluationLabel(evaluation),
    marks: subjects.map(({ discipline, bareme }) => ({ key: discipline, subject: discipline, total: bareme })),
    markOf,
    save: (subject, mark, total) =>
      made(
        saveMark(app.api, { ...placeOf(subject), niveau: level, note_obtenue: mark, bareme: total }),
        'Note non enregistrée : ',
      ),
    erase: (subject) => made(eraseMark(app.api, placeOf(subject)), 'Note non effacée : '),
  });
}
