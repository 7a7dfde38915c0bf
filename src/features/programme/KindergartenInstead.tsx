import type { ComponentProps } from 'react';
import { routes } from '../../routes';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { useLoaded } from '../../ui/states/useLoaded';

/** The kindergarten plans its year in its own module, whose screen stands in for that of the primary school. */
export function KindergartenInstead(given: ComponentProps<Awaited<ReturnType<typeof routes.kindergarten.load>>>) {
  const { value: Screen, failure, retry } = useLoaded(() => routes.kindergarten.load());
  if (Screen) return <Screen {...given} />;
  return (
    <Page header={<PageHeader showBack title="Maternelle" />}>
      <LoadingOrErrorPanel message={failure && "Cet écran n'a pas pu être chargé."} onRetry={retry} />
    </Page>
  );
}
