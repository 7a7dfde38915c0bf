/*
 * Offers what can be done with one class day and closes with the chosen answer. It changes nothing
 * in the register itself: whoever opened the sheet has to act on the answer, and on a dismissal
 * without one.
 */
import { CalendarX, ClipboardX, LockOpen, TreePalm } from 'lucide';
import type { Day } from '../../../core/clock';
import { weekdayShortDate } from '../../../core/days';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { SheetAction } from '../../../ui/SheetAction';

interface DayTypeSheetProps {
  day: Day;
  /**
   * Decides the whole list: a closed day can only be reopened, so `called` has no effect on it.
   */
  closed: boolean;
  /**
   * Adds the fourth action, as there is no call to take back otherwise.
   */
  called: boolean;
}

/** Closes a day, opens it again or takes its call back; answers `ferie`, `vacances`, `rouvrir` or `sansAppel`. */
export function DayTypeSheet({ day, closed, called }: DayTypeSheetProps) {
  // The strings given to `close` are the contract with the opener. `ferie` and `vacances` are also
  // the names of the closed states in the register.
  const { close } = useRoute();
  return (
    <Sheet title={weekdayShortDate(day)}>
      {closed ? (
        <SheetAction
          icon={LockOpen}
          label="Rouvrir ce jour"
          detail="Il compte de nouveau dans les calculs"
          onTap={() => close('rouvrir')}
        />
      ) : (
        <>
          <SheetAction icon={CalendarX} label="Jour férié" detail="Sort du calcul" onTap={() => close('ferie')} />
          <SheetAction icon={TreePalm} label="Vacances" detail="Sort du calcul" onTap={() => close('vacances')} />
          {called && (
            <SheetAction
              icon={ClipboardX}
              label="Retirer l'appel"
              detail="Comme si l'appel n'avait pas été fait"
              onTap={() => close('sansAppel')}
            />
          )}
        </>
      )}
    </Sheet>
  );
}
