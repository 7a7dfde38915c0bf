import { useState } from 'react';
import { useApp } from '../../app';
import { BegunWork } from '../../data/begunWork';
import { isPrimaryLevel, type PrimaryLevel } from '../../core/levels';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { useLoaded } from '../../ui/states/useLoaded';
import { KindergartenInstead, plannedWeeks, resolveProgrammeLevel } from '../programme';
import { NoActiveClass } from '../schools';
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

/** A week of class on one page, to be corrected, printed and sent to the direction; of the active class without a level. */
export default function WeeklyJournalScreen({ level: given }: { level?: string }) {
  const app = useApp();
  const [level] = useState(() => resolveProgrammeLevel(app, given));
  if (!level)
    return (
      <Page header={<ScreenHeader title="Journal de classe" />}>
        <NoActiveClass />
      </Page>
    );
  return isPrimaryLevel(level) ? (
    <JournalOfLevel level={level} />
  ) : (
    <KindergartenInstead section={level} tab="organiser" />
  );
}

function JournalOfLevel({ level }: { level: PrimaryLevel }) {
  const app = useApp();
  const { value, failure, retry } = useLoaded(async () => {
    const journal = await app.service(journalTemplates).ofLevel(level);
    const begun = new BegunWork(app.platform, `journal_commence_${level}`);
    const begunWeek = begun.read()?.['semaine'];
    const week =
      journal.weeks.find(({ week }) => week === begunWeek)?.week ??
      defaultJournalWeek(journal.weeks, app.service(plannedWeeks).last('journal', level));
    return { journal, begun, first: await proposedWeek(app, journal, level, week) };
  });
  if (value) return <JournalEditor header={header} level={level} {...value} />;
  return (
    <Page header={header}>
      <LoadingOrErrorPanel
        message={failure && "Le contenu du journal de classe n'a pas pu être chargé."}
        onRetry={retry}
      />
    </Page>
  );
}
