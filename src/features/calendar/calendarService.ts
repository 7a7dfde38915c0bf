import type { App } from '../../app';
import { Notifier } from '../../core/notifier';
import { schoolYearOf } from '../../core/schoolYears';
import { mapIn, readJsonMap } from '../../data/json';
import { defaultCalendar } from './defaultCalendar';
import { parseSchoolCalendar, type SchoolCalendar, type SchoolYearCalendar } from './schoolCalendar';

const storedKey = 'calendrier_scolaire_v1';

/**
 * The school calendar in use: `app.service(schoolCalendar).current()`. Each year as it was last received, else as it is
 * built in; asked for again from the backend once in each run, as soon as there is a network, and never in the way of a
 * screen: a failure leaves everything as it was.
 */
export function schoolCalendar({ platform: { preferences, network }, requests }: App) {
  let calendar: SchoolCalendar | undefined;
  const calendarChanges = new Notifier(0);

  const stored = () => readJsonMap(preferences.getText(storedKey));
  const withBuiltIn = (json: unknown): SchoolCalendar => ({ ...defaultCalendar, ...parseSchoolCalendar(json) });
  const refreshSchoolCalendar = async () => {
    const received = mapIn(await requests.ask('GET', '/calendrier-scolaire'));
    const readable = Object.keys(parseSchoolCalendar(received));
    if (readable.length === 0) return;
    const years = mapIn(received['annees']);
    const news = Object.fromEntries(readable.map((year) => [year, years[year]]));
    const joined = { ...received, annees: { ...mapIn(stored()?.['annees']), ...news } };
    // Kept first: a phone that cannot keep it goes on with the one it knows.
    if (!(await preferences.setText(storedKey, JSON.stringify(joined)))) return;
    calendar = withBuiltIn(joined);
    calendarChanges.value++;
  };
  let refreshing: Promise<void> | undefined;
  const refresh = () => void (refreshing ??= refreshSchoolCalendar().catch(() => void (refreshing = undefined)));
  const current = (): SchoolCalendar => {
    if (calendar) return calendar;
    calendar = withBuiltIn(stored());
    refresh();
    network.onChange((connected) => connected && refresh());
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
