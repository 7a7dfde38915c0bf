import { CalendarCheck, ChevronLeft, ChevronRight } from 'lucide';
import { addMonths, monthAndYear } from '../../../core/days';
import { capitalizeFirst } from '../../../core/names';
import { counted } from '../../../core/numbers';
import { Badge, RegisterHeaderCard, RegisterNavButton } from '../RegisterHeaderCard';
import { monthClassDays } from '../registerModel';
import type { RegisterGiven } from '../RegisterTopBar';
import { shortMonthName, shortYear } from '../wording';

export function MonthHeaderCard({ view, shown }: RegisterGiven) {
  const { month, today, year, changeShownMonth, showCurrentMonth } = shown;
  const isCurrent = year.counts(today) && month === year.clampedMonth(today);
  const days = monthClassDays(view.register, month).length;
  const goTo = (direction: -1 | 1) =>
    year.hasMonth(addMonths(month, direction)) ? () => changeShownMonth(direction) : undefined;
  return (
    <RegisterHeaderCard
      badge={
        <Badge top={shortMonthName(month)} number={shortYear(month)} label={capitalizeFirst(monthAndYear(month))} />
      }
      title={capitalizeFirst(monthAndYear(month))}
      current={isCurrent && 'Mois en cours · '}
      subtitle={`${counted(days, 'jour')} de classe`}
    >
      <RegisterNavButton icon={CalendarCheck} label="Aller à aujourd'hui" onTap={showCurrentMonth} />
      <RegisterNavButton icon={ChevronLeft} label="Mois précédent" onTap={goTo(-1)} />
      <RegisterNavButton icon={ChevronRight} label="Mois suivant" onTap={goTo(1)} />
    </RegisterHeaderCard>
  );
}
