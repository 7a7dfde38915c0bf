/*
 * Turns the next course, the school calendar and the closed days of the class into two or three
 * short texts and one button. A course with a lesson comes first, then holidays, then a longer
 * closure, and last the reason why no course is known. Until `useNextCourse` gives a result, a
 * ring stands in the same card. The hooks all run before that early return, as React needs them in
 * the same order on each render.
 */
import { useApp } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { addDays, daysBetween, frenchDayInYear } from '../../core/days';
import type { Level } from '../../core/levels';
import { routes } from '../../routes';
import { HomeCard } from '../../ui/cards/HomeCard';
import { TapArea } from '../../ui/cards/TapArea';
import { ProgressRing } from '../../ui/ProgressRing';
import { TextButton } from '../../ui/TextButton';
import { breakAtSlash } from '../../ui/texts/frenchSpaces';
import { nextHoliday, useClassDays, useSchoolYear, type CalendarPeriod, type DayOff } from '../calendar';
import { LessonSheetButton } from '../mySheets';
import { normaliseClockText, useNextCourse, type NextCourse } from '../timetable';
import css from './NextCourseBanner.module.css';

/** What the class does now, or next; it leads to the timetable, and to a sheet for the course. */
export function NextCourseBanner({ schoolClass }: { schoolClass: ActiveClass }) {
  const { level } = schoolClass;
  const app = useApp();
  const { navigator, platform } = app;
  const course = useNextCourse(schoolClass);
  const today = platform.clock.today();
  const year = useSchoolYear(today);
  const { closedBy } = useClassDays(schoolClass);
  const closed = closedBy(today);
  // Coming holidays are announced from seven days ahead: at `daysBetween` 7 they count, at 8 not
  // yet. A holiday that closes today goes before the next one.
  const next = year && nextHoliday(year, today);
  /** No course comes before they are over. */
  const holiday = closed?.holiday ?? (next && daysBetween(today, next.debut) <= 7 ? next : undefined);
  // Runs from tomorrow to the seventh day from now; today is answered by `closed`.
  const coming = Array.from({ length: 7 }, (_, index) => closedBy(addDays(today, index + 1)));
  /** The teacher closed a whole week. */
  const closedWeek = coming.every(Boolean) ? coming.find((day) => day!.type !== 'semaine') : undefined;
  // A day closed today gets a text of its own only outside the school year. Otherwise all seven
  // coming days must be closed, and the first of them whose type is not `semaine` gives the name;
  // if there is none, no closure is told.
  const dayOff = closed?.type === 'horsAnnee' ? closed : closedWeek;
  const open = () => void navigator.open(routes.timetable, { schoolClass });
  if (!course)
    return (
      <HomeCard background="var(--surface)" testId="bandeau_prochain_cours">
        <span className={css.loading}>
          <ProgressRing size={24} />
        </span>
      </HomeCard>
    );
  const none = holiday ? textsOfHoliday(holiday) : dayOff && textsOfDayOff(dayOff);
  // With a lesson the left side is false, so the lesson is shown even during a holiday. Without
  // one, `none` goes before `textsOf`, so a holiday also takes the place of the message about
  // courses that were not read.
  const [first, second, third] = (!('lesson' in course) && none) || textsOf(course, level);
  return (
    <HomeCard background="var(--surface)" testId="bandeau_prochain_cours">
      <div className={css.band}>
        <TapArea onTap={open} label={`${first} : ${second}.${third ? ` ${third}` : ''}`}>
          <span className={css.texts}>
            <span className={css.moment}>{first}</span>
            <span className={css.activity}>{breakAtSlash(second)}</span>
            {third && <span className={css.note}>{third}</span>}
          </span>
        </TapArea>
        <div className={css.action}>
          {'lesson' in course && course.lesson.sheet ? (
            <LessonSheetButton schoolClass={schoolClass} lesson={course.lesson} />
          ) : (
            <TextButton look="filled" label="Ouvrir" onTap={open} />
          )}
        </div>
      </div>
    </HomeCard>
  );
}

const textsOfHoliday = ({ nom, fin }: CalendarPeriod): [string, string, string] => [
  'Emploi du temps',
  nom,
  `Jusqu'au ${frenchDayInYear(fin)}.`,
];

const textsOfDayOff = ({ name }: DayOff): [string, string, string?] => ['Emploi du temps', name];

function textsOf(course: NextCourse, level: Level | undefined): [string, string, string?] {
  if ('lesson' in course) {
    const { status, today, dayLabel, lesson } = course;
    const [start, end] = [lesson.start, lesson.end].map(normaliseClockText);
    // A lesson under way gives `En cours`; one later today gives `Prochain cours` alone, and one
    // on another day adds the label of that day.
    const when = status === 'enCours' ? 'En cours' : `Prochain cours${today ? '' : ` · ${dayLabel}`}`;
    // The no-break spaces keep both times and the dash on one line, as in `07:45 – 08:30`.
    return [`${when}   ${start}\u00a0–\u00a0${end}`, lesson.name];
  }
  if (course.status === 'nonLu') return ['Emploi du temps', 'Séances non lues', 'Elles viendront avec le réseau.'];
  return [
    'Emploi du temps',
    level ? 'Aucun cours trouvé' : 'Niveau de la classe inconnu',
    "Consultez ou complétez l'emploi du temps.",
  ];
}
