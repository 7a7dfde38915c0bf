import type { App } from '../../../app';
import { Notifier } from '../../../core/notifier';
import type { CanteenMonthResult } from '../report/canteenMonth';
import type { CanteenMonth, CanteenMonthlyReport } from '../report/canteenReport';
import { loadCanteenReport, notKept, saveCanteenReport } from '../report/reportStore';

/** The report while its screen is open: every change is shown at once, and kept. */
export function openCanteenBook(app: App) {
  const report = new Notifier(loadCanteenReport(app));
  const change = (edit: (report: CanteenMonthlyReport) => CanteenMonthlyReport): void => {
    report.value = edit(report.value);
    // what the phone refused stays on the screen, and goes with the next change
    void saveCanteenReport(app, report.value).then((kept) => kept || app.navigator.showTimedMessage(notKept));
  };
  return {
    report,
    change,
    /** Changes the month shown. */
    changeMonth: (edit: (month: CanteenMonth) => Partial<CanteenMonth>): void =>
      change(({ months, current, ...rest }) => {
        const month = months[current]!;
        return { ...rest, months: { ...months, [current]: { ...month, ...edit(month) } }, current };
      }),
  };
}
export type CanteenBook = ReturnType<typeof openCanteenBook>;

/** What every tab draws from. */
export interface CanteenTabProps {
  book: CanteenBook;
  report: CanteenMonthlyReport;
  month: CanteenMonth;
  result: CanteenMonthResult;
  /** Back to the first tab. */
  onEnter: () => void;
}
