import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { Day } from '../../../core/clock';
import { routes } from '../../../routes';
import { pnapasDiscipline, type SavedPreparation } from '../../sheetPreparation';
import { isRemediation, type TimetableActivity } from '../../timetable';
import { sheetList } from '../list/sheetList';
import { lessonOfDay, slotDiscipline } from './slotSheets';

/** Leads from a lesson of the timetable to the making of its sheet. That of remediation comes out of its own module. */
export async function prepareLesson(
  app: App,
  schoolClass: ActiveClass,
  lesson: Pick<TimetableActivity, 'debut' | 'activite'>,
  date: Day,
): Promise<void> {
  const { classId, level } = schoolClass;
  const session = app.service(sheetList).state.value.phoneSessions.get(lessonOfDay(classId, date, lesson));
  if (session) return (await import('../../remediation')).openPlannedSession(app, classId, session);
  if (level && isRemediation(lesson.activite)) {
    const subject = { level, discipline: slotDiscipline(lesson.activite), subSubject: 'Lecture' };
    return app.navigator.open(routes.remediation, { schoolClass, discipline: pnapasDiscipline(subject) });
  }
  const begun = level && firstChoices(level, lesson.activite);
  await app.navigator.open(routes.sheetPreparation, { schoolClass, date, ...(begun && { begun }) });
}

/**
 * What the form of a sheet is begun with for an activity, as far as the timetable tells it: the parts of French have names
 * of their own there.
 */
function firstChoices(niveau: string, activity: string): SavedPreparation {
  const discipline = slotDiscipline(activity);
  return { niveau, ...(discipline && { discipline, sousMatiereLibelle: activity.split('(')[0]!.trim() }) };
}
