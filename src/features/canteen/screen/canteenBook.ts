import type { App } from '../../../app';
import { Notifier } from '../../../core/notifier';
import { classDays } from '../../calendar';
import type { CanteenMonthResult } from '../report/canteenMonth';
import type { CanteenMonth, CanteenMonthlyReport } from '../report/canteenReport';
import { atThisMonth, onClassDays, withCorrectionsCarried, type IsDayOff } from '../report/months';
import {
  keepsCanteenReport,
  loadCanteenReport,
  notKept,
  replaceCanteenReport,
  saveCanteenReport,
} from '../report/reportStore';

type Edit = (report: CanteenMonthlyReport) => CanteenMonthlyReport;

/**
 * `app.service(canteenBook)`: the phone's report, one for all screens. Every change is shown at once, and kept; « Annuler »
 * may come after the screen was closed and opened again.
 */
export function canteenBook(app: App) {
  // the school's: a day that one class closes in its register is no reason to close the canteen
  const days = app.service(classDays).of(undefined);
  const isDayOff: IsDayOff = (day) => days.value.closedBy(day) !== undefined;
  const report = new Notifier(loadCanteenReport(app, isDayOff));
  const edited = (edit: Edit) => withCorrectionsCarried(report.value, edit(report.value));
  const change = (edit: Edit): void => {
    report.value = edited(edit);
    // what the phone refused stays on the screen, and goes with the next change
    void saveCanteenReport(app, report.value).then((kept) => kept || app.navigator.showTimedMessage(notKept));
  };
  return {
    report,
    isDayOff,
    change,
    /** Changes the month shown. */
    changeMonth: (edit: (month: CanteenMonth) => Partial<CanteenMonth>): void =>
      change(({ months, current, ...rest }) => {
        const month = months[current]!;
        if (month.exemple) return { months, current, ...rest }; // it is only read
        return { ...rest, months: { ...months, [current]: { ...month, ...edit(month) } }, current };
      }),
    /** The same for a change that is given up where the phone refuses it; tells whether it was kept. */
    async changeIfKept(edit: Edit): Promise<boolean> {
      const next = edited(edit);
      if (!(await replaceCanteenReport(app, next))) return false;
      report.value = next;
      return true;
    },
    /** Until something is entered, it is a report of this month. */
    reopen(): void {
      if (!keepsCanteenReport(app)) report.value = loadCanteenReport(app, isDayOff);
      report.value = atThisMonth(report.value, app.platform.clock.today());
      if (onClassDays(report.value, isDayOff) !== report.value) change((known) => onClassDays(known, isDayOff));
    },
  };
}
export type CanteenBook = ReturnType<typeof canteenBook>;

/** What every tab draws from. */
export interface CanteenTabProps {
  book: CanteenBook;
  report: CanteenMonthlyReport;
  month: CanteenMonth;
  result: CanteenMonthResult;
  /** Back to the first tab. */
  onEnter: () => void;
}
