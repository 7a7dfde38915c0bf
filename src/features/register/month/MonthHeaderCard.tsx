/*
 * Heads the month view with its name, its number of class days, how many of them lack a call, and
 * buttons to move between months. The counts are taken afresh from the register at each render,
 * while moving is left to the functions in `shown`.
 */
import { CalendarCheck, ChevronLeft, ChevronRight } from 'lucide';
import { addMonths, monthAndYear } from '../../../core/days';
import { capitalizeFirst } from '../../../core/names';
import { counted } from '../../../core/numbers';
import { Badge, RegisterHeaderCard, RegisterNavButton } from '../RegisterHeaderCard';
import { monthClassDays } from '../registerModel';
import type { RegisterGiven } from '../RegisterTopBar';
import { daysWithoutCall } from '../statistics';
import { shortMonthName, shortYear, weeksText } from '../wording';

export function MonthHeaderCard({ view, shown }: RegisterGiven) {
  const { month, today, year, isCurrentMonth, changeShownMonth, showCurrentMonth } = shown;
  const days = monthClassDays(view.register, month);
  const missing = daysWithoutCall(view.register, days, today).length;
  // Stays empty at zero, so the subtitle runs straight on to the weeks; 2 missing days add ", dont
  // 2 sans appel".
  const withMissing = missing > 0 ? `, dont ${missing} sans appel` : '';
  // Gives a handler only where the school year has the neighbouring month. Before the first month
  // and after the last it gives `undefined`, so the button has nothing to call.
  const goTo = (direction: -1 | 1) =>
    year.hasMonth(addMonths(month, direction)) ? () => changeShownMonth(direction) : undefined;
  return (
    <RegisterHeaderCard
      badge={
        <Badge top={shortMonthName(month)} number={shortYear(month)} label={capitalizeFirst(monthAndYear(month))} />
      }
      title={capitalizeFirst(monthAndYear(month))}
      current={isCurrentMonth && 'Mois en cours · '}
      subtitle={`${counted(days.length, 'jour')} de classe${withMissing}, ${weeksText(month)}`}
    >
      <RegisterNavButton icon={CalendarCheck} label="Aller à aujourd'hui" onTap={showCurrentMonth} />
      <RegisterNavButton icon={ChevronLeft} label="Mois précédent" onTap={goTo(-1)} />
      <RegisterNavButton icon={ChevronRight} label="Mois suivant" onTap={goTo(1)} />
    </RegisterHeaderCard>
  );
}
