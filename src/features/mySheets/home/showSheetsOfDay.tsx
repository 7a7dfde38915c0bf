import type { App } from '../../../app';
import { sheetsOfDay } from '../../home';
import { activeClass } from '../../schools';
import type { TimetableActivity } from '../../timetable';
import { sheetList } from '../list/sheetList';
import { SlotSheetButton } from './SlotSheetButton';
import css from './slotSheets.module.css';
import { sheetsForSlot } from './slotSheets';

/** Tells the card of the day which of its lessons have a sheet, as soon as the teacher's sheets are known. */
export function showSheetsOfDay(app: App): void {
  const { state } = app.service(sheetList);
  const { activeClassNotifier: current } = app.service(activeClass);
  const { clock } = app.platform;
  const show = () => {
    const { sheets, phoneSheets } = state.value;
    const { level, classId } = current.value ?? {};
    const shown = app.service(sheetsOfDay);
    if (!sheets || !level || !classId) return void (shown.value = undefined);
    const all = [...sheets, ...phoneSheets];
    const of = (lesson: TimetableActivity) =>
      sheetsForSlot(all, lesson, { level, classId, today: clock.today(), now: clock.now() });
    shown.value = {
      ready: (lessons) => ({
        value: `${lessons.filter((lesson) => of(lesson).length > 0).length} / ${lessons.length}`,
        label: lessons.length > 1 ? 'fiches prêtes' : 'fiche prête',
      }),
      status: (lesson) => statusOf(of(lesson).length),
      button: (lesson, position) => (
        <SlotSheetButton lesson={lesson} sheets={of(lesson)} testId={`voir_fiche_${position}`} />
      ),
    };
  };
  state.subscribe(show);
  current.subscribe(show);
  show();
}

function statusOf(count: number) {
  if (count === 0) return <span className={css.missing}>fiche à préparer</span>;
  return count === 1 ? 'fiche prête' : `${count} fiches prêtes`;
}
