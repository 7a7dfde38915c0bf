/*
 * Draws the card that closes the month shown and opens the one after it. An open month takes two
 * taps: the first arms the button, the second goes on to the closing. Where the next month already
 * has quantities of its own, a sheet first asks which stock it shall begin with. A month already
 * closed leads to the next at the first tap, with no question. Both ways end in the book's
 * `change`, which shows the new report before it is saved.
 */
import { ArrowRight, LockKeyhole, Package } from 'lucide';
import { useEffect, useRef, useState } from 'react';
import { useApp } from '../../../app';
import { frenchMonthName, type YearMonth } from '../../../core/days';
import { withDe } from '../../../core/frenchWords';
import { capitalizeFirst } from '../../../core/names';
import { BigButton } from '../../../ui/BigButton';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { ChoiceSheet } from '../../../ui/dialogs/ChoiceSheet';
import type { CanteenMonthlyReport } from '../report/canteenReport';
import { carriedFrom, closeAndOpenNextMonth, closingDoubts, monthAfter, ownQuantities } from '../report/months';
import { quantitiesIn } from '../report/wording';
import type { CanteenBook } from './canteenBook';
import { Note, CanteenSection } from './CanteenSection';

/**
 * `onClosed` is called after a closing alone, not when a closed month merely leads to the next
 * one.
 */
interface ClosingSectionProps {
  book: CanteenBook;
  report: CanteenMonthlyReport;
  onClosed: () => void;
}

/** Closes the month at the second tap, because nothing opens it again. Give it the month as its key. */
export function ClosingSection({ book, report, onClosed }: ClosingSectionProps) {
  const { months, current } = report;
  const { navigator, platform } = useApp();
  // Belongs to one month: without a new key, a button armed for this month would still be armed
  // for the next.
  const [confirming, setConfirming] = useState(false);
  // Kept in a ref because only the tap handler reads it; a change here needs no new drawing.
  const askedAt = useRef(0);
  // An armed button falls back to its first wording after five seconds. What `after` returns is
  // handed to React as the effect's clean-up.
  useEffect(
    () => (confirming ? platform.clock.after(5000, () => setConfirming(false)) : undefined),
    [confirming, platform],
  );
  const { clos } = months[current]!;
  const next = monthAfter(report, current, platform.clock.today(), book.isDayOff);
  const name = frenchMonthName(next);
  const doubts = clos ? [] : closingDoubts(months[current]!, current, platform.clock.today());
  // Edits the report as the book knows it at that moment, not the one drawn, since the question
  // about the stock may have stayed open in between.
  const close = (replaces: boolean) =>
    book.change((known) => closeAndOpenNextMonth(known, next, { isDayOff: book.isDayOff, replaces }));
  const closeMonthAction = async () => {
    if (clos) return close(false);
    const now = platform.clock.now().getTime();
    if (!confirming) {
      askedAt.current = now;
      return setConfirming(true);
    }
    // With a first tap at 1000 ms, one at 1300 is ignored and leaves the button armed; one at 1600
    // closes the month.
    if (now - askedAt.current < 500) return; // the second half of a double tap has read nothing
    const stock =
      ownQuantities(report, next).length > 0
        ? await navigator.show<ChosenStock>(<StockChoice {...{ report, next }} />)
        : 'carried';
    // A sheet left without a choice changes nothing.
    if (!stock) return;
    // The book's report is already the new one when `onClosed` runs, because `change` sets it
    // before it starts to save.
    close(stock === 'carried');
    onClosed();
    const begins =
      stock === 'carried' ? ' : son Tableau 2 reprend le stock de fin de mois.' : ', avec son propre stock.';
    navigator.showTimedMessage(`${capitalizeFirst(name)} est ouvert${begins}`);
  };
  return (
    <CanteenSection
      title="Clôture du mois"
      subtitle={
        clos
          ? `${capitalizeFirst(name)} existe déjà. Vous pouvez l'ouvrir sans rien modifier.`
          : `Ouvre ${name} ${next.slice(0, 4)} : le Tableau 5 ${withDe(frenchMonthName(current))} devient son Tableau 2, et le cycle continue.`
      }
    >
      {doubts.length > 0 && (
        <NoticeCard tone="alerte" message={['À vérifier avant de clôturer :', ...doubts].join('\n')} />
      )}
      <BigButton
        icon={clos ? ArrowRight : LockKeyhole}
        label={clos ? `Ouvrir ${name}` : `${confirming ? 'Confirmer : clôturer' : 'Clôturer'} et ouvrir ${name}`}
        onTap={closeMonthAction}
        testId="cantine_cloturer"
      />
      <Note
        text={`${clos ? '' : 'Le Tableau 5 devient le Tableau 2 du mois suivant. '}Les mois restent consultables et modifiables avec le sélecteur en haut.`}
      />
    </CanteenSection>
  );
}

/**
 * `own` keeps what the next month has noted; `carried` replaces it with what this month has left.
 */
type ChosenStock = 'own' | 'carried';

/** The next month was begun with a stock that is not what this one has left. */
function StockChoice({ report, next }: { report: CanteenMonthlyReport; next: YearMonth }) {
  const [name, before] = [frenchMonthName(next), frenchMonthName(report.current)];
  const [own, left] = [report.months[next]!.s2, carriedFrom(report, report.current).s2];
  // Both options list the foodstuffs found here, so that the two stocks can be compared line by
  // line.
  const other = ownQuantities(report, next);
  return (
    <ChoiceSheet<ChosenStock>
      icon={Package}
      title={`Quel stock au début ${withDe(name)} ?`}
      subtitle={`${capitalizeFirst(name)} a déjà un stock, qui n'est pas celui de la fin ${withDe(before)}.`}
      options={[
        { value: 'own', label: `Celui noté en ${name}`, description: quantitiesIn(own, other) },
        { value: 'carried', label: `Celui de la fin ${withDe(before)}`, description: quantitiesIn(left, other) },
      ]}
      current={undefined}
    />
  );
}
