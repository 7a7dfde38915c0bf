/*
 * Shows one pupil's marks in a sheet, a line for each subject of the class and the total below. A
 * scale kept for the pupil in `anciens_baremes` goes before the subject's own `bareme`.
 */
import type { Received } from '../../../api/answerForm';
import type { RankedPupil } from '../../../core/directorAnswers';
import type { SubjectTotal } from '../../../core/classResults';
import { subjectDisplayName } from '../../../core/evaluations';
import { MarksList } from '../../../ui/lists/MarksList';
import { Sheet } from '../../../ui/Sheet';
import { pupilFullName } from '../../pupils';
import { formatFigure } from '../shared/formatFigure';

/** A pupil's marks, subject by subject. */
export const PupilMarksSheet = ({
  pupil,
  subjects,
}: {
  pupil: Received<RankedPupil>;
  subjects: readonly Received<SubjectTotal>[];
}) => (
  <Sheet label={pupilFullName(pupil.eleve ?? {})}>
    <h2 className="title">{pupilFullName(pupil.eleve ?? {})}</h2>
    <MarksList
      marks={subjects.map(({ discipline = '', bareme }) => ({
        subject: subjectDisplayName(discipline),
        mark: outOf(pupil.notes?.[discipline], pupil.anciens_baremes?.[discipline] ?? bareme),
      }))}
      total={outOf(pupil.total, pupil.total_bareme)}
    />
  </Sheet>
);

/**
 * Tests for a number and not for truth: a mark of 0 is shown over its scale, while null or a
 * missing mark gives a dash.
 */
const outOf = (mark: number | null | undefined, total: number | null | undefined) =>
  typeof mark === 'number' ? `${formatFigure(mark)} / ${formatFigure(total)}` : '–';
