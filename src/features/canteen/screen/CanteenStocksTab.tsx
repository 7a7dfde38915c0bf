import { frenchMonthName } from '../../../core/days';
import { withDe } from '../../../core/frenchWords';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { canteenFoodstuffs, hasQuantity, type CanteenMonth } from '../report/canteenReport';
import { carriedFrom, monthBefore, otherQuantities } from '../report/months';
import type { CanteenTabProps } from './canteenBook';
import { KeptText } from '../../../ui/fields/KeptText';
import { quantitiesIn } from '../report/wording';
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
            const stock = shown[table];
            return { [table]: { ...stock, [foodstuff.key]: { ...stock[foodstuff.key], ...changes } } };
          })
        }
      />
    ));
  return (
    <>
      <CanteenSection title={`Tableau 2 · Stock au ${result.stockDate}`}>
        <BeforeThisMonth report={report} />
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

/** Where Tableau 2 is not what the month before ended with. */
function BeforeThisMonth({ report }: Pick<CanteenTabProps, 'report'>) {
  const key = monthBefore(report, report.current);
  const month = report.months[report.current]!;
  if (!key || month.exemple) return null;
  const before = report.months[key]!;
  const name = frenchMonthName(key);
  if (!before.clos && !hasQuantity(month.s2))
    return <Note text={`Clôturez ${name} dans « Résultats » : son stock de fin de mois viendra ici.`} />;
  const { s2 } = carriedFrom(report, key);
  const other = otherQuantities(s2, month.s2);
  if (other.length === 0) return null;
  const warning = `Ce stock n'est pas celui du Tableau 5 ${withDe(name)} : ${quantitiesIn(s2, other)}.`;
  const remedy = before.clos ? '' : ` Clôturez ${name} dans « Résultats » pour le reprendre.`;
  return <NoticeCard tone="alerte" message={warning + remedy} />;
}
