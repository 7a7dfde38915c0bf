import { dayOf, type Day } from './clock';
import { safeParse } from './safeParse';

/** `5` gives `05`. */
export const twoDigits = (value: number): string => String(value).padStart(2, '0');

/** `05/03/26`; also from a longer ISO text of local time. */
export const formatShortDate = (day: Day): string => `${day.slice(8, 10)}/${day.slice(5, 7)}/${day.slice(2, 4)}`;

/** The day that `05/03/26` or `05/03/2026` writes; nothing where it is none. */
export function writtenDay(text: string): Day | undefined {
  const [, day, month, year = ''] = /^\s*(\d\d)\/(\d\d)\/(\d\d|20\d\d)\s*$/.exec(text) ?? [];
  const moment = day && safeParse(`20${year.slice(-2)}-${month}-${day}`);
  return moment ? dayOf(moment) : undefined;
}

/** `05/03/2026`; nothing for a text that is no day. */
export const formatFullDate = (day: Day): string =>
  day.length < 10 ? '' : `${day.slice(8, 10)}/${day.slice(5, 7)}/${day.slice(0, 4)}`;

/** `05/03`; nothing for a text that is no day. */
export const shortDayMonth = (day: Day): string => (day.length < 10 ? '' : formatShortDate(day).slice(0, 5));

/** `05/03/26 à 9 h 07`, in local time: as a sentence has it. Tables write `09:07`. */
export const formatDateWithTime = (moment: Date): string =>
  `${formatShortDate(dayOf(moment))} à ${moment.getHours()}\u00a0h\u00a0${twoDigits(moment.getMinutes())}`;

/** `2026-03-05T09:07:30.250`: local time, as it is kept and exported. `safeParse` reads it back. */
export const localMomentText = (moment: Date): string => {
  const time = [moment.getHours(), moment.getMinutes(), moment.getSeconds()].map(twoDigits).join(':');
  return `${dayOf(moment)}T${time}.${String(moment.getMilliseconds()).padStart(3, '0')}`;
};

/** The number of days since 1 January 1970: days are counted in it, because some of them have 23 or 25 hours. */
const numberOf = (day: Day): number => Date.parse(`${day.slice(0, 10)}T00:00:00Z`) / 86_400_000;

export const addDays = (day: Day, days: number): Day =>
  new Date((numberOf(day) + days) * 86_400_000).toISOString().slice(0, 10);

/** How many days `to` lies after `from`. */
export const daysBetween = (from: Day, to: Day): number => numberOf(to) - numberOf(from);

/** 1 is Monday, 7 is Sunday. */
export const weekday = (day: Day): number => ((((numberOf(day) + 3) % 7) + 7) % 7) + 1;

export const mondayOf = (day: Day): Day => addDays(day, 1 - weekday(day));
/** Monday, Tuesday, Thursday and Friday: primary schools have no class on the other days. */
export const isClassDay = (day: Day): boolean => [1, 2, 4, 5].includes(weekday(day));
/** Those of the week that begins on this Monday. */
export const classDaysOf = (monday: Day): Day[] => [0, 1, 3, 4].map((days) => addDays(monday, days));

/** `2026-10`: sorts as it counts. */
export type YearMonth = string;
export const monthOfDay = (day: Day): YearMonth => day.slice(0, 7);
export const addMonths = (month: YearMonth, months: number): YearMonth => {
  const count = Number(month.slice(0, 4)) * 12 + Number(month.slice(5)) - 1 + months;
  return `${Math.floor(count / 12)}-${twoDigits((count % 12) + 1)}`;
};

export const lastDayOf = (month: YearMonth): Day => addDays(`${addMonths(month, 1)}-01`, -1);

export const weekdayNames = ['Lundi', 'Mardi', 'Mercredi', 'Jeudi', 'Vendredi', 'Samedi', 'Dimanche'] as const;
export const monthNames = [
  'janvier',
  'février',
  'mars',
  'avril',
  'mai',
  'juin',
  'juillet',
  'août',
  'septembre',
  'octobre',
  'novembre',
  'décembre',
] as const;

/** `octobre`, of a month or a day. */
export const frenchMonthName = (month: YearMonth): string => monthNames[Number(month.slice(5, 7)) - 1] ?? '';
/** `octobre 2026` */
export const monthAndYear = (month: YearMonth): string => `${frenchMonthName(month)} ${month.slice(0, 4)}`;

const weekdayName = (day: Day): string => weekdayNames[weekday(day) - 1]!;

/** `Jeudi 5 novembre`, `Lundi 1er mars` */
export const frenchWeekdayDate = (day: Day): string => {
  const date = Number(day.slice(8, 10));
  return `${weekdayName(day)} ${date === 1 ? '1er' : date} ${frenchMonthName(day)}`;
};

/** `Jeudi 05/11/26` */
export const weekdayShortDate = (day: Day): string => `${weekdayName(day)} ${formatShortDate(day)}`;

/** `jeudi 10 décembre`, `lundi 1er mars` */
export const frenchDayInYear = (day: Day): string => frenchWeekdayDate(day).toLowerCase();

/** `jeudi 10 décembre 2026`, `lundi 1er mars 2027` */
export const formatLongFrenchDate = (day: Day): string => `${frenchDayInYear(day)} ${day.slice(0, 4)}`;
