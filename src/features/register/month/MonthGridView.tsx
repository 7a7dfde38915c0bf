/*
 * Draws the month as a table that scrolls both ways: a head of class days, a row for each pupil,
 * and marks on today's column and on those of past days without a call. `monthGridWeeks` gives the
 * columns and `buildRegisterMonthGrid` the rows, and both put the days in the same order.
 * `columnFrom` turns a day into a pixel offset, which places the marks and centres the scroller.
 * Taps leave through `actions`; the register is only read here.
 */
import { useLayoutEffect, useMemo, useRef, type UIEvent } from 'react';
import type { Day } from '../../../core/clock';
import { weekday, weekdayNames, weekdayShortDate, type YearMonth } from '../../../core/days';
import { useRows } from '../../../ui/lists/useRows';
import { buildRegisterMonthGrid, monthGridWeeks, type MonthGridDay, type MonthGridRow } from '../monthGrid';
import type { RegisterGiven } from '../RegisterTopBar';
import { monthClassDays } from '../registerModel';
import { classDaysOfWeek, monthMondays } from '../registerYear';
import { daysWithoutCall } from '../statistics';
import { useLongPress } from '../useLongPress';
import { dayTypeHint } from '../wording';
import css from './MonthGridView.module.css';
import { MonthRow } from './MonthRow';

const dayWidth = 44;
/**
 * Four day columns and 8 pixels more: 4 * 44 + 8 = 184. `columnFrom` and the `--days` width both
 * count with it, so the drawn columns must keep to the same measures.
 */
const weekWidth = 4 * dayWidth + 8;

/** A register month at a glance: a row for each pupil, a column for each class day. */
export function MonthGridView({ view, shown, actions }: RegisterGiven) {
  const { register } = view;
  const { month, today, centred } = shown;
  const scroller = useRef<HTMLDivElement>(null);
  const corner = useRef<HTMLDivElement>(null);
  const isUp = useRef(false);
  const longPress = useLongPress();
  // Memoised for its identity as well as its cost: `MonthRow` compares `weeks` with `===`, and a
  // new array at each render would redraw each row.
  const weeks = useMemo(() => monthGridWeeks(month, register.closedDays), [month, register.closedDays]);
  const rows = useMemo(() => buildRegisterMonthGrid(register, month).lignes, [register, month]);
  const drawn = useRows(rows, 10);
  // a text: rows are drawn again only when it changes
  const missing = daysWithoutCall(register, monthClassDays(register, month), today).join(' ');
  const beginnings = useMemo(() => namesByBeginning(rows), [rows]);

  // Runs before the browser paints, so the month is not seen jumping. `centred` is not read
  // inside: a new value of it simply centres the grid again. Without rows there is no scroller,
  // and nothing happens.
  useLayoutEffect(() => {
    if (!scroller.current || !corner.current) return;
    const seen = scroller.current.clientWidth - corner.current.offsetWidth;
    const column = columnFrom(month, today);
    // Puts the column in the middle of what the names leave free. With 240 pixels free and a
    // column at 184, it scrolls to 184 - (240 - 44) / 2 = 86. Where the month lies wholly in the
    // past there is no column, and the browser limits the full width to the farthest scroll
    // position, which shows the month's end.
    scroller.current.scrollLeft = column === undefined ? scroller.current.scrollWidth : column - (seen - dayWidth) / 2;
  }, [month, today, centred]);

  /** Where the head leaves little room, a finger on the pupils brings the month up as it begins to scroll. */
  const bringUp = ({ currentTarget: grid }: UIEvent<HTMLElement>) => {
    // Sideways scrolling also fires this event, but leaves `scrollTop` at 0 while the grid is at
    // its top. `isUp` lets the page move once for each touch; the next `onTouchStart` resets it.
    if (isUp.current || grid.scrollTop === 0) return;
    isUp.current = true;
    grid.parentElement!.scrollIntoView({ behavior: 'smooth' });
  };

  if (rows.length === 0) return <p className={css.none}>Aucun élève comptabilisé ce mois-ci.</p>;
  const days = weeks.flatMap(({ jours }) => jours);
  // False also within the current month when today is not a class day, as at a weekend:
  // `columnFrom` would then give the next class day, and the mark would stand on the wrong column.
  const isThisMonth = days.some(({ date }) => date === today);
  return (
    <section className={css.card}>
      <div
        className={css.scroller}
        ref={scroller}
        data-testid="registre_mois"
        onTouchStart={() => (isUp.current = false)}
        onScroll={bringUp}
        {...longPress}
      >
        <div className={css.grid} style={{ '--days': `${weeks.length * weekWidth}px` }}>
          {missing
            .split(' ')
            .map(
              (day) =>
                day &&
                day !== today && (
                  <span key={day} className={css.uncalled} style={{ '--column': `${columnFrom(month, day)}px` }} />
                ),
            )}
          {isThisMonth && <span className={css.today} style={{ '--column': `${columnFrom(month, today)}px` }} />}
          <div className={css.head}>
            <div className={css.corner} ref={corner}>
              Élèves
            </div>
            {days.map((day) => (
              <DayHead
                key={day.date}
                day={day}
                isToday={day.date === today}
                isMissing={missing.includes(day.date)}
                onTap={actions.openDayTypeSheet}
              />
            ))}
          </div>
          {drawn.map((row) => (
            <MonthRow
              key={row.id}
              row={row}
              weeks={weeks}
              missing={missing}
              isLow={row.assiduite !== null && row.assiduite < register.threshold}
              isAlike={beginnings.get(beginningOf(row))! > 1}
              edit={actions.editPupilDay}
              justify={actions.toggleCellJustification}
            />
          ))}
        </div>
      </div>
    </section>
  );
}

