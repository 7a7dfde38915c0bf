import type { App } from '../../../app';
import { remediationRecords } from '../../../data/moduleRecords/moduleRecords';
import { routes } from '../../../routes';
import type { ClassLesson } from '../../timetable';
import { openClassModule } from '../module/openModule';
import { disciplinesOfPath, type Discipline } from '../module/paths';
import { placeSessions } from '../programming/placeSessions';
import { loadClassConfig, programmingDates } from '../records/classConfiguration';
import { listSessions } from '../records/sessions';
import { slotKey } from '../weeks/slots';
import { openSlotSheet } from './openSlotSheet';

/**
 * Shows the sheet of the session that a lesson of the timetable has, as it is planned now, and ends when it is closed. What
 * the teacher has to choose for the lesson is chosen in the week's programming. Nothing for a class without any: answers
 * whether it has one.
 */
export async function openLessonSession(
  app: App,
  classId: string,
  { date, start, name }: Pick<ClassLesson, 'date' | 'start' | 'name'>,
  discipline?: Discipline,
): Promise<boolean> {
  if (!(await app.service(remediationRecords).openIfUsed())) return false;
  const context = await openClassModule(app, classId);
  await placeSessions(app, context, { fills: discipline });
  const key = slotKey({ date, startTime: start, subjectLabel: name });
  const session = (await listSessions(context)).find(({ donnees }) => donnees.cle_creneau === key);
  if (session) {
    await openSlotSheet(app, context, session.id);
    return true;
  }
  if (!programmingDates(await loadClassConfig(context)).start) return false;
  const [first] = disciplinesOfPath[context.path];
  await app.navigator.open(routes.remediationProgramming, { context, discipline: discipline ?? first! });
  return true;
}
