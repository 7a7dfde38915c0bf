import { Shapes } from 'lucide-react';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { EmptyState } from '../../ui/states/EmptyState';

/** The kindergarten's programme has a screen of its own. */
export const KindergartenProgramme = () => (
  <Page header={<PageHeader showBack title="Programme de cours" />}>
    <EmptyState icon={Shapes} message="Le programme de la maternelle n'est pas encore disponible." />
  </Page>
);
