import type { Day } from '../../core/clock';
import css from './AbsenceCell.module.css';
import type { AbsenceKind } from './registerModel';

export interface CellActions {
  readonly edit: (pupilId: string, day: Day) => void;
  readonly justify: (pupilId: string, day: Day) => void;
}
interface AbsenceCellProps extends CellActions {
  pupilId: string;
  day: Day;
  kind: AbsenceKind;
  justified: boolean;
  label: string;
  testId?: string;
}

/** A pupil's day; the lists that hold it say how large it is. A long press, or the menu key, justifies the absence. */
export const AbsenceCell = ({ pupilId, day, kind, justified, label, testId, edit, justify }: AbsenceCellProps) => (
  <button
    type="button"
    className={css.cell}
    data-kind={kind}
    data-justified={justified || undefined}
    data-testid={testId}
    aria-label={`${label}${justified ? ', justifiée' : ''}`}
    title="Modifier l'absence"
    onClick={() => edit(pupilId, day)}
    onContextMenu={(event) => {
      event.preventDefault();
      // a thumb that rests on the name, over which the button may reach, justifies nothing
      if (event.clientX >= event.currentTarget.getBoundingClientRect().left) justify(pupilId, day);
    }}
  />
);

interface AbsenceSymbolProps {
  kind: AbsenceKind;
  justified?: boolean;
  size: number;
}
export const AbsenceSymbol = ({ kind, justified, size }: AbsenceSymbolProps) => (
  <span
    className={css.symbol}
    data-kind={kind}
    data-justified={justified || undefined}
    style={{ '--size': `${size}px` }}
  />
);
