import { useState } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { useNotifier } from '../../../ui/navigator';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { activeClass, NoActiveClass } from '../../schools';
import { ModuleHome } from './ModuleHome';
import { useOpenedModule } from './useOpenedModule';

/** The remediation module of the class given, or of the active one. */
export default function PnapasHomeScreen({ discipline, ...given }: Partial<ActiveClass> & { discipline?: string }) {
  const active = useNotifier(useApp().service(activeClass).activeClassNotifier);
  // the class stays while this screen is open, also where another one is opened from it
  const [classId] = useState(given.classId ?? active?.classId);
  if (classId) return <OpenedModule classId={classId} discipline={discipline} />;
  return (
    <Page header={<ScreenHeader title="PNAPAS" />}>
      <NoActiveClass />
    </Page>
  );
}

function OpenedModule({ classId, discipline }: { classId: string; discipline: string | undefined }) {
  const { value: context, failure, retry } = useOpenedModule(classId);
  if (context) return <ModuleHome context={context} wanted={discipline} />;
  return (
    <Page header={<ScreenHeader title="PNAPAS" />}>
      <LoadingOrErrorPanel message={failure} onRetry={retry} />
    </Page>
  );
}
