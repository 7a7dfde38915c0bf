import { CalendarCheck, ChevronLeft, ChevronRight } from 'lucide';
import { addDays, addMonths, monthAndYear, shortDayMonth } from '../../../core/days';
import { capitalizeFirst } from '../../../core/names';
import { counted } from '../../../core/numbers';
import { Badge, RegisterHeaderCard, RegisterNavButton } from '../RegisterHeaderCard';
import { monthClassDays } from '../registerModel';
import type { RegisterGiven } from '../RegisterTopBar';
import { monthMondays } from '../registerYear';
import { daysWithoutCall } from '../statistics';
import { shortMonthName, shortYear } from '../wording';

export function MonthHeaderCard({ view, shown }: RegisterGiven) {
  const { month, today, year, isCurrentMonth, changeShownMonth, showCurrentMonth } = shown;
  const days = monthClassDays(view.register, month);
  const missing = daysWithoutCall(view.register, days, today).length;
  const withMissing = missing > 0 ? `, dont ${missing} sans appel` : '';
  const [first, last] = [monthMondays(month)[0]!, addDays(monthMondays(month).at(-1)!, 4)];
  const goTo = (direction: -1 | 1) =>
    year.hasMonth(addMonths(month, direction)) ? () => changeShownMonth(direction) : undefined;
  return (
    <RegisterHeaderCard
      badge={
        <Badge top={shortMonthName(month)} number={shortYear(month)} label={capitalizeFirst(monthAndYear(month))} />
      }
      title={capitalizeFirst(monthAndYear(month))}
      current={isCurrentMonth && 'Mois en cours · '}
      // its weeks are whole: it neither begins nor ends with the month of the calendar
      subtitle={`${counted(days.length, 'jour')} de classe${withMissing}, du ${shortDayMonth(first)} au ${shortDayMonth(last)}`}
    >
      <RegisterNavButton icon={CalendarCheck} label="Aller à aujourd'hui" onTap={showCurrentMonth} />
      <RegisterNavButton icon={ChevronLeft} label="Mois précédent" onTap={goTo(-1)} />
      <RegisterNavButton icon={ChevronRight} label="Mois suivant" onTap={goTo(1)} />
    </RegisterHeaderCard>
  );
}
