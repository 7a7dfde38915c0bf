import { dayOf } from '../../core/clock';
import { formatShortDate, twoDigits } from '../../core/days';

const kilobyte = 1024;
const megabyte = kilobyte * kilobyte;

/** `240 Ko`, `1.5 Mo`. */
export const sizeText = (bytes: number): string =>
  bytes < megabyte ? `${Math.ceil(bytes / kilobyte)} Ko` : `${(bytes / megabyte).toFixed(1)} Mo`;

/** `Créé le 05/10/26 à 08:00`, in local time. */
export function createdText(moment: string): string {
  const created = new Date(moment);
  const time = `${twoDigits(created.getHours())}:${twoDigits(created.getMinutes())}`;
  return `Créé le ${formatShortDate(dayOf(created))} à ${time}`;
}
