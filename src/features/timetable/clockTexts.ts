import { twoDigits } from '../../core/days';

/** A whole text that is a time, `8h30` or `08:30`, in minutes; without a limit, as older timetables may hold. */
export function parseClockMinutes(text: string): number | undefined {
  const [, hours, minutes] = /^\s*(\d{1,2})\s*[hH:]\s*(\d{2})\s*$/.exec(text) ?? [];
  return hours === undefined ? undefined : Number(hours) * 60 + Number(minutes);
}
export const timeText = (minutes: number, separator: string) =>
  `${twoDigits(Math.floor(minutes / 60))}${separator}${twoDigits(minutes % 60)}`;

/** `8h5O` stays as it is, `8h50` becomes `08:50`. */
export function normaliseClockText(text: string): string {
  const minutes = parseClockMinutes(text);
  return minutes === undefined ? text : timeText(minutes, ':');
}
