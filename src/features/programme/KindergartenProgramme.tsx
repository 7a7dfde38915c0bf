/*
 * Draws a page that leads to the kindergarten module instead of showing a programme. The button
 * appears only when isReady accepts the route; otherwise the message stands alone.
 */
import { Blocks } from 'lucide-react';
import { useApp } from '../../app';
import { isReady, routes } from '../../routes';
import { BigButton } from '../../ui/BigButton';
import { Page } from '../../ui/pages/Page';
import { PageHeader } from '../../ui/pages/PageHeader';
import { EmptyState } from '../../ui/states/EmptyState';

/** The kindergarten plans its year in its own module. */
export function KindergartenProgramme({ title, tab }: { title: string; tab: 'programme' | 'organiser' }) {
  // The tap hands tab on as it was given, so the module opens with the same wish for programme or
  // organiser.
  const { navigator } = useApp();
  return (
    <Page header={<PageHeader showBack title={title} />}>
      <EmptyState
        icon={Blocks}
        message="Le programme et la répartition de la maternelle ont leur propre espace."
        action={
          isReady(routes.kindergarten) && (
            <BigButton
              icon={Blocks}
              label="Ouvrir la maternelle"
              onTap={() => navigator.open(routes.kindergarten, { tab })}
            />
          )
        }
      />
    </Page>
  );
}
