import { useState } from 'react';
import { useApp } from '../../app';
import { isPrimaryLevel, type PrimaryLevel } from '../../core/levels';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { KindergartenInstead, resolveProgrammeLevel, useProgramme } from '../programme';
import { NoActiveClass } from '../schools';
import { MonthEditor } from './MonthEditor';

const header = (
  <PageHeader
    showBack
    title="Répartition mensuelle"
    subtitle="Organisez le programme du mois."
    illustration="illus_repartition.png"
  />
);

/** Lays the programme out over the weeks of a month, to be corrected and printed; of the active class without a level. */
export default function MonthlyDistributionScreen({ level: given }: { level?: string }) {
  const app = useApp();
  const [level] = useState(() => resolveProgrammeLevel(app, given));
  if (!level)
    return (
      <Page header={<ScreenHeader title="Répartition mensuelle" />}>
        <NoActiveClass />
      </Page>
    );
  return isPrimaryLevel(level) ? (
    <MonthOfLevel level={level} />
  ) : (
    <KindergartenInstead section={level} tab="organiser" />
  );
}

function MonthOfLevel({ level }: { level: PrimaryLevel }) {
  const { value: programme, failure, retry } = useProgramme(level);
  if (programme) return <MonthEditor header={header} level={level} programme={programme} />;
  return (
    <Page header={header}>
      <LoadingOrErrorPanel message={failure} onRetry={retry} />
    </Page>
  );
}
