import { useApp } from '../../../app';
import { formatShortDate, writtenDay } from '../../../core/days';
import { plannedDays } from '../../../core/schoolYears';
import { DateField } from '../../../ui/dates/DateField';
import type { CellKey } from '../model/cells';
import type { SheetDraft } from '../model/draft';
import { useCellText } from '../page/pageContext';

/** On which day the lesson is held: the sheet follows it to that day's lessons. */
export function SheetDateField({ draft, cell }: { draft: SheetDraft; cell: CellKey }) {
  const today = useApp().platform.clock.today();
  const day = writtenDay(useCellText(draft, cell));
  return (
    <DateField
      label="Date"
      value={day}
      {...plannedDays(today, day)}
      initial={today}
      today={today}
      onChange={(chosen) => draft.edit(cell, formatShortDate(chosen))}
      testId="date_de_la_fiche"
    />
  );
}
