/*
 * Asks for a first and a last day in one calendar and answers both as a `DayRange`. The calendar
 * works with `Date` objects in the `range` state, while questions and answers use `Day` strings;
 * `dateOf` and `dayOf` convert at that border.
 */
import { useState } from 'react';
import { DayPicker, type DateRange } from 'react-day-picker';
import { formatShortDate } from '../../core/days';
import { AnswerButton } from '../AnswerButton';
import { Dialog } from '../Dialog';
import type { Navigator } from '../navigator';
import { TextButton } from '../TextButton';
import { calendar, dateOf, dayOf, nearest } from './calendar';
import type { DateRangeQuestion, DayRange } from './pickers';

export const showDateRangeDialog = (navigator: Navigator, question: DateRangeQuestion): Promise<DayRange | undefined> =>
  navigator.show<DayRange>(<DateRangeDialog {...question} />);

function DateRangeDialog(question: DateRangeQuestion) {
  // `given` keeps the limits and `today`, which `calendar` needs; the texts are taken out of it
  // here.
  const { initial, help = 'Sélectionner des dates', cancel = 'Annuler', confirm = 'OK', ...given } = question;
  const { first, last, today } = given;
  // Each end is brought within the limits by itself: with a first limit of 2025-09-01, a range
  // from 2025-08-25 to 2025-09-05 opens as 2025-09-01 to 2025-09-05.
  const [range, setRange] = useState<DateRange | undefined>(
    initial && { from: dateOf(nearest(initial.first, first, last)), to: dateOf(nearest(initial.last, first, last)) },
  );
  const { from, to } = range ?? {};
  // Stays undefined while an end is missing, and then the confirm button carries no answer.
  const chosen = from && to && { first: dayOf(from), last: dayOf(to) };
  return (
    <Dialog
      title={help}
      text={
        chosen
          ? `Du ${formatShortDate(chosen.first)} au ${formatShortDate(chosen.last)}`
          : 'Touchez le premier jour, puis le dernier.'
      }
      actions={
        <>
          <AnswerButton label={cancel} />
          {chosen ? (
            <AnswerButton label={confirm} answer={chosen} look="filled" />
          ) : (
            <TextButton label={confirm} look="filled" />
          )}
        </>
      }
    >
      <DayPicker
        {...calendar(given)}
        mode="range"
        resetOnSelect
        defaultMonth={from ?? dateOf(nearest(today ?? first, first, last))}
        selected={range}
        onSelect={setRange}
      />
    </Dialog>
  );
}
