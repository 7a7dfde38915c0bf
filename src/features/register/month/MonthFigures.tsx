/*
 * Sums up the shown month in one button: the class attendance rate, the absent half-days and the
 * number of pupils to watch, read from a single `monthSummary` result. A tap passes the shown
 * month to `actions.openMonthSummary`.
 */
import { ChevronRight } from 'lucide';
import { useTap } from '../../../ui/useTap';
import type { RegisterGiven } from '../RegisterTopBar';
import { monthSummary } from '../statistics';
import { formatThreshold, rateText } from '../wording';
import css from './MonthFigures.module.css';
import { AppIcon } from '../../../ui/icons/AppIcon';

/** The month in three figures; a tap opens all of them. */
export function MonthFigures({ view, shown, actions }: RegisterGiven) {
  const { register } = view;
  const open = useTap(() => actions.openMonthSummary(shown.month));
  const summary = monthSummary(register, shown.month);
  // `useTap` is called above this return because hooks must run in the same order at each render.
  // An excluded month or a register without pupils leaves no button.
  if (summary.exclu || register.pupils.size === 0) return null;
  const figures = [
    [rateText(summary.taux.classe), 'Présence', 'du mois'],
    [summary.absences.total, 'Demi-journées', 'absentes'],
    [summary.a_surveiller.length, 'À surveiller', `(< ${formatThreshold(register.threshold)} %)`],
  ] as const;
  return (
    <button type="button" className={css.figures} aria-label="Voir le bilan" onClick={open}>
      {figures.map(([value, first, second]) => (
        <span key={first} className={css.figure}>
          <strong>{value}</strong>
          <span>{first}</span>
          <span>{second}</span>
        </span>
      ))}
      <AppIcon icon={ChevronRight} size={20} />
    </button>
  );
}
