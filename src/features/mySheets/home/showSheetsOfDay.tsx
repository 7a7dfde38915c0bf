import { FilePlus, FileText } from 'lucide-react';
import { useApp, type App } from '../../../app';
import { dayOf } from '../../../core/clock';
import { formatShortDate } from '../../../core/days';
import { textOf } from '../../../data/json';
import { routes } from '../../../routes';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { SheetAction } from '../../../ui/SheetAction';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { useTap } from '../../../ui/useTap';
import { sheetsOfDay } from '../../home';
import { activeClass } from '../../schools';
import { disciplineName, type SavedPreparation } from '../../sheetPreparation';
import type { TimetableActivity } from '../../timetable';
import { openSheet } from '../actions/openSheet';
import { sheetList } from '../list/sheetList';
import type { ListedSheet } from '../list/sheetTexts';
import { sheetsForSlot, slotDiscipline } from './slotSheets';
import css from './slotSheets.module.css';

/** Tells the card of the day which of its lessons have a sheet, as soon as the teacher's sheets are known. */
export function showSheetsOfDay(app: App): void {
  const { state } = app.service(sheetList);
  const { current } = app.service(activeClass);
  const { clock } = app.platform;
  const show = () => {
    const { sheets, phoneSheets } = state.value;
    const level = current.value?.level;
    const of = (slot: TimetableActivity) =>
      level && sheets
        ? sheetsForSlot([...sheets, ...phoneSheets], slot, { level, today: clock.today(), now: clock.now() })
        : [];
    app.service(sheetsOfDay).value = level &&
      sheets && {
        ready: (lessons) => ({
          value: `${lessons.filter((lesson) => of(lesson).length > 0).length} / ${lessons.length}`,
          label: lessons.length > 1 ? 'fiches prêtes' : 'fiche prête',
        }),
        status: (lesson) => statusOf(of(lesson).length),
        button: (lesson) => <SlotButton lesson={lesson} sheets={of(lesson)} />,
      };
  };
  state.subscribe(show);
  current.subscribe(show);
  show();
}

const statusOf = (count: number) =>
  count === 0 ? (
    <span className={css.missing}>fiche à préparer</span>
  ) : count === 1 ? (
    'fiche prête'
  ) : (
    `${count} fiches prêtes`
  );

function SlotButton({ lesson, sheets }: { lesson: TimetableActivity; sheets: readonly ListedSheet[] }) {
  const app = useApp();
  const count = sheets.length;
  return (
    <button type="button" className={css.button} onClick={useTap(() => openSlot(app, lesson, sheets))}>
      <AppIcon icon={count ? FileText : FilePlus} size={14} />
      {count === 0 ? 'Préparer' : count === 1 ? 'Voir la fiche' : `Voir les fiches (${count})`}
    </button>
  );
}

async function openSlot(app: App, { activite }: TimetableActivity, sheets: readonly ListedSheet[]): Promise<void> {
  const { navigator } = app;
  const [sheet] = sheets;
  if (!sheet) return navigator.open(routes.sheetPreparation, firstChoices(app, activite));
  const chosen =
    sheets.length === 1 ? sheet : await navigator.show<ListedSheet>(<SlotSheets activity={activite} sheets={sheets} />);
  if (chosen) await openSheet(app, chosen);
}

/** As far as the timetable tells them: the parts of French have names of their own there. */
function firstChoices(app: App, activity: string): { begun?: SavedPreparation } {
  const niveau = app.service(activeClass).current.value?.level;
  const discipline = slotDiscipline(activity);
  const sousMatiereLibelle = activity.split('(')[0]!.trim();
  return niveau ? { begun: { niveau, ...(discipline && { discipline, sousMatiereLibelle }) } } : {};
}

function SlotSheets({ activity, sheets }: { activity: string; sheets: readonly ListedSheet[] }) {
  const { close } = useRoute();
  return (
    <Sheet title={frenchSpaces(`Fiches pour « ${activity} »`)}>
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

function detailOf({ entry, discipline, generated }: ListedSheet): string {
  const session = textOf(entry['seance']);
  return [session && `Séance ${session}`, disciplineName(discipline), generated && formatShortDate(dayOf(generated))]
    .filter(Boolean)
    .join(' · ');
}
