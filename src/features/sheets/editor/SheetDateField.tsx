import { useApp } from '../../../app';
import { formatShortDate, writtenDay } from '../../../core/days';
import { DateField } from '../../../ui/dates/DateField';
import type { CellKey } from '../model/cells';
import type { SheetDraft } from '../model/draft';
import { useCellText } from '../page/pageContext';

/** On which day the lesson is held: the sheet follows it to that day's lessons. */
export function SheetDateField({ draft, cell }: { draft: SheetDraft; cell: CellKey }) {
  const today = useApp().platform.clock.today();
  const year = Number(today.slice(0, 4));
  return (
    <DateField
      label="Date"
      value={writtenDay(useCellText(draft, cell))}
      first={`${year - 1}-01-01`}
      last={`${year + 2}-01-01`}
      initial={today}
      today={today}
      onChange={(day) => draft.edit(cell, formatShortDate(day))}
      testId="date_de_la_fiche"
    />
  );
}
