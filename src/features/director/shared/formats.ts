import { safeParse } from '../../../core/safeParse';
import { dayOf } from '../../../core/clock';
import { formatShortDate, twoDigits } from '../../../core/days';
import { formatRate } from '../../../core/numbers';
import { formatDecimalComma } from '../../reportCards';

/** `05/03/26 à 09 h 07`, in local time; `jamais` where there is no moment. */
export function dateTimeLabel(value: unknown): string {
  const moment = value instanceof Date ? value : safeParse(typeof value === 'string' ? value : '');
  if (!moment) return 'jamais';
  const time = `${twoDigits(moment.getHours())}\u00A0h\u00A0${twoDigits(moment.getMinutes())}`;
  return `${formatShortDate(dayOf(moment))} à ${time}`;
}

/** A percentage of the register, from 0 to 100, as `93,5 %`. */
export const formatRegisterPercent = (value: unknown): string =>
  formatRate(typeof value === 'number' ? value : undefined);

/** An average or a mark as `12,50`. */
export const formatFigure = (value: unknown): string => formatDecimalComma(value, '–');

/** In a file's name, whatever is neither letter nor digit becomes one line. */
export const inFileName = (name: string): string => name.replace(/[^A-Za-z0-9]+/g, '_');
