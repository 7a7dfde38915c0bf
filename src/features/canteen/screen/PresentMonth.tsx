/*
 * Offers to begin the report of today's month, whatever month the report is showing, and draws
 * nothing where there is no reason to offer it. A tap hands the book an edit that opens the month,
 * and the notice goes once the report holds it.
 */
import { CalendarPlus } from 'lucide';
import { useApp } from '../../../app';
import { isImpossibleDay } from '../../../core/clock';
import { frenchMonthName, monthOfDay } from '../../../core/days';
import { withDe } from '../../../core/frenchWords';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { TextButton } from '../../../ui/TextButton';
import type { CanteenMonthlyReport } from '../report/canteenReport';
import { generateSchoolDays, openCanteenMonth } from '../report/months';
import type { CanteenBook } from './canteenBook';

/** Leads to the month of today, where its report was not begun. */
export function PresentMonth({ book, report }: { book: CanteenBook; report: CanteenMonthlyReport }) {
  const today = useApp().platform.clock.today();
  const key = monthOfDay(today);
  const known = report.months[key];
  // A month that is only an example counts as not begun. An impossible date on the device, or a
  // month without a single school day, gives nothing to begin.
  if (isImpossibleDay(today) || (known && !known.exemple) || generateSchoolDays(key, book.isDayOff).length === 0)
    return null;
  const name = frenchMonthName(key);
  return (
    <NoticeCard
      tone="neutre"
      icon={CalendarPlus}
      message={`Le rapport ${withDe(name)} n'est pas encore commencé.`}
      action={
        <TextButton
          look="filled"
          label={`Commencer ${name}`}
          onTap={() => book.change((known) => openCanteenMonth(known, key, book.isDayOff))}
        />
      }
    />
  );
}
