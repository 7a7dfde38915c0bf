/*
 * Connects the sheet list to the card of the day without either knowing the other. It writes a
 * function into the `sheetsOfDay` notifier; the card calls it with its lessons and gets back the
 * count, a status and a button for each. The function is replaced whenever the sheets or the
 * active class change, so the card always works from the latest pair.
 */
import type { App } from '../../../app';
import type { Day } from '../../../core/clock';
import { weekday, weekdayNames } from '../../../core/days';
import { sheetsOfDay } from '../../home';
import { activeClass } from '../../schools';
import { sheetList } from '../../sheetCopies';
import { sheetsOfLessons } from '../../sheetPreparation';
import type { ClassLesson } from '../../timetable';
import { SlotSheetButton } from './SlotSheetButton';
import css from './slotSheets.module.css';

/** Tells the card of the day which of its lessons have a sheet, as soon as the teacher's sheets are known. */
export function showSheetsOfDay(app: App): void {
  const { state } = app.service(sheetList);
  const { activeClassNotifier: current } = app.service(activeClass);
  const { clock } = app.platform;
  const show = () => {
    const { sheets, phoneSheets } = state.value;
    const { value: schoolClass } = current;
    const shown = app.service(sheetsOfDay);
    // Without the teacher's sheets or a class there is nothing true to say, so the value is
    // cleared rather than left from an earlier class.
    if (!sheets || !schoolClass) return void (shown.value = undefined);
    const all = [...sheets, ...phoneSheets];
    shown.value = (lessons) => {
      // One matching covers all the lessons of a call, and the count, status and button read from
      // it, so they can't disagree. The time is taken at the call, not when the function was
      // stored.
      const found = sheetsOfLessons(lessons, all, schoolClass, clock.now());
      // A lesson that has no entry counts as having no sheet.
      const of = (lesson: ClassLesson) => found.get(lesson) ?? [];
      return {
        ready: {
          value: `${lessons.filter((lesson) => of(lesson).length > 0).length} / ${lessons.length}`,
          label: readyLabel(lessons, clock.today()),
        },
        status: (lesson) => statusOf(of(lesson).length),
        button: (lesson, position) => (
          <SlotSheetButton {...{ schoolClass, lesson, sheets: of(lesson) }} testId={`voir_fiche_${position}`} />
        ),
      };
    };
  };
  state.subscribe(show);
  current.subscribe(show);
  // Run once by hand so that sheets and a class already known are used without waiting for a
  // change.
  show();
}

function readyLabel(lessons: readonly ClassLesson[], today: Day): string {
  const name = lessons.length > 1 ? 'fiches' : 'fiche';
  // The first lesson's date stands for all of them; an empty list falls back on today and gives «
  // fiche prête ».
  const date = lessons[0]?.date ?? today;
  // `weekday` counts from 1 while the names start at index 0. For several lessons of Tuesday 6
  // October, seen the day before, the label is « fiches pour mardi ».
  return date === today
    ? `${name} prête${lessons.length > 1 ? 's' : ''}`
    : `${name} pour ${weekdayNames[weekday(date) - 1]!.toLowerCase()}`;
}

function statusOf(count: number) {
  if (count === 0) return <span className={css.missing}>fiche à préparer</span>;
  return count === 1 ? 'fiche prête' : `${count} fiches prêtes`;
}
