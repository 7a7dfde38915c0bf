import { createElement, type ComponentProps } from 'react';
import { useDayPicker, type DayPickerProps, type DropdownProps } from 'react-day-picker';
import { fr } from 'react-day-picker/locale/fr';
import { dayOf, type Day } from '../../core/clock';
import { addMonths, monthAndYear, monthOfDay, type YearMonth } from '../../core/days';
import css from './calendar.module.css';

/** Local noon: no change of the clock moves it to another day. */
export const dateOf = (day: Day): Date =>
  new Date(Number(day.slice(0, 4)), Number(day.slice(5, 7)) - 1, Number(day.slice(8, 10)), 12);
export { dayOf };

export const nearest = (day: Day, first: Day, last: Day): Day => (day < first ? first : day > last ? last : day);

/** Of a longer time the year is chosen apart. */
const longestList = 36;
function monthsBetween(first: Day, last: Day): readonly YearMonth[] {
  const months: YearMonth[] = [];
  for (let month = monthOfDay(first); month <= last && months.length <= longestList; month = addMonths(month, 1))
    months.push(month);
  return months;
}

/** Each month with its year: whoever chooses « décembre » in January means the one that is over. */
function MonthList(props: DropdownProps) {
  const { components, goToMonth, months: shown, dayPickerProps } = useDayPicker();
  const months = monthsBetween(dayOf(dayPickerProps.startMonth!), dayOf(dayPickerProps.endMonth!));
  return createElement(components.Dropdown, {
    ...props,
    options: months.map((month, value) => ({ value, label: monthAndYear(month), disabled: false })),
    value: months.indexOf(monthOfDay(dayOf(shown[0]!.date))),
    onChange: ({ target }) => goToMonth(dateOf(`${months[Number(target.value)]}-01`)),
  });
}
const NoYears = () => createElement('span', { hidden: true });

const MonthStep = (props: ComponentProps<'button'>) => createElement('button', { ...props, 'data-quick': true });

/** The same calendar for one day and for several. */
export const calendar = ({ first, last, today }: { first: Day; last: Day; today?: Day }) =>
  ({
    locale: fr,
    // Without it the package would ask the system.
    today: today ? dateOf(today) : new Date(0),
    startMonth: dateOf(first),
    endMonth: dateOf(last),
    disabled: [{ before: dateOf(first) }, { after: dateOf(last) }],
    captionLayout: first.slice(0, 4) === last.slice(0, 4) ? 'label' : 'dropdown',
    fixedWeeks: true,
    autoFocus: true,
    onMonthChange: leaveDay,
    components: {
      ...{ PreviousMonthButton: MonthStep, NextMonthButton: MonthStep },
      ...(monthsBetween(first, last).length <= longestList && { MonthsDropdown: MonthList, YearsDropdown: NoYears }),
    },
    classNames: {
      root: css.root!,
      months: css.months!,
      nav: css.nav!,
      button_previous: css.step!,
      button_next: css.step!,
      chevron: css.chevron!,
      month_caption: css.caption!,
      caption_label: css.captionLabel!,
      dropdowns: css.dropdowns!,
      dropdown_root: css.dropdownRoot!,
      dropdown: css.dropdown!,
      month_grid: css.grid!,
      weekday: css.weekday!,
      day: css.day!,
      day_button: css.button!,
      today: css.today!,
      selected: css.selected!,
      disabled: css.disabled!,
      outside: css.outside!,
      range_start: css.rangeStart!,
      range_middle: css.rangeMiddle!,
      range_end: css.rangeEnd!,
    },
  }) satisfies Omit<DayPickerProps, 'mode'>;

/**
 * Before the month changes: a day that goes with the focus on it would be drawn again and again. Not every browser gives the
 * focus to a list that is touched.
 */
export function leaveDay(): void {
  const focused = document.activeElement;
  if (focused instanceof HTMLElement && focused.classList.contains(css.button!)) focused.blur();
}
