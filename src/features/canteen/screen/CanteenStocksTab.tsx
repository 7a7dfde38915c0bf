/*
 * Two tables of the same shape, opening stock and deliveries, are edited with one line per
 * foodstuff. A single helper builds both, and each edit goes to the book as a partial month.
 */
import { KeptText } from '../../../ui/fields/KeptText';
import { canteenFoodstuffs, type CanteenMonth } from '../report/canteenReport';
import { BeforeThisMonth } from './BeforeThisMonth';
import type { CanteenTabProps } from './canteenBook';
import { Note, CanteenSection } from './CanteenSection';
import { CanteenStockLineEditor } from './CanteenStockLineEditor';

/** « Stocks »: what the month began with, and what came. */
export function CanteenStocksTab({ book, report, month, result }: CanteenTabProps) {
  const editors = (table: 's2' | 's3') =>
    canteenFoodstuffs.map((foodstuff) => (
      <CanteenStockLineEditor
        key={foodstuff.key}
        foodstuff={foodstuff}
        line={month[table][foodstuff.key]}
        table={table}
        onChange={(changes) =>
          book.changeMonth((shown): Partial<CanteenMonth> => {
            // Starts from the month that changeMonth hands over, not from the one drawn, so an
            // earlier edit is not lost.
            const stock = shown[table];
            // Copies at both levels: a new rice total in s3 keeps the rice's unit weight and
            // packaging as well as the other foodstuffs.
            return { [table]: { ...stock, [foodstuff.key]: { ...stock[foodstuff.key], ...changes } } };
          })
        }
      />
    ));
  return (
    <>
      <CanteenSection title={`Tableau 2 · Stock au ${result.stockDate}`}>
        <BeforeThisMonth {...{ book, report, month }} />
        {editors('s2')}
      </CanteenSection>
      <CanteenSection title="Tableau 3 · Denrées reçues">
        <KeptText
          maxLength={160}
          label="Mois de réception"
          hint="octobre"
          value={month.recu}
          onChange={(recu) => book.changeMonth(() => ({ recu }))}
          testId="cantine_recu"
        />
        {editors('s3')}
      </CanteenSection>
      <Note text="TSP et sel : laissez vide s'il n'y a pas eu de livraison, ils sont ignorés." />
    </>
  );
}
