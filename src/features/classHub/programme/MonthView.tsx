/*
 * Shows a stretch of the teaching programme as one row per week, with a few lesson labels each,
 * and opens a week when its row is tapped. `monthOf` and `fourWeeksOf` build the same `Period`,
 * with or without a school calendar. Neither keeps state: the arrows and rows call `onMonth` and
 * `onWeek` from the `HubProgramme`, which holds the week and month shown.
 */
import { useApp } from '../../../app';
import { frenchMonthName, twoDigits } from '../../../core/days';
import { capitalizeFirst } from '../../../core/names';
import type { Day } from '../../../core/clock';
import { routes } from '../../../routes';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { entriesOfWeek, type HubProgramme } from './hubProgramme';
import { chipsOf } from './lessonTexts';
import css from './MonthView.module.css';
import { MoreButtonRow } from './MoreButtonRow';
import { PeriodNavigator } from '../../../ui/dates/PeriodNavigator';
import { calendarWeekOfProgrammeWeek, monthsOfSchoolYear, weekText, weeksOfMonth } from './schoolMonths';

interface Period {
  readonly title: string;
  readonly subtitle?: string;
  /**
   * False where there is no period on that side, otherwise the step that leads to it.
   */
  readonly onPrevious: (() => void) | false;
  readonly onNext: (() => void) | false;
  readonly rows: readonly { readonly week: number; readonly dates?: string }[];
}

export function MonthView(shown: HubProgramme) {
  const { navigator, platform } = useApp();
  const months = shown.year ? monthsOfSchoolYear(shown.year) : [];
  // `monthOf` relies on this test: its `year!` and `months[index]!` hold because `months` has an
  // entry only when there is a year. What remains in `period` goes to the navigator as it is.
  const { rows, ...period } = months.length > 0 ? monthOf(shown, months, platform.clock.today()) : fourWeeksOf(shown);
  const { schoolClass, programme, currentWeek, onWeek } = shown;
  return (
    <>
      <PeriodNavigator {...period} labels={['Période précédente', 'Période suivante']} />
      {rows.map(({ week, dates }) => (
        <button
          key={week}
          type="button"
          className={css.row}
          onClick={() => onWeek(week, 'semaine')}
          data-testid={`mois_semaine_${week}`}
        >
          <span className={css.week} data-current={week === currentWeek || undefined}>
            <small>SEM.</small>
            {week}
          </span>
          <span className={css.texts}>
            {dates && <span className="body-text">{dates}</span>}
            <LessonChips labels={chipsOf(entriesOfWeek(programme, week))} />
          </span>
        </button>
      ))}
      <MoreButtonRow
        label="Répartition mensuelle"
        onTap={() => navigator.open(routes.monthlyDistribution, { schoolClass })}
      />
    </>
  );
}

/** The month chosen, else that of the week shown. */
function monthOf(programme: HubProgramme, months: readonly string[], today: Day): Period {
  const { year, week, month, currentWeek, onMonth } = programme;
  // Months are the first seven characters of a day: `2026-10-02` gives `2026-10`. Today's month
  // steps in when the calendar has no week for the programme week.
  const shown = month ?? calendarWeekOfProgrammeWeek(year!, week)?.firstClassDay.slice(0, 7) ?? today.slice(0, 7);
  // A month outside the school year makes `indexOf` give -1; it is raised to 0, so the first month
  // is shown and the lookups below find an entry.
  const index = Math.max(0, months.indexOf(shown));
  const weeks = weeksOfMonth(year!, months[index]!);
  // An empty month leaves both undefined. With a single week both are the same object, which is
  // what the `===` below tests.
  const [first, last] = [weeks[0], weeks.at(-1)];
  return {
    title: capitalizeFirst(frenchMonthName(months[index]!)),
    subtitle:
      !first || !last
        ? 'Aucune semaine de classe'
        : first === last
          ? `Semaine ${first.number}`
          : `Semaines ${first.number} à ${last.number}`,
    onPrevious: index > 0 && (() => onMonth(months[index - 1]!)),
    onNext: index < months.length - 1 && (() => onMonth(months[index + 1]!)),
    rows: weeks.map((found) => ({ week: found.number, dates: weekText(found, currentWeek, today) })),
  };
}

/** In place of a month where no calendar tells which weeks it has. */
function fourWeeksOf({ week, lastWeek, onWeek }: HubProgramme): Period {
  // With `lastWeek` 32, week 5 gives rows 5 to 8 and a next step to 9. Week 30 is cut off at 32,
  // which gives 32 - 30 + 1 = 3 rows and no next step.
  const end = Math.min(week + 3, lastWeek);
  return {
    title: `Semaines ${twoDigits(week)} à ${twoDigits(end)}`,
    onPrevious: week > 1 && (() => onWeek(week - 4)),
    onNext: end < lastWeek && (() => onWeek(week + 4)),
    rows: Array.from({ length: end - week + 1 }, (_, index) => ({ week: week + index })),
  };
}

const mostChips = 3;
/**
 * Five labels give three chips and `+ 2`; exactly three give no count, and an empty list gives a
 * sentence instead.
 */
const LessonChips = ({ labels }: { labels: readonly string[] }) =>
  labels.length === 0 ? (
    <span className="body-text">Contenu non fourni</span>
  ) : (
    <span className={css.chips}>
      {labels.slice(0, mostChips).map((label) => (
        <span key={label} className={css.chip}>
          {frenchSpaces(label)}
        </span>
      ))}
      {labels.length > mostChips && <span className={css.chip}>{`+ ${labels.length - mostChips}`}</span>}
    </span>
  );
