/*
 * Asks for the month of a report in a dialog with one button for each month that
 * `reportableMonths` allows.
 */
import { monthAndYear, type YearMonth } from '../../../core/days';
import { AnswerButton } from '../../../ui/AnswerButton';
import { Dialog } from '../../../ui/Dialog';
import type { Navigator } from '../../../ui/navigator';
import { reportableMonths } from '../content/months';
import css from './reports.module.css';

/**
 * Resolves to the month whose button was tapped, which is its `answer`, or to undefined without a
 * choice. Callers have to handle both.
 */
export const chooseReportMonth = (navigator: Navigator, current: YearMonth): Promise<YearMonth | undefined> =>
  navigator.show<YearMonth>(<MonthChooser current={current} />);

const MonthChooser = ({ current }: { current: YearMonth }) => (
  <Dialog title="Choisir le mois du rapport">
    <div className={css.months}>
      {reportableMonths(current).map((month) => (
        <AnswerButton
          key={month}
          label={monthAndYear(month) + (month === current ? ' (mois en cours)' : '')}
          answer={month}
          testId={`rm_choisir_${month}`}
        />
      ))}
    </div>
  </Dialog>
);
