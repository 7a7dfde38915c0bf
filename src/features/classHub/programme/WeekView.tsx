/*
 * Draws one week of the programme: a navigator with the week's number and dates, the first few
 * disciplines with their lessons, and a row leading to the full programme. It keeps no state:
 * arrows call onWeek, and the new week comes back through the props.
 */
import { useApp } from '../../../app';
import { twoDigits } from '../../../core/days';
import type { Day } from '../../../core/clock';
import { routes } from '../../../routes';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { entriesOfWeek, type HubProgramme } from './hubProgramme';
import { lessonLines, shortDisciplineLabel } from './lessonTexts';
import { MoreButtonRow } from './MoreButtonRow';
import { PeriodNavigator } from '../../../ui/dates/PeriodNavigator';
import { calendarWeekOfProgrammeWeek, weekText } from './schoolMonths';
import css from './WeekView.module.css';

/** As many disciplines are seen at once. */
const shortList = 4;

export function WeekView(shown: HubProgramme) {
  const { navigator, platform } = useApp();
  const { schoolClass, programme, week, lastWeek, onWeek } = shown;
  const entries = entriesOfWeek(programme, week);
  // Shared by the discipline buttons and the last row, so that each opens the programme screen at
  // the week being shown.
  const open = () => void navigator.open(routes.programme, { schoolClass, week });
  // An arrow gets false instead of a handler at either end, week 1 or lastWeek. With 13 entries,
  // four are listed and the last row announces all 13; with four or fewer it reads "Ouvrir le
  // programme".
  return (
    <>
      <PeriodNavigator
        title={`Semaine ${twoDigits(week)}`}
        subtitle={situationOf(shown, platform.clock.today())}
        labels={['Semaine précédente', 'Semaine suivante']}
        onPrevious={week > 1 && (() => onWeek(week - 1))}
        onNext={week < lastWeek && (() => onWeek(week + 1))}
      />
      {entries.length === 0 && (
        <p className={css.none}>Contenu non fourni dans le document officiel pour cette semaine.</p>
      )}
      {entries.slice(0, shortList).map(({ discipline, contenu }, index) => (
        <button key={index} type="button" className={css.entry} onClick={open}>
          <span className={css.discipline}>{shortDisciplineLabel(discipline)}</span>
          <span className={css.lessons}>{frenchSpaces(lessonLines(contenu))}</span>
        </button>
      ))}
      <MoreButtonRow
        label={
          entries.length > shortList ? `Voir les ${entries.length} disciplines de la semaine` : 'Ouvrir le programme'
        }
        onTap={open}
      />
    </>
  );
}

/** When the week is taught. */
function situationOf({ year, week, currentWeek }: HubProgramme, today: Day): string {
  const taught = year && calendarWeekOfProgrammeWeek(year, week);
  // Without a calendar, or for a week the calendar doesn't reach, there are no dates to give: week
  // 1 is called the start of the programme and the others get an empty subtitle.
  return taught ? weekText(taught, currentWeek, today) : week === 1 ? 'début du programme' : '';
}
