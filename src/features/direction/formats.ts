import { formatDateWithTime } from '../../core/days';
import { safeParse } from '../../core/safeParse';
import { formatRate } from '../../core/numbers';

/** `05/03/26 à 9 h 07`, in local time; `jamais` where there is no moment. */
export function dateTimeLabel(value: unknown): string {
  const moment = value instanceof Date ? value : safeParse(typeof value === 'string' ? value : '');
  return moment ? formatDateWithTime(moment) : 'jamais';
}

/** A percentage of the register, from 0 to 100, as `93,5 %`. */
export const formatRegisterPercent = (value: unknown): string =>
  formatRate(typeof value === 'number' ? value : undefined);
