import { useState } from 'react';
import { DayPicker } from 'react-day-picker';
import type { Day } from '../../core/clock';
import { frenchWeekdayDate } from '../../core/days';
import { AnswerButton } from '../AnswerButton';
import { Dialog } from '../Dialog';
import type { Navigator } from '../navigator';
import { calendar, dateOf, dayOf, nearest } from './calendar';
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
        defaultMonth={dateOf(day)}
        selected={dateOf(day)}
        onSelect={(date) => setDay(dayOf(date))}
      />
    </Dialog>
  );
}
