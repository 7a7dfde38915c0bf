/*
 * A button shows the current month with its badges, and a tap lists the report's months in a
 * sheet. The sheet closes with a month key such as 2026-10 or with a marker asking for another
 * month. A key only switches the current month, while the marker leads on to a date picker whose
 * day names the month to open. Both paths end in a change to the book, and the bar redraws through
 * the notifier it listens to.
 */
import { CalendarDays, CalendarPlus, Check, ChevronDown } from 'lucide';
import { useApp } from '../../../app';
import { monthOfDay } from '../../../core/days';
import { plannedDays } from '../../../core/schoolYears';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { pickDate } from '../../../ui/dates/pickers';
import { useNotifier, useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { SheetAction } from '../../../ui/SheetAction';
import { ToneBadge } from '../../../ui/texts/ToneBadge';
import { useTap } from '../../../ui/useTap';
import type { CanteenMonthlyReport } from '../report/canteenReport';
import { openCanteenMonth } from '../report/months';
import { canteenMonthTitle } from '../report/wording';
import type { CanteenBook } from './canteenBook';
import css from './CanteenMonthBar.module.css';

/** The month of the report; a tap leads to another one. */
export function CanteenMonthBar({ book }: { book: CanteenBook }) {
  const { navigator, platform } = useApp();
  const { months, current } = useNotifier(book.report);

  const pickCanteenMonth = async () => {
    const chosen = await navigator.show<string>(<MonthSheet months={months} current={current} />);
    // A sheet left without a choice leaves the report as it was.
    if (!chosen) return;
    if (chosen !== otherMonth) return book.change((report) => ({ ...report, current: chosen }));
    const today = platform.clock.today();
    // The picker deals in days, so the first of the month stands for the month: with 2026-10 on
    // show it starts at 2026-10-01. Of the picked day only its month is used.
    const day = await pickDate(navigator, {
      help: 'Choisissez un jour du mois à ouvrir',
      initial: `${current}-01`,
      ...plannedDays(today, `${current}-01`),
      today,
    });
    if (day) book.change((report) => openCanteenMonth(report, monthOfDay(day), book.isDayOff));
  };

  return (
    <button type="button" className={css.bar} data-testid="cantine_selecteur_mois" onClick={useTap(pickCanteenMonth)}>
      <AppIcon icon={CalendarDays} size={20} colour="var(--accent)" />
      <span className={css.month}>{canteenMonthTitle(current)}</span>
      {months[current]!.exemple && <ToneBadge text="exemple" tone="attente" />}
      {months[current]!.clos && <ToneBadge text="clôturé" tone="alerte" />}
      <AppIcon icon={ChevronDown} size={20} />
    </button>
  );
}

/**
 * Travels through the same result as the month keys, so it must never look like one.
 */
const otherMonth = '+';

/**
 * Sorting the keys as text also puts them in order of time, because the year comes first and the
 * month has two digits. A month that is both example and closed is labelled as an example.
 */
function MonthSheet({ months, current }: Pick<CanteenMonthlyReport, 'months' | 'current'>) {
  const { close } = useRoute();
  return (
    <Sheet title="Mois du rapport">
      {Object.keys(months)
        .toSorted()
        .map((key) => (
          <SheetAction
            key={key}
            icon={key === current ? Check : CalendarDays}
            label={canteenMonthTitle(key)}
            detail={months[key]!.exemple ? 'Exemple' : months[key]!.clos ? 'Clôturé' : undefined}
            testId={`cantine_mois_${key}`}
            onTap={() => close(key)}
          />
        ))}
      <SheetAction
        icon={CalendarPlus}
        label="Ouvrir un autre mois…"
        testId="cantine_autre_mois"
        onTap={() => close(otherMonth)}
      />
    </Sheet>
  );
}
