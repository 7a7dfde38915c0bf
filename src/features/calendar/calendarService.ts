import type { App } from '../../app';
import { Notifier } from '../../core/notifier';
import { schoolYearOf } from '../../core/schoolYears';
import { readJsonMap } from '../../data/json';
import { defaultCalendar } from './defaultCalendar';
import { parseSchoolCalendar, type SchoolCalendar, type SchoolYearCalendar } from './schoolCalendar';

const storedKey = 'calendrier_scolaire_v1';
const hasYears = (calendar: SchoolCalendar) => Object.keys(calendar).length > 0;

/**
 * The school calendar in use: `app.service(schoolCalendar).current()`. The last one received, or the built-in one; asked
 * for again from the backend once in each run, and never in the way of a screen: a failure leaves everything as it was.
 */
export function schoolCalendar({ platform: { preferences }, requests }: App) {
  let calendar: SchoolCalendar | undefined;
  const calendarChanges = new Notifier(0);

  const stored = (): SchoolCalendar => parseSchoolCalendar(readJsonMap(preferences.getText(storedKey)));
  const refreshSchoolCalendar = async () => {
    const data = await requests.ask('GET', '/calendrier-scolaire');
    const received = parseSchoolCalendar(data);
    // Kept first: a phone that cannot keep it goes on with the one it knows.
    if (!hasYears(received) || !(await preferences.setText(storedKey, JSON.stringify(data)))) return;
    calendar = received;
    calendarChanges.value++;
  };
  const current = (): SchoolCalendar => {
    if (calendar) return calendar;
    const kept = stored();
    calendar = hasYears(kept) ? kept : defaultCalendar;
    refreshSchoolCalendar().catch(() => {});
    return calendar;
  };
  return {
    /** Counts the calendars received in this run: screens that show one read it again when it changes. */
    calendarChanges,
    current,
    /** That of a class; nothing while it is not published: the dates of another year would be wrong. */
    ofYear: (year: string): SchoolYearCalendar | undefined => current()[schoolYearOf(year)],
  };
}
