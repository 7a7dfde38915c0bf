import { Blocks } from 'lucide-react';
import { useApp } from '../../../app';
import type { KindergartenLevel } from '../../../core/levels';
import { routes } from '../../../routes';
import { BigButton } from '../../../ui/BigButton';
import { EmptyState } from '../../../ui/states/EmptyState';

/** The kindergarten has a programme of its own: its sheets are prepared in its module, once that has the tab for it. */
export function KindergartenSheets({ section }: { section: KindergartenLevel }) {
  const { navigator } = useApp();
  const open = () => navigator.open(routes.kindergarten, { section, tab: 'preparer' });
  return (
    <EmptyState
      icon={Blocks}
      message={`La préparation des fiches de ${section} arrivera avec une prochaine mise à jour de l'application.\nLes observations et les bilans se trouvent déjà dans la maternelle.`}
      action={<BigButton icon={Blocks} label="Ouvrir la maternelle" onTap={open} />}
    />
  );
}
