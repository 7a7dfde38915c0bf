import { CalendarCheck, ChevronLeft, ChevronRight } from 'lucide';
import { addMonths, monthAndYear } from '../../../core/days';
import { capitalizeFirst } from '../../../core/names';
import { counted } from '../../../core/numbers';
import { Badge, RegisterHeaderCard, RegisterNavButton } from '../RegisterHeaderCard';
import { monthClassDays } from '../registerModel';
import type { RegisterGiven } from '../RegisterTopBar';
import { clampedRegisterMonth, isCountedDay } from '../registerYear';
import { canShowMonth } from '../useShownDay';
import { shortMonthName, shortYear } from '../wording';

export function MonthHeaderCard({ view, shown }: RegisterGiven) {
  const { month, today, changeShownMonth, showCurrentMonth } = shown;
  const isCurrent = isCountedDay(today) && month === clampedRegisterMonth(today);
  const days = monthClassDays(view.model, month).length;
  const goTo = (direction: -1 | 1) =>
    canShowMonth(addMonths(month, direction)) ? () => changeShownMonth(direction) : undefined;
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
