import type { Day } from '../../core/clock';
import { daysBetween, formatDateWithTime, frenchDayInYear } from '../../core/days';

const kilobyte = 1024;
const megabyte = kilobyte * kilobyte;

/** `240 Ko`, `1.5 Mo`. */
export const sizeText = (bytes: number): string =>
  bytes < megabyte ? `${Math.ceil(bytes / kilobyte)} Ko` : `${(bytes / megabyte).toFixed(1)} Mo`;

/** `Créé le 05/10/26 à 8 h 00`, in local time. */
export const createdText = (moment: string): string => `Créé le ${formatDateWithTime(new Date(moment))}`;

/** In its last week a document says when it goes. */
export const leavingText = (end: Day, today: Day): string | undefined =>
  daysBetween(today, end) <= 7 ? `Sera supprimé le ${frenchDayInYear(end)} : ouvrez-le ou partagez-le.` : undefined;
