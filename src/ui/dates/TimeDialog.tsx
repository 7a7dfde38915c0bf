/*
 * Asks for a time of day and answers it as `HH:MM`. Hour and minute are kept as two-digit strings,
 * which the two grids set directly and the minus and plus buttons change together through
 * `stepMinute`. The time is put together anew on each render and checked against the limits before
 * it can be an answer.
 */
import { Minus, Plus } from 'lucide';
import { useState } from 'react';
import { twoDigits } from '../../core/days';
import { AnswerButton } from '../AnswerButton';
import { ChoiceGroup } from '../choices/ChoiceGroup';
import { Dialog } from '../Dialog';
import { IconButton } from '../IconButton';
import type { Navigator } from '../navigator';
import { TextButton } from '../TextButton';
import type { TimeQuestion } from './pickers';
import css from './TimeDialog.module.css';

export const showTimeDialog = (navigator: Navigator, question: TimeQuestion): Promise<string | undefined> =>
  navigator.show<string>(<TimeDialog {...question} />);

/**
 * `end` is left out and should be a multiple of `step`: `upTo(60, 5)` gives twelve options, from
 * `00` to `55`.
 */
const upTo = (end: number, step: number) =>
  Array.from({ length: end / step }, (_, index) => twoDigits(index * step)).map((value) => ({ value, label: value }));
const hours = upTo(24, 1);
/**
 * A minute such as `32` matches none of these; the single steps reach it.
 */
const fives = upTo(60, 5);

function TimeDialog({ initial, first = '00:00', last = '23:59', help = "Sélectionner l'heure" }: TimeQuestion) {
  const [hour, setHour] = useState(initial.slice(0, 2));
  const [minute, setMinute] = useState(initial.slice(3, 5));
  const time = `${hour}:${minute}`;
  // Comparing strings works because both parts have two digits: `09:30` comes before `10:00`. The
  // hour grid is narrowed by hours alone, so with a first time of `08:30` the hour `08` is offered
  // and `08:00` is still refused here.
  const valid = time >= first && time <= last;
  const stepMinute = (step: number) => {
    // Adding a day of 1440 minutes keeps the remainder from going negative: one minute before
    // `00:00` is 1439, which gives `23:59`.
    const minutes = (Number(hour) * 60 + Number(minute) + step + 1440) % 1440;
    setHour(twoDigits(Math.floor(minutes / 60)));
    setMinute(twoDigits(minutes % 60));
  };
  return (
    <Dialog
      title={help}
      text={valid ? undefined : `Entre ${first} et ${last}.`}
      actions={
        <>
          <AnswerButton label="Annuler" />
          {valid ? <AnswerButton label="OK" answer={time} look="filled" /> : <TextButton label="OK" look="filled" />}
        </>
      }
    >
      <div className={css.time} data-quick>
        <IconButton icon={Minus} label="Une minute de moins" onTap={() => stepMinute(-1)} />
        <output aria-live="polite">{time}</output>
        <IconButton icon={Plus} label="Une minute de plus" onTap={() => stepMinute(1)} />
      </div>
      <h3 className={css.caption}>Heure</h3>
      <ChoiceGroup
        label="Heure"
        options={hours.filter(({ value }) => value >= first.slice(0, 2) && value <= last.slice(0, 2))}
        value={hour}
        onChange={setHour}
        className={css.grid}
        optionClassName={css.choice}
      >
        {(option) => option.label}
      </ChoiceGroup>
      <h3 className={css.caption}>Minutes</h3>
      <ChoiceGroup
        label="Minutes"
        options={fives}
        value={minute}
        onChange={setMinute}
        className={css.grid}
        optionClassName={css.choice}
      >
        {(option) => option.label}
      </ChoiceGroup>
    </Dialog>
  );
}
