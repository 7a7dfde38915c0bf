/*
 * Decides which week of the journal opens for a class and loads it before the editor appears. The
 * choice runs through the school year, the programme's weeks, the week already begun, the last one
 * made and the current one, in that order, as each step needs the ones before it. A class outside
 * the primary levels, or no class at all, gets another page.
 */
import { useApp } from '../../app';
import type { ActiveClass, ForClass } from '../../core/activeClass';
import { isPrimaryLevel, type PrimaryLevel } from '../../core/levels';
import { schoolYearOf, yearToPrepare } from '../../core/schoolYears';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { useLoaded } from '../../ui/states/useLoaded';
import { classWeekToPlan, schoolCalendar } from '../calendar';
import { KindergartenInstead, plannedWeeks } from '../programme';
import { NoActiveClass, useSchoolClass } from '../schools';
import { JournalEditor } from './JournalEditor';
import { defaultJournalWeek, journalTemplates, withLaterWeeks } from './journalTemplates';
import { openedWeek } from './openedWeek';
import { begunWeek } from './weekTexts';

const header = (
  <PageHeader
    showBack
    title="Journal de classe"
    subtitle="Une page par semaine, prête à imprimer."
    illustration="illus_journal.png"
  />
);

/** A week of class on one page, to be corrected, printed and sent to the direction; of a class. */
export default function WeeklyJournalScreen(given: ForClass) {
  const schoolClass = useSchoolClass(given);
  // Undefined both without a class and for a class that has no level, so one check covers the two.
  const level = schoolClass?.level;
  if (!level)
    return (
      <Page header={<ScreenHeader title="Journal de classe" />}>
        <NoActiveClass />
      </Page>
    );
  return isPrimaryLevel(level) ? (
    <JournalOfClass schoolClass={schoolClass} level={level} />
  ) : (
    <KindergartenInstead schoolClass={schoolClass} tab="organiser" />
  );
}

/**
 * Kept apart from the screen so that loading starts only once a primary level is known.
 */
function JournalOfClass({ schoolClass, level }: { schoolClass: ActiveClass; level: PrimaryLevel }) {
  const app = useApp();
  const { value, failure, retry } = useLoaded(async () => {
    // Gives undefined when the calendar of that year is unknown or has no week left to plan.
    const weekIn = (schoolYear: string) => {
      const year = app.service(schoolCalendar).ofYear(schoolYear);
      return year && classWeekToPlan(year, app.platform.clock.now());
    };
    const own = schoolYearOf(schoolClass.schoolYear);
    // In July classes go on.
    const schoolYear = weekIn(own) ? own : yearToPrepare(own, app.platform.clock.today());
    const levelJournal = await app.service(journalTemplates).ofLevel(level);
    const journal = withLaterWeeks(levelJournal, app.service(schoolCalendar).ofYear(own));
    // The year is passed along, so that a week begun in one school year is not taken for the same
    // number in another.
    const begun = await begunWeek(app, schoolClass, schoolYear);
    const last = app.service(plannedWeeks).last('journal', { ...schoolClass, schoolYear });
    const now = weekIn(schoolYear);
    // What was typed in a week that is over stays there: it no longer holds up this one.
    const resumed = journal.weeks.find(({ week }) => week === begun && week >= (now?.number ?? 0))?.week;
    // Begun work comes first, unless its week is past. With 5 as the current week, a begun 6 is
    // resumed and a begun 4 gives way to the default.
    const week = resumed ?? defaultJournalWeek(journal.weeks, last, now?.number);
    const first = await openedWeek(app, journal, { schoolClass, level }, week);
    return { journal, first, isResumed: resumed !== undefined };
  });
  if (value) return <JournalEditor {...{ header, schoolClass, level }} {...value} />;
  // Shown while loading as well as after a failure. The message is set only in the second case.
  return (
    <Page header={header}>
      <LoadingOrErrorPanel
        message={failure && "Le contenu du journal de classe n'a pas pu être chargé."}
        onRetry={retry}
      />
    </Page>
  );
}
