import type { App } from '../../app';
import { BegunWork } from '../../data/begunWork';
import { readJsonMap } from '../../data/json';

/** What the teacher typed in a week of a class's journal. It stays with that week, also once it is printed or sent. */
export async function weekTexts({ platform }: App, classId: string, week: number): Promise<BegunWork> {
  const { clock, lifecycle, texts } = platform;
  const key = `journal_textes_v1::${classId}::${week}`;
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

const begunWeekKey = (classId: string) => `journal_semaine_${classId}`;

/** The week in which the teacher typed last, as long as no document has it. */
export async function begunWeek(app: App, classId: string): Promise<number | undefined> {
  const { preferences } = app.platform;
  await moveFormerTexts(app, classId);
  return preferences.getNumber(begunWeekKey(classId));
}

export function keepBegunWeek({ platform: { preferences } }: App, classId: string, week: number | undefined): void {
  const key = begunWeekKey(classId);
  if (preferences.getNumber(key) === week) return;
  void (week === undefined ? preferences.remove(key) : preferences.setNumber(key, week));
}

/** A class had the texts of one week only, until they were in a document. */
async function moveFormerTexts(app: App, classId: string): Promise<void> {
  const { preferences } = app.platform;
  const key = `journal_commence_${classId}`;
  const former = preferences.getText(key);
  const week = readJsonMap(former)?.['semaine'];
  if (former === undefined || typeof week !== 'number') return;
  const texts = await weekTexts(app, classId, week);
  if (texts.read() === undefined && !(await texts.keep(former))) return; // the phone is full: they stay where they are
  await preferences.setNumber(begunWeekKey(classId), week);
  await preferences.remove(key);
}
