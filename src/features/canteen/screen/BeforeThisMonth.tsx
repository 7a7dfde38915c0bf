/*
 * Compares the opening stock of the current month with what the month before would carry into it,
 * and shows a warning card when they differ. Nothing is drawn without an earlier month, for an
 * example month, or when the quantities agree. The button only opens the earlier month; closing it
 * is left to the user.
 */
import { frenchMonthName } from '../../../core/days';
import { withDe } from '../../../core/frenchWords';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { TextButton } from '../../../ui/TextButton';
import { hasQuantity } from '../report/canteenReport';
import { carriedFrom, monthBefore, openCanteenMonth, otherQuantities } from '../report/months';
import { quantitiesIn } from '../report/wording';
import type { CanteenTabProps } from './canteenBook';

/** Where Tableau 2 is not what the month before ended with. It leads to that month while it can still be closed. */
export function BeforeThisMonth({ book, report, month }: Pick<CanteenTabProps, 'book' | 'report' | 'month'>) {
  const key = monthBefore(report, report.current);
  if (!key || month.exemple) return null;
  const { clos } = report.months[key]!;
  const name = frenchMonthName(key);
  const { s2 } = carriedFrom(report, key);
  const other = otherQuantities(s2, month.s2);
  if (other.length === 0) return null;
  // An empty Tableau 2 after an open month is merely waiting for its stock. Once that month is
  // closed, or anything has been entered, the differing foodstuffs are listed with the quantities
  // carried over, not those entered.
  const warning =
    !clos && !hasQuantity(month.s2)
      ? `Le Tableau 2 attend le stock de fin ${withDe(name)}.`
      : `Le Tableau 2 n'est pas le Tableau 5 ${withDe(name)} : ${quantitiesIn(s2, other)}.`;
  return (
    <NoticeCard
      tone="alerte"
      message={clos ? warning : `${warning} Clôturez ${name} dans « Résultats » pour le reprendre.`}
      action={
        !clos && (
          <TextButton
            label={`Ouvrir ${name}`}
            onTap={() => book.change((known) => openCanteenMonth(known, key, book.isDayOff))}
          />
        )
      }
    />
  );
}
