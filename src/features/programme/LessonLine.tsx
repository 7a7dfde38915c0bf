/*
 * Draws one lesson as a list item with a button. It watches the state of sheetList, so the count
 * and the icon follow when the sheets change, and a tap leaves the rest to openProgrammeLesson.
 */
import { FileCheck, FilePlus } from 'lucide';
import { useApp } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { useNotifier } from '../../ui/navigator';
import { IconButton } from '../../ui/IconButton';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { sheetList } from '../sheetCopies';
import css from './LessonLine.module.css';
import { lessonKey, readySheetsText, type LessonReference } from './lessons';
import { openProgrammeLesson, sheetsBySession } from './openProgrammeLesson';

interface LessonLineProps {
  schoolClass: ActiveClass;
  lesson: LessonReference;
  /** One of several. */
  inList: boolean;
}

/** A lesson, how many of its sessions have their sheet, and the way to prepare the next. */
export function LessonLine({ schoolClass, lesson, inList }: LessonLineProps) {
  const app = useApp();
  // A state without sheets gives an empty list, so the line then offers a first sheet.
  const { sheets = [] } = useNotifier(app.service(sheetList).state);
  const ready = sheetsBySession(sheets, schoolClass, lesson).length;
  const { sessions = 1 } = lesson;
  // With 2 sheets for 3 sessions the count is shown and the label already speaks of opening, but
  // the icon stays FilePlus. The third sheet brings FileCheck and data-prepared.
  const isReady = ready >= sessions;
  return (
    <li className={css.lesson}>
      <span className={css.text}>
        {inList && '• '}
        {frenchSpaces(lesson.lesson)}
        {ready > 0 && <span className={css.ready}>{readySheetsText(ready, sessions)}</span>}
      </span>
      <span className={css.button} data-prepared={isReady || undefined}>
        <IconButton
          icon={isReady ? FileCheck : FilePlus}
          label={ready > 0 ? 'Ouvrir les fiches ou en préparer une' : 'Préparer une fiche'}
          onTap={() => openProgrammeLesson(app, schoolClass, lesson)}
          testId={`preparer_${lessonKey(lesson)}`}
        />
      </span>
    </li>
  );
}
