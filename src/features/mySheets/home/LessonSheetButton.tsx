/*
 * Offers one button for a lesson of a class, with a label and an action that both depend on how
 * many sheets are found for it. The sheets come from the shared list and are matched to the lesson
 * through the class timetable; the tap hands them to `openLessonSheets`. The list is refreshed
 * when the button appears.
 */
import { useEffect } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { TextButton } from '../../../ui/TextButton';
import { useNotifier } from '../../../ui/navigator';
import { sheetList } from '../../sheetCopies';
import { sheetsOfClassLesson } from '../../sheetPreparation';
import { useClassTimetable, type ClassLesson } from '../../timetable';
import { openLessonSheets, sheetsLabel } from './openLessonSheets';

/** Opens what is prepared for a lesson, or prepares it. */
export function LessonSheetButton({ schoolClass, lesson }: { schoolClass: ActiveClass; lesson: ClassLesson }) {
  const app = useApp();
  const list = app.service(sheetList);
  const known = useNotifier(list.state);
  useEffect(() => void list.refresh(), [list]);
  const timetable = useClassTimetable(schoolClass);
  // The teacher's sheets may still be unknown, while those of the phone are a list from the start,
  // so the latter can match before the former arrive.
  const all = [...(known.sheets ?? []), ...known.phoneSheets];
  // As long as the timetable isn't an object, nothing can be matched: the list is empty and the
  // label reads « Préparer ».
  const sheets =
    typeof timetable === 'object'
      ? sheetsOfClassLesson(lesson, { schoolClass, timetable, sheets: all, now: app.platform.clock.now() })
      : [];
  return (
    <TextButton
      look="filled"
      label={sheetsLabel(sheets.length)}
      onTap={() => openLessonSheets(app, schoolClass, { lesson, sheets })}
    />
  );
}
