/*
 * Opens the module for the class it is given, in two steps: first the school class is resolved,
 * then its module is loaded and handed to `ModuleHome`. Without a class, a page says so instead.
 */
import type { ForClass } from '../../../core/activeClass';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { NoActiveClass, useSchoolClass } from '../../schools';
import { ModuleHome } from './ModuleHome';
import { useOpenedModule } from './useOpenedModule';

/** The remediation module of a class. */
export default function PnapasHomeScreen({ discipline, ...given }: ForClass & { discipline?: string }) {
  const schoolClass = useSchoolClass(given);
  if (schoolClass) return <OpenedModule classId={schoolClass.classId} discipline={discipline} />;
  return (
    <Page header={<ScreenHeader title="PNAPAS" />}>
      <NoActiveClass />
    </Page>
  );
}

/**
 * A component of its own, so that `useOpenedModule` runs only once there is a class id.
 */
function OpenedModule({ classId, discipline }: { classId: string; discipline: string | undefined }) {
  const { value: opened, failure, retry } = useOpenedModule(classId);
  // A discipline asked for by the caller wins over the one the class follows.
  if (opened) return <ModuleHome context={opened.context} wanted={discipline ?? opened.discipline} />;
  return (
    <Page header={<ScreenHeader title="PNAPAS" />}>
      <LoadingOrErrorPanel message={failure} onRetry={retry} />
    </Page>
  );
}
