/*
 * One foodstuff's line in a stock table is edited through its unit weight, packaging and total,
 * with the number of packages worked out beside the name. The component keeps no copy of the line:
 * each field reports just its own change, and the parent merges it.
 */
import { foodstuffName, type CanteenFoodstuff, type CanteenStockLine } from '../report/canteenReport';
import { formatCanteenNumber } from '../report/figures';
import { linePackages } from '../report/reportExport';
import { KeptText } from '../../../ui/fields/KeptText';
import { NumberField } from '../../../ui/fields/NumberField';
import css from './CanteenStockLineEditor.module.css';

interface StockLineEditorProps {
  foodstuff: CanteenFoodstuff;
  line: CanteenStockLine;
  /**
   * Used only to tell the test ids of the two tables apart.
   */
  table: 's2' | 's3';
  onChange: (changes: Partial<CanteenStockLine>) => void;
}

/** 45 boxes of 0,125 kg are 5.625 kg, and 30 bags of 50 kg are 1.500. */
const hasGrams = (unit: number | null) => unit !== null && !Number.isInteger(Number((unit * 100).toFixed(6)));

export function CanteenStockLineEditor({ foodstuff, line, table, onChange }: StockLineEditorProps) {
  const packages = linePackages(line);
  const testId = (field: keyof CanteenStockLine) => `cantine_${table}_${foodstuff.key}_${field}`;
  // The unit weight decides how a point in the total is read: 0.125 × 100 is 12.5, not whole, so
  // 5.625 is a decimal, while 6.25 × 100 is 625 and 1.500 means 1500. Rounding first removes
  // binary remainders, as in 0.29 × 100. Emptied weights become null, which is not the same as 0.
  return (
    <div className={css.line} role="group" aria-label={foodstuffName(foodstuff)}>
      <p className={css.head}>
        <strong className={css.name}>{foodstuffName(foodstuff)}</strong>
        {packages !== undefined && <span className="body-text">{formatCanteenNumber(packages)} colis</span>}
      </p>
      <div className={css.fields}>
        <NumberField
          label="P. unit. (kg)"
          value={line.u}
          empty={null}
          decimalPoint
          onChange={(u) => onChange({ u })}
          testId={testId('u')}
        />
        <KeptText
          maxLength={160}
          label="Emballage"
          hint="Sac…"
          value={line.emb}
          onChange={(emb) => onChange({ emb })}
          testId={testId('emb')}
        />
        <NumberField
          label="Total (kg)"
          value={line.total}
          empty={null}
          decimalPoint={hasGrams(line.u)}
          onChange={(total) => onChange({ total })}
          testId={testId('total')}
        />
      </div>
    </div>
  );
}
