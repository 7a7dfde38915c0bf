/*
 * Draws one bar per compared value beside a scale of three steps, with the mark written in each
 * column. An evaluation without a mark keeps its place and its label, but has no bar. The
 * component holds no state and keeps the order of `values`; `barHeight` turns each mark into
 * pixels.
 */
import { narrowEvaluationLabel } from '../../../core/evaluations';
import { FittedLines } from '../../../ui/texts/FittedText';
import { formatDecimalComma, formatMarkShort, markBelow } from '../../reportCards';
import { barHeight, type ComparedValue } from './comparison';
import css from './ComparisonChart.module.css';

interface ComparisonChartProps {
  values: readonly ComparedValue[];
  /**
   * Top of the scale, and what a value is out of when it carries no `total` of its own. With 20,
   * the steps are 20, 10 and 0; a mark of 5 given on 10 gets a bar of 85 pixels, as 10 on 20 does.
   */
  maximum: number;
  /** With both of their decimals. */
  averages: boolean;
}

/**
 * The sentence for no marks stands above the chart and does not replace it. It also shows for an
 * empty `values`, since `every` holds on an empty list.
 */
export function ComparisonChart({ values, maximum, averages }: ComparisonChartProps) {
  return (
    <>
      {values.every(({ value }) => value === undefined) && (
        <p className={css.empty}>Aucune note saisie pour l'instant.</p>
      )}
      <div className={css.chart}>
        <div className={css.scale} aria-hidden>
          {[maximum, maximum / 2, 0].map((step) => (
            <span key={step}>{formatMarkShort(step)}</span>
          ))}
        </div>
        <ul className={css.bars}>
          {values.map(({ evaluation, value, total }) => (
            <li key={evaluation}>
              <span className={css.bar}>
                <span className={css.value}>
                  {averages ? formatDecimalComma(value, '–') : markBelow(maximum, value, total, '–')}
                </span>
                {value !== undefined && (
                  <span className={css.filled} style={{ height: barHeight(value, total ?? maximum) }} />
                )}
              </span>
              <span className={css.label}>
                <FittedLines text={narrowEvaluationLabel(evaluation)} />
              </span>
            </li>
          ))}
        </ul>
      </div>
    </>
  );
}
