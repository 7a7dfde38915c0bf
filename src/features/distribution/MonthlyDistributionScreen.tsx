/*
 * Decides what the route shows for a class: a hint when there is no class or level, another view
 * for a level that isn't primary, and otherwise the month editor. The editor is mounted once the
 * programme is there, so its initial state can be built from it.
 */
import type { ActiveClass, ForClass } from '../../core/activeClass';
import { isPrimaryLevel, type PrimaryLevel } from '../../core/levels';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { KindergartenInstead, useProgramme } from '../programme';
import { NoActiveClass, useSchoolClass } from '../schools';
import { MonthEditor } from './MonthEditor';

/**
 * One element shared by the loading page and the editor, so the header stays the same when the
 * programme arrives.
 */
const header = (
  <PageHeader
    showBack
    title="Répartition mensuelle"
    subtitle="Organisez le programme du mois."
    illustration="illus_repartition.png"
  />
);

/** Lays the programme out over the weeks of a month, to be corrected and printed; of a class. */
export default function MonthlyDistributionScreen(given: ForClass) {
  const schoolClass = useSchoolClass(given);
  const level = schoolClass?.level;
  if (!level)
    return (
      <Page header={<ScreenHeader title="Répartition mensuelle" />}>
        <NoActiveClass />
      </Page>
    );
  return isPrimaryLevel(level) ? (
    <MonthOfClass schoolClass={schoolClass} level={level} />
  ) : (
    <KindergartenInstead schoolClass={schoolClass} tab="organiser" />
  );
}

/**
 * A component of its own because hooks may not follow the early returns above; here the level is
 * known to be primary.
 */
function MonthOfClass({ schoolClass, level }: { schoolClass: ActiveClass; level: PrimaryLevel }) {
  const { value: programme, failure, retry } = useProgramme(level);
  // Checked before the failure, so a programme that is at hand is shown even if loading reports an
  // error.
  if (programme) return <MonthEditor {...{ header, schoolClass, level, programme }} />;
  return (
    <Page header={header}>
      <LoadingOrErrorPanel message={failure} onRetry={retry} />
    </Page>
  );
}
