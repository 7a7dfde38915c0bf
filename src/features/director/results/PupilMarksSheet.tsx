import type { SubjectTotal } from '../../../core/classResults';
import { subjectDisplayName } from '../../../core/evaluations';
import { Sheet } from '../../../ui/Sheet';
import { formatFigure } from '../shared/formats';
import { fullName, type PupilRow } from './classResults';
import css from './results.module.css';

/** A pupil's marks, subject by subject. */
export const PupilMarksSheet = ({ pupil, subjects }: { pupil: PupilRow; subjects: readonly SubjectTotal[] }) => (
  <Sheet>
    <h2 className="title">{fullName(pupil.eleve)}</h2>
    <dl className={css.marks}>
      {subjects.map(({ discipline, bareme }) => (
        <div key={discipline}>
          <dt>{subjectDisplayName(discipline)}</dt>
          <dd>{outOf(pupil.notes?.[discipline], bareme)}</dd>
        </div>
      ))}
      <div className={css.total}>
        <dt>Total</dt>
        <dd>{outOf(pupil.total, pupil.total_bareme)}</dd>
      </div>
    </dl>
  </Sheet>
);

const outOf = (mark: number | null | undefined, total: number | null | undefined) =>
  typeof mark === 'number' ? `${formatFigure(mark)} / ${formatFigure(total)}` : '–';
