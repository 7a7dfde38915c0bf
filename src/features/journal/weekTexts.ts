import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { SchoolYear } from '../../core/schoolYears';
import { BegunWork } from '../../data/begunWork';
import { readJsonMap } from '../../data/json';
import { preparedYearOf } from './yearOfWeek';

type ClassOfYear = Pick<ActiveClass, 'classId' | 'schoolYear'>;

/** Under which the texts of all weeks of a class begin. */
export const keyOfWeeks = (classId: string): string => `journal_textes_v1::${classId}::`;

/** What the teacher typed in a week of a class's journal. It stays with that week, also once it is printed or sent. */
export async function weekTexts(app: App, schoolClass: ClassOfYear, week: number): Promise<BegunWork> {
  const { clock, lifecycle, texts } = app.platform;
  const key = `${keyOfWeeks(schoolClass.classId)}${preparedYearOf(app, schoolClass, week)}::${week}`;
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

const begunWeekKey = (classId: string, year: SchoolYear) => `journal_semaine_${classId}::${year}`;

/** The week of a year in which the teacher typed last, as long as no document has it. */
export async function begunWeek(app: App, schoolClass: ClassOfYear, year: SchoolYear): Promise<number | undefined> {
  await moveFormerTexts(app, schoolClass);
  return app.platform.preferences.getNumber(begunWeekKey(schoolClass.classId, year));
}

export function keepBegunWeek(app: App, schoolClass: ClassOfYear, week: number, isBegun: boolean): void {
  const { preferences } = app.platform;
  const key = begunWeekKey(schoolClass.classId, preparedYearOf(app, schoolClass, week));
  if (preferences.getNumber(key) === (isBegun ? week : undefined)) return;
  void (isBegun ? preferences.setNumber(key, week) : preferences.remove(key));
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
  keepBegunWeek(app, schoolClass, week, true);
  await preferences.remove(key);
}
