/*
 * Draws the header of the day on show and turns taps into moves to another day. The title, the
 * year and the badge are derived from `day`. The arrows, the day picker and the way back to today
 * end in `goToDay`, while the day type sheet and the help go through `actions`. It keeps no state
 * of its own.
 */
import { CalendarCheck, ChevronLeft, ChevronRight, CircleQuestionMark } from 'lucide';
import { frenchWeekdayDate, isClassDay, weekdayNames, weekday } from '../../../core/days';
import { Badge, RegisterHeaderCard, RegisterNavButton } from '../RegisterHeaderCard';
import type { RegisterGiven } from '../RegisterTopBar';
import { dayNumber, dayTypeHint } from '../wording';

export function DayHeaderCard({ shown, actions }: RegisterGiven) {
  const { day, today, year, goToDay } = shown;
  const civilYear = day.slice(0, 4);
  const goTo = (direction: -1 | 1) => {
    // Looked up while drawing, not on tap: with no class day on that side the arrow gets undefined
    // in place of a handler.
    const neighbour = year.neighbourClassDay(day, direction);
    return neighbour === undefined ? undefined : () => goToDay(neighbour);
  };
  const choose = async () => {
    // An empty answer leaves the day on show as it is.
    const chosen = await actions.pickDayToShow(day);
    if (chosen) goToDay(chosen);
  };
  return (
    <RegisterHeaderCard
      badge={
        <Badge
          top={`${weekdayNames[weekday(day) - 1]!.slice(0, 3).toUpperCase()}.`}
          number={dayNumber(day)}
          label="Choisir le jour à consulter"
          onTap={choose}
        />
      }
      title={frenchWeekdayDate(day)}
      current={day === today && `Aujourd'hui · ${civilYear}`}
      subtitle={day === today ? '' : civilYear}
      onTap={isClassDay(day) && year.counts(day) && (() => actions.openDayTypeSheet(day))}
      hint={dayTypeHint}
    >
      {day !== today && today <= year.lastDay && (
        <RegisterNavButton icon={CalendarCheck} label="Revenir à aujourd'hui" onTap={() => goToDay(today)} />
      )}
      <RegisterNavButton icon={ChevronLeft} label="Jour de classe précédent" onTap={goTo(-1)} />
      <RegisterNavButton icon={ChevronRight} label="Jour de classe suivant" onTap={goTo(1)} />
      <RegisterNavButton icon={CircleQuestionMark} label="Aide" onTap={actions.showHelp} />
    </RegisterHeaderCard>
  );
}
