import { Hourglass } from 'lucide-react';
import type { MainTab } from '../../routes';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { EmptyState } from '../../ui/states/EmptyState';
import { MainTabs } from '../home';

/** Stands at every destination that is not built yet. */
export const LaterScreen = ({ title, tab }: { title: string; tab?: MainTab | undefined }) => (
  <Page header={<PageHeader title={title} showBack={!tab} />} footer={tab && <MainTabs current={tab} />}>
    <EmptyState
      icon={Hourglass}
      message={
        "Bientôt disponible.\nCet écran n'est pas encore prêt : il arrivera avec une prochaine mise à jour de l'application."
      }
    />
  </Page>
);
