/*
 * Draws one day of the entry list: its date button, its number of diners, its delete button and,
 * once dated, the computed dish and contribution. The row keeps no copy of the day; each edit goes
 * to onChange with the day object it was given, and the new values come back as props. Memoisation
 * works only while onChange and unchanged day objects stay the same references between draws.
 */
import { Trash2 } from 'lucide';
import { memo, useRef } from 'react';
import { useApp } from '../../../app';
import {
  addDays,
  addMonths,
  monthOfDay,
  shortDayMonth,
  weekday,
  weekdayNames,
  type YearMonth,
} from '../../../core/days';
import { safeParse } from '../../../core/safeParse';
import { pickDate } from '../../../ui/dates/pickers';
import { IconButton } from '../../../ui/IconButton';
import { FittedText } from '../../../ui/texts/FittedText';
import { useTap } from '../../../ui/useTap';
import type { CanteenDayResult } from '../report/canteenMonth';
import type { CanteenDay } from '../report/canteenReport';
import { formatCanteenNumber } from '../report/figures';
import { dishNames } from '../report/reportExport';
import css from './CanteenDayRow.module.css';
import { NumberField } from '../../../ui/fields/NumberField';

interface CanteenDayRowProps extends CanteenDayResult {
  /**
   * Handed back as the same object, because the entry tab finds the day in its list by identity; a
   * copy would not be found.
   */
  day: CanteenDay;
  month: YearMonth;
  /** Without changes the row goes. */
  onChange: (day: CanteenDay, changes: Partial<CanteenDay> | undefined) => void;
}

/** One day of canteen. A keystroke draws its own row again, and those whose dish it changes. */
export const CanteenDayRow = memo(function CanteenDayRow({ day, month, onChange, ...result }: CanteenDayRowProps) {
  const { navigator, platform } = useApp();
  const row = useRef<HTMLDivElement>(null);
  const label = day.date ? dateLabel(day.date) : 'sans date';
  const pickCanteenDayDate = async () => {
    // The last day is the eve of the next month's first: for 2026-11, 2026-12-01 less one day
    // gives 2026-11-30.
    const limits = { first: `${month}-01`, last: addDays(`${addMonths(month, 1)}-01`, -1) };
    // A missing, unreadable or other month's date would fall outside the limits, so the picker
    // then starts on the first.
    const initial = monthOfDay(day.date) === month && safeParse(day.date) ? day.date : limits.first;
    const date = await pickDate(navigator, { initial, ...limits, today: platform.clock.today() });
    if (!date || date === day.date) return;
    // Looked up before the change, while only another row can carry the chosen date. The change is
    // still passed on; the focus and message then lead the user to the day already listed.
    const listed = row.current?.parentElement?.querySelector<HTMLElement>(`[data-day="${date}"] input`);
    onChange(day, { date });
    if (!listed) return;
    listed.focus();
    navigator.showTimedMessage(`Le ${shortDayMonth(date)} est déjà dans la liste.`);
  };
  // data-day is what the duplicate search above looks for among the sibling rows.
  return (
    <div className={css.row} ref={row} data-day={day.date}>
      <button
        type="button"
        className={css.date}
        data-testid={`cantine_date_${day.date}`}
        onClick={useTap(pickCanteenDayDate)}
      >
        <FittedText align="center">{dateLabel(day.date)}</FittedText>
      </button>
      <div className={css.count}>
        <NumberField
          whole
          maxLength={10}
          hint="Rationnaires"
          name={`Rationnaires, ${label}`}
          value={day.t}
          empty={null}
          least={1}
          onChange={(t) => onChange(day, { t })}
          testId={`cantine_t_${day.date}`}
        />
      </div>
      <IconButton
        icon={Trash2}
        size={20}
        label={`Supprimer la ligne, ${label}`}
        onTap={() => onChange(day, undefined)}
      />
      {day.date !== '' && <p className={css.served}>{result.open ? <Served {...result} /> : 'Cantine fermée · x'}</p>}
    </div>
  );
});

/**
 * Shown only for an open day; the note in brackets tells that fishReplaced changed the dish.
 */
const Served = ({ dish, fishReplaced, contribution }: CanteenDayResult) => (
  <>
    <strong data-dish={dish}>{dishNames[dish]}</strong>
    {fishReplaced && <em> (poisson épuisé)</em>}
    {` · CFC ${formatCanteenNumber(contribution)} F`}
  </>
);

/** `mar. 03/11` */
function dateLabel(date: string): string {
  // An empty or partial date shows the prompt instead. A full-length text that is not a real date
  // is shown as it stands, so the user can see what to correct.
  if (date.length < 10) return 'Choisir la date';
  return safeParse(date)
    ? `${weekdayNames[weekday(date) - 1]!.slice(0, 3).toLowerCase()}. ${shortDayMonth(date)}`
    : date;
}
