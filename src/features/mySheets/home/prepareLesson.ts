import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { routes } from '../../../routes';
import { pnapasDiscipline } from '../../sheetPreparation';
import type { ClassLesson } from '../../timetable';

/** Leads from a lesson of the timetable to the making of its sheet. That of remediation comes out of its own module. */
export async function prepareLesson(app: App, schoolClass: ActiveClass, lesson: ClassLesson): Promise<void> {
  const { classId, level } = schoolClass;
  // A lesson that two subjects share leaves the choice to the teacher.
  const subject = lesson.subjects.length === 1 ? lesson.subjects[0] : undefined;
  if (lesson.sheet === 'remediation') {
    const discipline = pnapasDiscipline({ level, ...subject });
    const { openLessonSession } = await import('../../remediation');
    if (await openLessonSession(app, classId, lesson, discipline)) return;
    return app.navigator.open(routes.remediation, { schoolClass, discipline });
  }
  const begun = level && { niveau: level, ...(subject && choicesOf(subject)) };
  await app.navigator.open(routes.sheetPreparation, { schoolClass, taughtIn: lesson, ...(begun && { begun }) });
}

const choicesOf = ({ discipline, subSubject }: ClassLesson['subjects'][number]) => ({
  discipline,
  ...(subSubject && { sousMatiereLibelle: subSubject }),
});
