/*
 * Draws one editor for each foodstuff in the two stock tables, and the month of delivery above the
 * second. Each edit goes to the book as a change to the month shown, and comes back as the new
 * `month`. The book leaves an example month unchanged.
 */
import { canteenFoodstuffs, type CanteenMonth } from '../report/canteenReport';
import type { CanteenTabProps } from './canteenBook';
import { KeptText } from '../../../ui/fields/KeptText';
import { Note, Section } from './Section';
import { StockLineEditor } from './StockLineEditor';

/** « Stocks »: what the month began with, and what came. */
export function StocksTab({ book, month, result }: CanteenTabProps) {
  // The table's name both picks the lines to show and says where an edit is written, so the two
  // tables share this code.
  const editors = (table: 's2' | 's3') =>
    canteenFoodstuffs.map((foodstuff) => (
      <StockLineEditor
        key={foodstuff.key}
        foodstuff={foodstuff}
        line={month[table][foodstuff.key]}
        table={table}
        onChange={(changes) =>
          book.changeMonth((shown): Partial<CanteenMonth> => {
            // Taken from the month as the book holds it when the edit comes, so that an edit made
            // just before is not lost.
            const stock = shown[table];
            return { [table]: { ...stock, [foodstuff.key]: { ...stock[foodstuff.key], ...changes } } };
          })
        }
      />
    ));
  return (
    <>
      <Section title={`Tableau 2 · Stock au ${result.stockDate}`}>{editors('s2')}</Section>
      <Section title="Tableau 3 · Denrées reçues">
        <KeptText
          maxLength={160}
          label="Mois de réception"
          hint="octobre"
          value={month.recu}
          onChange={(recu) => book.changeMonth(() => ({ recu }))}
          testId="cantine_recu"
        />
        {editors('s3')}
      </Section>
      <Note text="TSP et sel : laissez vide s'il n'y a pas eu de livraison, ils sont ignorés." />
    </>
  );
}
