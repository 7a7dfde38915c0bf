/*
 * Draws foodstuff balances as a table, one row each in the order given, or a short sentence when
 * there are none. The caller decides through marksShortages whether negative weights are
 * highlighted; without it a negative weight looks like any other.
 */
import { FittedText } from '../../../ui/texts/FittedText';
import type { FoodstuffBalance } from '../report/canteenMonth';
import { foodstuffName } from '../report/canteenReport';
import { formatCanteenNumber, formatUnitWeight } from '../report/figures';
import css from './CanteenBalanceTable.module.css';

/**
 * Rows are keyed by foodstuff.key, so a foodstuff may appear only once in them.
 */
interface BalanceTableProps {
  rows: readonly FoodstuffBalance[];
  /** What is below zero stands out. */
  marksShortages?: boolean;
}

export const CanteenBalanceTable = ({ rows, marksShortages }: BalanceTableProps) =>
  rows.length === 0 ? (
    <p className="body-text">Aucune donnée.</p>
  ) : (
    <div className={css.box}>
      <table className={css.table}>
        <thead>
          <tr>
            {['Denrée', 'P. unit.', 'Emball.', 'Colis', 'Poids total'].map((title) => (
              <th key={title} scope="col">
                {title}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map(({ foodstuff, unitWeight, packaging, packages, kg }) => (
            <tr key={foodstuff.key}>
              <th scope="row">{foodstuffName(foodstuff)}</th>
              <Cell text={formatUnitWeight(unitWeight)} />
              <Cell text={packaging} />
              <Cell text={formatCanteenNumber(packages)} />
              <Cell text={formatCanteenNumber(kg)} isShort={marksShortages && kg < 0} />
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );

/**
 * False is turned into undefined so that React leaves data-short out; it would otherwise write
 * data-short="false", which a style for [data-short] would match. With shortages marked, -5 kg
 * carries the attribute and 0 kg does not.
 */
const Cell = ({ text, isShort }: { text: string; isShort?: boolean | undefined }) => (
  <td data-short={isShort || undefined}>
    <FittedText align="center">{text}</FittedText>
  </td>
);
