/*
 * Fills in the day and duration of a sheet from the class timetable. It finds a lesson of the
 * subject, looking at the sheets already known, and writes it into the state unless the teacher
 * has set a day.
 */
import { valueAt } from '../../../core/valueAt';
import { subjectNamed } from '../../../data/timetableLessons';
import { activeClassOf } from '../../schools';
import { sheetList } from '../../sheetCopies';
import { lessonWithoutSheet } from '../../sheetPreparation';
import { readClassTimetable } from '../../timetable';
import type { KindergartenHome } from '../home/KindergartenHome';

const names = { FR: 'Français', MATH: 'Mathématiques' } satisfies Readonly<Record<string, string>>;

/** Proposes day and length: those of the lesson that the teacher came from, else of the next one without a sheet. */
export async function proposeLesson(home: KindergartenHome): Promise<void> {
  const { app, taughtIn: from } = home;
  const { current, discipline, sheet } = home.state.value;
  const subject = subjectNamed(valueAt(names, discipline) ?? discipline);
  if (!current || !subject || sheet.ownDate) return;
  const schoolClass = activeClassOf(current);
  const timetable = await readClassTimetable(app, schoolClass);
  const { sheets = [] } = app.service(sheetList).state.value;
  const known = { schoolClass, timetable, sheets, now: app.platform.clock.now() };
  const taughtIn = lessonWithoutSheet(known, { subject, from });
  const now = home.state.value;
  // Reading the timetable takes time, so the state is looked at again: another discipline or a day
  // set meanwhile makes this answer out of date.
  if (!taughtIn || now.discipline !== discipline || now.sheet.ownDate) return;
  // A duration changed during the wait counts as typed and is kept.
  const isTyped = now.sheet.minutes !== sheet.minutes;
  const minutes = taughtIn.minutes && !isTyped ? String(taughtIn.minutes) : now.sheet.minutes;
  home.change({ sheet: { ...now.sheet, taughtIn, date: taughtIn.date, minutes } });
}
