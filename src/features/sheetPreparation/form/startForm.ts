import type { App } from '../../../app';
import { activeClassLabel, notForClass, type ActiveClass } from '../../../core/activeClass';
import { plainWords } from '../../../core/labels';
import type { Level } from '../../../core/levels';
import type { LessonReference } from '../../programme';
import { activeClass, showActiveClassDialog } from '../../schools';
import { sheetList } from '../../sheetCopies';
import { readClassTimetable, type ClassLesson } from '../../timetable';
import { sessionToTeach } from '../lessonProgress';
import { applyProgrammeLesson } from './programmeLesson';
import { resumePreparation } from './resumePreparation';
import type { SavedPreparation } from './savedPreparation';
import { asksModel, type SheetGeneratorForm } from './SheetGeneratorForm';

/** Whether the lesson of the programme was found among those that sheets are made for. */
export type Search =
  | 'running'
  /** Only the teacher knows how its discipline is taught: once that is told, the form is started again. */
  | 'asksModel'
  | 'found'
  | 'notFound'
  /** The network failed before the lesson was reached: the form can be started again. */
  | 'interrupted';

interface Wanted {
  readonly lesson?: LessonReference | undefined;
  readonly begun?: SavedPreparation | undefined;
  /** Nothing stands for the active one. */
  readonly schoolClass?: ActiveClass | undefined;
  /** The lesson of the timetable that she came from. */
  readonly taughtIn?: ClassLesson | undefined;
}

/**
 * Begins with the level of the class, and with what the teacher came for, where that is of the same level. Choices
 * that are made already stay.
 */
export async function startForm(
  app: App,
  form: SheetGeneratorForm,
  level: Level,
  { lesson, begun, schoolClass, taughtIn }: Wanted,
): Promise<Search> {
  const wanted = lesson?.level ?? begun?.niveau;
  let found = false;
  await form.replay(async () => {
    if (wanted && plainWords(wanted) !== plainWords(level)) {
      tellOtherLevel(app, wanted, level, schoolClass);
      await form.selectLevel(level);
    } else if (lesson) found = await applyProgrammeLesson(form, lesson);
    else if (begun) await resumePreparation(form, { ...begun, niveau: level });
    else await form.selectLevel(level);
  });
  if (found) return 'found';
  if (schoolClass && taughtIn?.sheet === 'lecon') await chooseSession(app, form, schoolClass, taughtIn);
  const { failure, interrupted } = form.state.value;
  if (failure && interrupted) return 'interrupted';
  return asksModel(form.state.value) ? 'asksModel' : 'notFound';
}

/** The one that the lesson is for. Without the sheets as they are by now it could be one that has its sheet already. */
async function chooseSession(app: App, form: SheetGeneratorForm, schoolClass: ActiveClass, taughtIn: ClassLesson) {
  if (form.state.value.lessons.length === 0) return;
  const list = app.service(sheetList);
  const [timetable] = await Promise.all([readClassTimetable(app, schoolClass), list.refresh()]);
  const { sheets, failed, offlineSince } = list.state.value;
  if (!sheets || failed || offlineSince || form.state.value.choices.lesson) return;
  const known = { schoolClass, timetable, sheets, now: app.platform.clock.now() };
  const found = sessionToTeach(form.state.value, known, taughtIn);
  if (found)
    await form.replay(() => form.selectLesson(found.lesson.title, { id: found.lesson.id, session: found.session }));
}

function tellOtherLevel(app: App, wanted: string, level: Level, schoolClass?: ActiveClass): void {
  const concerned = `Cette préparation concerne le ${wanted}.`;
  const active = app.service(activeClass).activeClassNotifier.value;
  app.navigator.showTimedMessage(
    schoolClass && schoolClass.classId !== active?.classId
      ? notForClass(concerned, activeClassLabel(schoolClass))
      : `${concerned} Votre classe active est le ${level} : changez votre classe active pour la reprendre.`,
    { label: 'Changer', run: () => showActiveClassDialog(app, schoolClass) },
  );
}
