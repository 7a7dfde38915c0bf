import type { Day } from '../../core/clock';
import { addDays, shortDayMonth, twoDigits, type YearMonth } from '../../core/days';
import { capitaliseAllCapsName } from '../../core/names';
import { counted, frenchNumber, formatRate } from '../../core/numbers';
import { countsBySex } from '../../core/sexes';
import type { RegisterPupil } from '../../data/attendanceRegister';
import type { AbsenceKind } from './registerModel';
import { monthMondays } from './registerYear';
import type { CountsBySex } from './statistics';

const shortMonths = 'JANV.,FÉVR.,MARS,AVR.,MAI,JUIN,JUIL.,AOÛT,SEPT.,OCT.,NOV.,DÉC.'.split(',');
export const shortMonthName = (month: YearMonth): string => shortMonths[Number(month.slice(5)) - 1]!;
export const shortYear = (month: YearMonth): string => twoDigits(Number(month.slice(0, 4)) % 100);

/** `Masculin : 5 · Féminin : 6` */
export const bySexText = ({ garcons, filles, non_precises }: CountsBySex): string =>
  countsBySex(garcons, filles, non_precises).join(' · ');

/** `KOFFI Awa, YAO Ali, ZADI Marie et 37 autres` */
export function namesText(pupils: readonly RegisterPupil[]): string {
  const names = pupils.slice(0, 3).map(({ name }) => capitaliseAllCapsName(name));
  return names.join(', ') + (pupils.length > 3 ? ` et ${counted(pupils.length - 3, 'autre')}` : '');
}

/** Read aloud with a date that can be touched. */
export const dayTypeHint = 'Touchez pour férié ou vacances.';

/** `du 02/11 au 04/12`: the weeks of a month are whole, it neither begins nor ends with that of the calendar. */
export const weeksText = (month: YearMonth, since = month): string =>
  `du ${shortDayMonth(monthMondays(since)[0]!)} au ${shortDayMonth(addDays(monthMondays(month).at(-1)!, 4))}`;

/** Said on days without call, while the account has another phone. */
export const callsStayText = 'Chaque appel reste sur le téléphone où il est fait.';

export const dayNumber = (day: Day): string => String(Number(day.slice(8)));

export const kindLabels: Readonly<Record<AbsenceKind, string>> = {
  aucune: 'Aucune absence',
  matin: 'Absent le matin',
  apresMidi: "Absent l'après-midi",
  journee: 'Absent toute la journée',
};

/** `80`, `72,5` */
export const formatThreshold = (threshold: number): string =>
  Number.isInteger(threshold) ? String(threshold) : frenchNumber(Number(threshold.toFixed(1)));

/** `87,5 %`, on one line. */
export const rateText = (rate: number | null): string => formatRate(rate ?? undefined).replace(' ', '\u00a0');
