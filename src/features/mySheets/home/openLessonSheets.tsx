/*
 * Decides what a tap on a lesson's button does, from the number of sheets that the caller has
 * matched to it. None leads to the preparation, one opens directly, and several are put to the
 * teacher in a bottom list whose choice comes back through the navigator. The label of the button
 * is worked out from the same number, so the text and the action agree.
 */
import { FileText } from 'lucide';
import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { dayOf } from '../../../core/clock';
import { formatShortDate } from '../../../core/days';
import { disciplineName } from '../../../core/disciplineNames';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { SheetAction } from '../../../ui/SheetAction';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { sheetList, type ListedSheet, sessionText } from '../../sheetCopies';
import type { ClassLesson } from '../../timetable';
import { openSheet } from '../actions/openSheet';
import { kindText } from '../list/sheetTexts';
import { prepareLesson } from './prepareLesson';

export interface LessonSheets {
  readonly lesson: ClassLesson;
  readonly sheets: readonly ListedSheet[];
}

/** Of the button that opens so many sheets, or prepares the first. */
export const sheetsLabel = (count: number): string =>
  count === 0 ? 'Préparer' : count === 1 ? 'Voir la fiche' : `Voir les fiches (${count})`;

/** Opens the sheet of a lesson, asks which one where it has several, prepares the first where it has none. */
export async function openLessonSheets(app: App, schoolClass: ActiveClass, given: LessonSheets): Promise<void> {
  const { lesson, sheets } = given;
  if (sheets.length === 0) {
    // Awaited so that the refresh below comes after the preparation has returned and can find a
    // sheet made meanwhile. The refresh itself isn't waited for.
    await prepareLesson(app, schoolClass, lesson);
    return void app.service(sheetList).refresh();
  }
  // Stays undefined for two sheets or more, which is what makes the question below appear.
  const only = sheets.length === 1 ? sheets[0] : undefined;
  const chosen = only ?? (await app.navigator.show<ListedSheet>(<SheetsOfLesson {...given} />));
  // Nothing is opened when the list is closed without a choice.
  if (chosen) await openSheet(app, chosen);
}

function SheetsOfLesson({ lesson, sheets }: LessonSheets) {
  // What `close` is given becomes the result of the `show` that opened this list, hence the whole
  // sheet is passed and not its id.
  const { close } = useRoute();
  return (
    <Sheet title={frenchSpaces(`Fiches pour « ${lesson.name} »`)}>
      {sheets.map((sheet) => (
        <SheetAction
          key={sheet.id}
          icon={FileText}
          label={frenchSpaces(sheet.fullTitle)}
          detail={detailOf(sheet)}
          onTap={() => close(sheet)}
          testId={`fiche_du_jour_${sheet.id}`}
        />
      ))}
    </Sheet>
  );
}

/**
 * Tells apart sheets that may bear the same title. Parts that are missing, such as the day of a
 * sheet without a generation moment, are dropped before joining, so no empty « · » appears.
 */
function detailOf(sheet: ListedSheet): string {
  const { entry, discipline, generated } = sheet;
  const day = generated && formatShortDate(dayOf(generated));
  return [kindText(sheet), sessionText(entry), disciplineName(discipline), day].filter(Boolean).join(' · ');
}
