import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { yearToPrepare } from '../../core/schoolYears';
import { BegunWork } from '../../data/begunWork';
import { readJsonMap } from '../../data/json';

type ClassOfYear = Pick<ActiveClass, 'classId' | 'schoolYear'>;

/** In the summer the weeks of a class are those of the year to come. */
const weeksOf = ({ platform }: App, { classId, schoolYear }: ClassOfYear): string =>
  `${classId}::${yearToPrepare(schoolYear, platform.clock.today())}`;

/** Under which the texts of all weeks of a class begin. */
export const keyOfWeeks = (classId: string): string => `journal_textes_v1::${classId}::`;

/** What the teacher typed in a week of a class's journal. It stays with that week, also once it is printed or sent. */
export async function weekTexts(app: App, schoolClass: ClassOfYear, week: number): Promise<BegunWork> {
  const { clock, lifecycle, texts } = app.platform;
  const key = `journal_textes_v1::${weeksOf(app, schoolClass)}::${week}`;
  let text = await texts.read(key);
  const preferences = {
    getText: () => text,
    setText(_: string, now: string) {
      text = now;
      return texts.write(key, now);
    },
    remove() {
      text = undefined;
      return texts.remove(key);
    },
  };
  return new BegunWork({ clock, lifecycle, preferences }, key);
}

const begunWeekKey = (app: App, schoolClass: ClassOfYear) => `journal_semaine_${weeksOf(app, schoolClass)}`;

/** The week in which the teacher typed last, as long as no document has it. */
export async function begunWeek(app: App, schoolClass: ClassOfYear): Promise<number | undefined> {
  await moveFormerTexts(app, schoolClass);
  return app.platform.preferences.getNumber(begunWeekKey(app, schoolClass));
}

export function keepBegunWeek(app: App, schoolClass: ClassOfYear, week: number | undefined): void {
  const { preferences } = app.platform;
  const key = begunWeekKey(app, schoolClass);
  if (preferences.getNumber(key) === week) return;
  void (week === undefined ? preferences.remove(key) : preferences.setNumber(key, week));
}

/** A class had the texts of one week only, until they were in a document. */
async function moveFormerTexts(app: App, schoolClass: ClassOfYear): Promise<void> {
  const { preferences } = app.platform;
  const key = `journal_commence_${schoolClass.classId}`;
  const former = preferences.getText(key);
  const week = readJsonMap(former)?.['semaine'];
  if (former === undefined || typeof week !== 'number') return;
  const texts = await weekTexts(app, schoolClass, week);
  if (texts.read() === undefined && !(await texts.keep(former))) return; // the phone is full: they stay where they are
  await preferences.setNumber(begunWeekKey(app, schoolClass), week);
  await preferences.remove(key);
}
