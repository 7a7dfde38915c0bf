import { CalendarX, LockOpen, TreePalm } from 'lucide';
import type { Day } from '../../../core/clock';
import { weekdayShortDate } from '../../../core/days';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { SheetAction } from '../../../ui/SheetAction';

/** Closes a day or opens it again; answers `ferie`, `vacances` or `rouvrir`. */
export function DayTypeSheet({ day, closed }: { day: Day; closed: boolean }) {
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
        </>
      )}
    </Sheet>
  );
}
