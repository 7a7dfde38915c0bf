/*
 * Draws the card where the teacher picks the programme week and, if wanted, its calendar dates. It
 * keeps neither choice itself: both go up through callbacks and come back as props. A picked day
 * is turned into the Monday of its week before it leaves the card, so the parent deals with
 * Mondays alone.
 */
import { ArrowRight, CalendarDays, X } from 'lucide';
import { useApp } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { addDays, formatShortDate, mondayOf, twoDigits } from '../../core/days';
import { plannedDays } from '../../core/schoolYears';
import { StepCard } from '../../ui/cards/StepCard';
import { pickDate } from '../../ui/dates/pickers';
import { Select } from '../../ui/fields/Select';
import { explain } from '../../ui/help/explain';
import { IconButton } from '../../ui/IconButton';
import { AppIcon } from '../../ui/icons/AppIcon';
import { useTap } from '../../ui/useTap';
import { SchoolClassChip } from '../schools';
import type { ProgrammeWeek } from './journalTemplates';
import css from './WeekCard.module.css';

interface WeekCardProps {
  schoolClass: ActiveClass;
  /**
   * An empty list hides the week selector, while the dates stay.
   */
  weeks: readonly ProgrammeWeek[];
  week: number | undefined;
  monday: Day | undefined;
  onWeek: (week: number) => Promise<void>;
  /**
   * Called with undefined when the dates are erased, which is a valid state and not an error.
   */
  onMonday: (monday: Day | undefined) => void;
}

/** Which week it is, in the programme and in the calendar. */
export function WeekCard({ schoolClass, weeks, week, monday, onWeek, onMonday }: WeekCardProps) {
  const app = useApp();
  // One title serves the card and its help window, so the two can't drift apart.
  const title = 'Préparer la semaine';
  return (
    <StepCard
      icon={CalendarDays}
      title={title}
      subtitle="Choisissez le niveau, la semaine et les dates."
      onHelp={() => explain(app.navigator, title, help)}
    >
      <div className={css.fields}>
        <div className={css.field}>
          <span className={css.label}>Niveau</span>
          <SchoolClassChip schoolClass={schoolClass} />
        </div>
        {weeks.length > 0 && (
          <div className={css.field}>
            <span className={css.label}>Semaine</span>
            <Select
              name="Semaine"
              options={weeks.map(({ week: value, revision }) => ({
                value,
                label: `Semaine ${twoDigits(value)}${revision ? '  ·  révision' : ''}`,
              }))}
              value={week}
              onChange={(chosen) => void onWeek(chosen)}
              testId="semaine"
            />
          </div>
        )}
      </div>
      <Dates monday={monday} onMonday={onMonday} />
    </StepCard>
  );
}

const help =
  'Le journal propose la semaine qui suit la dernière générée. Les dates sont facultatives : sans date, les cases du jour restent en pointillés à compléter à la main.';

/**
 * The cross that erases the dates stands beside the main button and not inside it, so tapping it
 * does not open the date picker as well. It is there only while a Monday is set.
 */
function Dates({ monday, onMonday }: Pick<WeekCardProps, 'monday' | 'onMonday'>) {
  const app = useApp();
  const choose = useTap(async () => {
    const today = app.platform.clock.today();
    // Without a date the picker starts on today, so confirming at once gives the current week.
    const initial = monday ?? today;
    const day = await pickDate(app.navigator, {
      ...{ ...plannedDays(today, initial), initial, today },
      help: 'Un jour de la semaine (le lundi est calculé)',
    });
    // Closing the picker without a day changes nothing. Picking Wednesday 7 October 2026 hands
    // over Monday 5 October.
    if (day) onMonday(mondayOf(day));
  });
  // The range runs from the Monday to four days later, the Friday: 14/06/27 is shown with
  // 18/06/27.
  return (
    <div className={css.dates}>
      <button type="button" className={css.choose} onClick={choose} data-testid="dates_journal">
        <AppIcon icon={CalendarDays} size={20} colour="var(--accent)" />
        <span className={css.texts}>
          <span className={css.caption}>Dates (facultatif)</span>
          <span className={css.range}>
            {monday ? `${formatShortDate(monday)} → ${formatShortDate(addDays(monday, 4))}` : 'Choisir la semaine'}
          </span>
        </span>
        {!monday && <AppIcon icon={ArrowRight} size={20} colour="var(--text-muted)" />}
      </button>
      {monday && <IconButton icon={X} size={20} label="Effacer les dates" onTap={() => onMonday(undefined)} />}
    </div>
  );
}
