import { ArrowRight, LockKeyhole } from 'lucide';
import { useEffect, useRef, useState } from 'react';
import { useApp } from '../../../app';
import { frenchMonthName } from '../../../core/days';
import { withDe } from '../../../core/frenchWords';
import { capitalizeFirst } from '../../../core/names';
import { BigButton } from '../../../ui/BigButton';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import type { CanteenMonthlyReport } from '../report/canteenReport';
import { closeAndOpenNextMonth, closingDoubts, hasOpeningStock, monthAfter } from '../report/months';
import type { CanteenBook } from './canteenBook';
import { Note, CanteenSection } from './CanteenSection';

interface ClosingSectionProps {
  book: CanteenBook;
  report: CanteenMonthlyReport;
  onClosed: () => void;
}

/** Closes the month at the second tap, because nothing opens it again. Give it the month as its key. */
export function ClosingSection({ book, report, onClosed }: ClosingSectionProps) {
  const { months, current } = report;
  const { navigator, platform } = useApp();
  const [confirming, setConfirming] = useState(false);
  const askedAt = useRef(0);
  useEffect(
    () => (confirming ? platform.clock.after(5000, () => setConfirming(false)) : undefined),
    [confirming, platform],
  );
  const next = monthAfter(report, current, book.isDayOff);
  const name = frenchMonthName(next);
  const begun = hasOpeningStock(months[next]);
  const doubts = begun ? [] : closingDoubts(months[current]!, current, platform.clock.today());
  const closeMonthAction = () => {
    const close = () => book.change((known) => closeAndOpenNextMonth(known, book.isDayOff));
    if (begun) return close();
    const now = platform.clock.now().getTime();
    if (!confirming) {
      askedAt.current = now;
      return setConfirming(true);
    }
    if (now - askedAt.current < 500) return; // the second half of a double tap has read nothing
    close();
    onClosed();
    navigator.showTimedMessage(`${capitalizeFirst(name)} est ouvert : son Tableau 2 reprend le stock de fin de mois.`);
  };
  return (
    <CanteenSection
      title="Clôture du mois"
      subtitle={
        begun
          ? `${capitalizeFirst(name)} existe déjà. Vous pouvez l'ouvrir sans rien modifier.`
          : `Ouvre ${name} ${next.slice(0, 4)} : le Tableau 5 ${withDe(frenchMonthName(current))} devient son Tableau 2, et le cycle continue.`
      }
    >
      {doubts.length > 0 && (
        <NoticeCard tone="alerte" message={['À vérifier avant de clôturer :', ...doubts].join('\n')} />
      )}
      <BigButton
        icon={begun ? ArrowRight : LockKeyhole}
        label={begun ? `Ouvrir ${name}` : `${confirming ? 'Confirmer : clôturer' : 'Clôturer'} et ouvrir ${name}`}
        onTap={closeMonthAction}
        testId="cantine_cloturer"
      />
      <Note
        text={`${begun ? '' : 'Le Tableau 5 devient le Tableau 2 du mois suivant. '}Les mois restent consultables et modifiables avec le sélecteur en haut.`}
      />
    </CanteenSection>
  );
}