/** A surname and the first of the first names: about what two lines hold. */
const beginningOf = ({ nom_prenoms }: MonthGridRow) => nom_prenoms.trim().split(/\s+/, 2).join(' ').toLowerCase();
/**
 * Counts the rows for each beginning. "DIALLO Awa Marie" and "Diallo Awa Fatou" both give "diallo
 * awa", so its count is 2 and both rows get `isAlike`.
 */
function namesByBeginning(rows: readonly MonthGridRow[]): ReadonlyMap<string, number> {
  const names = new Map<string, number>();
  for (const beginning of rows.map(beginningOf)) names.set(beginning, (names.get(beginning) ?? 0) + 1);
  return names;
}

/** Where the first class day from this one on stands; nothing where the month lies before it. */
function columnFrom(month: YearMonth, from: Day): number | undefined {
  // Days are year-first texts of fixed length, so `>=` compares them in time order. A day before
  // the month gives index 0, hence offset 0. Index 6 is the third day of the second week: 1 * 184
  // + 2 * 44 = 272. The division relies on four class days in each week.
  const index = monthMondays(month)
    .flatMap(classDaysOfWeek)
    .findIndex((day) => day >= from);
  return index < 0 ? undefined : Math.floor(index / 4) * weekWidth + (index % 4) * dayWidth;
}

interface DayHeadProps {
  day: MonthGridDay;
  isToday: boolean;
  isMissing: boolean;
  onTap: (day: Day) => unknown;
}
function DayHead({ day, isToday, isMissing, onTap }: DayHeadProps) {
  const { date, ferme } = day;
  // A closed day is announced as closed even if it is also missing a call.
  const state = ferme ? (ferme === 'ferie' ? ', férié' : ', vacances') : isMissing ? ', sans appel' : '';
  return (
    <button
      type="button"
      className={css.day}
      data-today={isToday || undefined}
      data-closed={ferme ? true : undefined}
      aria-label={`${weekdayShortDate(date)}${isToday ? ", aujourd'hui" : ''}${state}. ${dayTypeHint}`}
      onClick={() => void onTap(date)}
    >
      <span className={css.initial}>{weekdayNames[weekday(date) - 1]![0]}</span>
      <span className={css.number}>{date.slice(8)}</span>
    </button>
  );
}
