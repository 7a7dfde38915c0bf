import { useState } from 'react';
import { DayPicker } from 'react-day-picker';
import type { Day } from '../../core/clock';
import { frenchWeekdayDate, lastDayOf, monthOfDay, type YearMonth } from '../../core/days';
import { AnswerButton } from '../AnswerButton';
import { Dialog } from '../Dialog';
import type { Navigator } from '../navigator';
import { calendar, dateOf, dayOf, leaveDay, nearest } from './calendar';
import type { DateQuestion } from './pickers';

export const showDateDialog = (navigator: Navigator, question: DateQuestion): Promise<Day | undefined> =>
  navigator.show<Day>(<DateDialog {...question} />);

function DateDialog({
  initial,
  help = 'Sélectionner une date',
  cancel = 'Annuler',
  confirm = 'OK',
  ...given
}: DateQuestion) {
  const [day, setDay] = useState(nearest(initial, given.first, given.last));
  /** The day of the month that was chosen last: a shorter month between two others does not change it. */
  const [wished, setWished] = useState(day);
  const choose = (date: Date) => {
    setDay(dayOf(date));
    setWished(dayOf(date));
  };
  return (
    <Dialog
      title={help}
      text={`${frenchWeekdayDate(day)} ${day.slice(0, 4)}`}
      actions={
        <>
          <AnswerButton label={cancel} />
          <AnswerButton label={confirm} answer={day} look="filled" />
        </>
      }
    >
      <DayPicker
        {...calendar(given)}
        mode="single"
        required
        month={dateOf(day)}
        onMonthChange={(month) => {
          leaveDay();
          setDay(nearest(sameDayIn(monthOfDay(dayOf(month)), wished), given.first, given.last));
        }}
        selected={dateOf(day)}
        onSelect={choose}
      />
    </Dialog>
  );
}

/** Whoever chooses another month or year above the calendar means the same day there, or the last one. */
function sameDayIn(month: YearMonth, wished: Day): Day {
  const day = `${month}${wished.slice(7)}`;
  return day < lastDayOf(month) ? day : lastDayOf(month);
}
