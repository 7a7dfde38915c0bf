import { FilePlus, FileText } from 'lucide';
import { useApp, type App } from '../../../app';
import { dayOf } from '../../../core/clock';
import { formatShortDate } from '../../../core/days';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { SheetAction } from '../../../ui/SheetAction';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { useTap } from '../../../ui/useTap';
import { activeClass } from '../../schools';
import { type ListedSheet, sessionText } from '../../sheetCopies';
import { disciplineName } from '../../../core/disciplineNames';
import type { ClassLesson } from '../../timetable';
import { openSheet } from '../actions/openSheet';
import { kindText } from '../list/sheetTexts';
import css from './slotSheets.module.css';
import { prepareLesson } from './prepareLesson';

interface LessonSheets {
  readonly lesson: ClassLesson;
  readonly sheets: readonly ListedSheet[];
}

export function SlotSheetButton({ lesson, sheets, testId }: LessonSheets & { readonly testId: string }) {
  const app = useApp();
  const count = sheets.length;
  const open = useTap(() => (count > 0 ? openSheetForSlot(app, { lesson, sheets }) : prepare(app, lesson)));
  return (
    <button type="button" className={css.button} data-testid={testId} onClick={open}>
      <AppIcon icon={count ? FileText : FilePlus} size={14} />
      {count === 0 ? 'Préparer' : count === 1 ? 'Voir la fiche' : `Voir les fiches (${count})`}
    </button>
  );
}

async function openSheetForSlot(app: App, given: LessonSheets): Promise<void> {
  const only = given.sheets.length === 1 ? given.sheets[0] : undefined;
  const chosen = only ?? (await app.navigator.show<ListedSheet>(<SheetsOfLesson {...given} />));
  if (chosen) await openSheet(app, chosen);
}

async function prepare(app: App, lesson: ClassLesson): Promise<void> {
  const schoolClass = app.service(activeClass).activeClassNotifier.value;
  if (schoolClass) await prepareLesson(app, schoolClass, lesson);
}

function SheetsOfLesson({ lesson, sheets }: LessonSheets) {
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

function detailOf(sheet: ListedSheet): string {
  const { entry, discipline, generated } = sheet;
  const day = generated && formatShortDate(dayOf(generated));
  return [kindText(sheet), sessionText(entry), disciplineName(discipline), day].filter(Boolean).join(' · ');
}
