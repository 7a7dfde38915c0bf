import type { SubjectTotal } from '../../../core/classResults';
import { subjectDisplayName } from '../../../core/evaluations';
import { MarksList } from '../../../ui/lists/MarksList';
import { Sheet } from '../../../ui/Sheet';
import { formatFigure } from '../shared/formatFigure';
import { fullName, type PupilRow } from './classResults';

/** A pupil's marks, subject by subject. */
export const PupilMarksSheet = ({ pupil, subjects }: { pupil: PupilRow; subjects: readonly SubjectTotal[] }) => (
  <Sheet label={fullName(pupil.eleve)}>
    <h2 className="title">{fullName(pupil.eleve)}</h2>
    <MarksList
      marks={subjects.map(({ discipline, bareme }) => ({
        subject: subjectDisplayName(discipline),
        mark: outOf(pupil.notes?.[discipline], bareme),
      }))}
      total={outOf(pupil.total, pupil.total_bareme)}
    />
  </Sheet>
);

const outOf = (mark: number | null | undefined, total: number | null | undefined) =>
  typeof mark === 'number' ? `${formatFigure(mark)} / ${formatFigure(total)}` : '–';
