import { useApp, type App } from '../../app';
import type { ActiveClass, ForClass } from '../../core/activeClass';
import { BegunWork } from '../../data/begunWork';
import { isPrimaryLevel, type PrimaryLevel } from '../../core/levels';
import { keyInYear, yearToPrepare } from '../../core/schoolYears';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { useLoaded } from '../../ui/states/useLoaded';
import { classWeekToPlan, schoolCalendar } from '../calendar';
import { KindergartenInstead, plannedWeeks } from '../programme';
import { NoActiveClass, useSchoolClass } from '../schools';
import { JournalEditor } from './JournalEditor';
import { defaultJournalWeek, journalTemplates } from './journalTemplates';
import { proposedWeek } from './proposedWeek';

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

function JournalOfClass({ schoolClass, level }: { schoolClass: ActiveClass; level: PrimaryLevel }) {
  const app = useApp();
  const { value, failure, retry } = useLoaded(async () => {
    const journal = await app.service(journalTemplates).ofLevel(level);
    const begun = await begunJournal(app, schoolClass, level);
    const begunWeek = begun.read()?.['semaine'];
    const schoolYear = yearToPrepare(schoolClass.schoolYear, app.platform.clock.today());
    const last = app.service(plannedWeeks).last('journal', { level, schoolYear });
    const year = app.service(schoolCalendar).ofYear(schoolYear);
    const now = year && classWeekToPlan(year, app.platform.clock.now());
    const week =
      journal.weeks.find(({ week }) => week === begunWeek)?.week ??
      defaultJournalWeek(journal.weeks, last, now?.number);
    const first = await proposedWeek(app, journal, { schoolClass, level }, week);
    return { journal, begun, first };
  });
  if (value) return <JournalEditor {...{ header, schoolClass, level }} {...value} />;
  return (
    <Page header={header}>
      <LoadingOrErrorPanel
        message={failure && "Le contenu du journal de classe n'a pas pu être chargé."}
        onRetry={retry}
      />
    </Page>
  );
}

/** What was typed in the journal of a class. The first version had one text for all classes of a level. */
async function begunJournal(
  { platform }: App,
  { classId, schoolYear }: ActiveClass,
  level: PrimaryLevel,
): Promise<BegunWork> {
  const { preferences } = platform;
  const key = `journal_commence_${classId}`;
  const former = keyInYear(`journal_commence_${level}`, schoolYear);
  const text = preferences.getText(former);
  const isHere = preferences.getText(key) !== undefined;
  if (text !== undefined && (isHere || (await preferences.setText(key, text)))) await preferences.remove(former);
  return new BegunWork(platform, key);
}
