import { Hourglass } from 'lucide-react';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { EmptyState } from '../../ui/states/EmptyState';

/** Stands at every destination that is not built yet. */
export default function LaterScreen() {
  return (
    <Page header={<PageHeader title="Bientôt disponible" showBack />}>
      <EmptyState
        icon={Hourglass}
        message="Cet écran n'est pas encore prêt. Il arrivera avec une prochaine mise à jour de l'application."
      />
    </Page>
  );
}
