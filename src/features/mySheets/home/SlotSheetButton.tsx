/*
 * Draws the small button that stands beside a lesson in the day's card. It looks nothing up: the
 * sheets already matched to the lesson come from its parent, and the tap passes them on to
 * `openLessonSheets`. Icon and label both follow their number, so they change together from
 * preparing (none) to viewing (one or more).
 */
import { FilePlus, FileText } from 'lucide';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { useTap } from '../../../ui/useTap';
import { openLessonSheets, sheetsLabel, type LessonSheets } from './openLessonSheets';
import css from './slotSheets.module.css';

interface Given extends LessonSheets {
  readonly schoolClass: ActiveClass;
  readonly testId: string;
}

export function SlotSheetButton({ schoolClass, lesson, sheets, testId }: Given) {
  const app = useApp();
  const open = useTap(() => openLessonSheets(app, schoolClass, { lesson, sheets }));
  return (
    <button type="button" className={css.button} data-testid={testId} onClick={open}>
      <AppIcon icon={sheets.length > 0 ? FileText : FilePlus} size={14} />
      {sheetsLabel(sheets.length)}
    </button>
  );
}
