/*
 * Draws the button that prepares one lesson. The key of the lesson serves twice: to look it up
 * among the known sheets and to name the button for tests.
 */
import { FileCheck, FilePlus } from 'lucide';
import { useApp } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { useNotifier } from '../../ui/navigator';
import { IconButton } from '../../ui/IconButton';
import { lessonKey, type LessonReference } from './lessons';
import { openProgrammeLesson } from './openProgrammeLesson';
import { programmeSheets } from './programmeSheets';
import css from './PrepareButton.module.css';

/** Begins the sheet of a lesson, or offers the one that was made for it. */
export function PrepareButton({ schoolClass, lesson }: { schoolClass: ActiveClass; lesson: LessonReference }) {
  const app = useApp();
  const key = lessonKey(lesson);
  // One entry under the key is enough; sessions are not counted here. Below, false becomes
  // undefined because React would otherwise write data-prepared="false", which a style on the mere
  // attribute would still match.
  const prepared = useNotifier(app.service(programmeSheets).sheets).has(key);
  return (
    <span className={css.button} data-prepared={prepared || undefined}>
      <IconButton
        icon={prepared ? FileCheck : FilePlus}
        label={prepared ? "Fiche déjà préparée : l'ouvrir ou en préparer une nouvelle" : 'Préparer une fiche'}
        onTap={() => openProgrammeLesson(app, schoolClass, lesson)}
        testId={`preparer_${key}`}
      />
    </span>
  );
}
