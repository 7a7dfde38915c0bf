/*
 * The computed result of the month is turned into key figures, warnings, the consumption and
 * closing stock tables, and the sections for sharing and closing. Nothing is calculated here
 * beyond wording and signs. Warnings stand beside the key figures, ahead of the tables they
 * concern.
 */
import { shortDayMonth, frenchMonthName } from '../../../core/days';
import { counted } from '../../../core/numbers';
import { withDe } from '../../../core/frenchWords';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { shortageRows } from '../report/canteenMonth';
import { foodstuffName, hasStock } from '../report/canteenReport';
import { formatCanteenNumber } from '../report/figures';
import { slipsIn } from '../report/months';
import { BeforeThisMonth } from './BeforeThisMonth';
import { CanteenBalanceTable } from './CanteenBalanceTable';
import type { CanteenTabProps } from './canteenBook';
import { ClosingSection } from './ClosingSection';
import { CanteenKeyFigures } from './CanteenKeyFigures';
import { CanteenSection } from './CanteenSection';
import { SharingSection } from './SharingSection';

/** « Résultats »: what the month gives, and the ways to hand it on. */
export function CanteenResultsTab({ book, report, month, result, onEnter }: CanteenTabProps) {
  const { meals, canteenDays, consumption, endStock, fishRunOutDate } = result;
  const shown = formatCanteenNumber;
  // With two bean days and three fish days it begins "Cycle 2 haricot + 3 poisson." and goes on
  // with the days and kilos of each dish. It is shown only once a meal has been served; before
  // that the subtitle asks for the diners.
  const cycle =
    `Cycle ${result.beanDaysPerCycle} haricot + ${result.fishDaysPerCycle} poisson. ` +
    `Poisson : ${counted(result.fishDays, 'jour')}, ${shown(result.fishKg)} kg (${shown(result.fishBoxes)} boîtes). ` +
    `Haricot : ${counted(result.beanDays, 'jour')}, ${shown(result.beanKg)} kg.`;
  // Shortages and the end of the fish are reported only when the month has a stock, since without
  // one any consumption would look like a shortage. A shortage arrives as a negative weight and is
  // turned round for the sentence: -12 reads as 12 kg missing. The closing section is left out for
  // an example and keyed by month, so its state starts afresh in each one; once closed, it leads
  // back to the entry tab.
  return (
    <>
      <CanteenSection>
        <CanteenKeyFigures
          figures={[
            [shown(result.funds), "à verser à l'IEP (FCFA)"],
            [shown(meals), 'repas servis'],
            [String(canteenDays), 'jours de cantine'],
          ]}
        />
        {slipsIn(month, report.current).map((slip) => (
          <NoticeCard key={slip} tone="alerte" message={slip} />
        ))}
        <BeforeThisMonth {...{ book, report, month }} />
        {(hasStock(month) ? shortageRows(result) : []).map(({ foodstuff, kg }) => (
          <NoticeCard
            key={foodstuff.key}
            tone="erreur"
            message={`Stock insuffisant pour ${foodstuffName(foodstuff)} : il manque ${shown(-kg)} kg.`}
          />
        ))}
        {fishRunOutDate && hasStock(month) && (
          <NoticeCard
            tone="alerte"
            message={`Poisson épuisé à partir du ${shortDayMonth(fishRunOutDate)} : les jours de poisson suivants passent au haricot.`}
          />
        )}
      </CanteenSection>
      <CanteenSection
        title={`Tableau 4 · Consommation ${withDe(frenchMonthName(report.current))}`}
        subtitle={meals < 1 ? "Saisissez les rationnaires dans l'onglet Saisie." : cycle}
      >
        <CanteenBalanceTable rows={consumption} />
      </CanteenSection>
      <CanteenSection title="Tableau 5 · État des stocks à la fin du mois">
        <CanteenBalanceTable rows={endStock} marksShortages />
      </CanteenSection>
      <SharingSection report={report} />
      {!month.exemple && <ClosingSection key={report.current} book={book} report={report} onClosed={onEnter} />}
    </>
  );
}
