/*
 * Lists saved selections by date, with the number of exercises in each, and closes with the one
 * tapped. It changes nothing itself: the value given to close comes back to the screen that showed
 * the sheet, which then decides whether to replace the current choices.
 */
import { CalendarDays } from 'lucide';
import { formatShortDate } from '../../core/days';
import { counted } from '../../core/numbers';
import { useRoute } from '../../ui/navigator';
import { DraggableSheet } from '../../ui/DraggableSheet';
import { SheetAction } from '../../ui/SheetAction';
import css from './SupervisedStudy.module.css';
import type { DailySelection } from './studyHistory';

/** Closes with the selection that is to be opened again. */
export function HistorySheet({ selections }: { selections: readonly DailySelection[] }) {
  // Leaving the sheet without tapping an entry passes no selection from here, and the caller
  // treats a missing one as nothing to do.
  const { close } = useRoute();
  return (
    <DraggableSheet title="Historique des choix quotidiens" restsAt={[0.65]}>
      {selections.length === 0 && <p className={`emphasis ${css.empty}`}>Aucune sélection enregistrée.</p>}
      {selections.map((selection) => (
        <SheetAction
          key={selection.id}
          icon={CalendarDays}
          label={formatShortDate(selection.date)}
          detail={counted(selection.exercices.length, 'exercice')}
          onTap={() => close(selection)}
        />
      ))}
    </DraggableSheet>
  );
}
