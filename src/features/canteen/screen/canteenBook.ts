import type { App } from '../../../app';
import { Notifier } from '../../../core/notifier';
import { holidayOn, schoolCalendar, schoolYearForDate } from '../../calendar';
import type { CanteenMonthResult } from '../report/canteenMonth';
import type { CanteenMonth, CanteenMonthlyReport } from '../report/canteenReport';
import { withCorrectionsCarried, type IsHoliday } from '../report/months';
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
  const isHoliday: IsHoliday = (day) => {
    const year = schoolYearForDate(app.service(schoolCalendar).current(), day);
    return year !== undefined && holidayOn(year, day) !== undefined;
  };
  const report = new Notifier(loadCanteenReport(app, isHoliday));
  const edited = (edit: Edit) => withCorrectionsCarried(report.value, edit(report.value));
  const change = (edit: Edit): void => {
    report.value = edited(edit);
    // what the phone refused stays on the screen, and goes with the next change
    void saveCanteenReport(app, report.value).then((kept) => kept || app.navigator.showTimedMessage(notKept));
  };
  return {
    report,
    isHoliday,
    change,
    /** Changes the month shown. */
    changeMonth: (edit: (month: CanteenMonth) => Partial<CanteenMonth>): void =>
      change(({ months, current, ...rest }) => {
        const month = months[current]!;
        return { ...rest, months: { ...months, [current]: { ...month, ...edit(month) } }, current };
      }),
    /** The same for a change that is given up where the phone refuses it; tells whether it was kept. */
    async changeIfKept(edit: Edit): Promise<boolean> {
      const next = edited(edit);
      if (!(await replaceCanteenReport(app, next))) return false;
      report.value = next;
      return true;
    },
    /** Until something is entered, it is a report of this month and of the school that the profile names now. */
    reopen(): void {
      if (!keepsCanteenReport(app)) report.value = loadCanteenReport(app, isHoliday);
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
