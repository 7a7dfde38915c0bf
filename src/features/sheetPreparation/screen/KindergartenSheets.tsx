import { Blocks } from 'lucide-react';
import { useApp } from '../../../app';
import type { KindergartenLevel } from '../../../core/levels';
import { routes } from '../../../routes';
import { BigButton } from '../../../ui/BigButton';
import { EmptyState } from '../../../ui/states/EmptyState';

/** The kindergarten has its own way to prepare sheets. */
export function KindergartenSheets({ section }: { section: KindergartenLevel }) {
  const { navigator } = useApp();
  const open = () => navigator.open(routes.kindergarten, { section, tab: 'preparer' });
  return (
    <EmptyState
      icon={Blocks}
      message={`Les fiches de ${section} se préparent dans la maternelle.`}
      action={<BigButton icon={Blocks} label="Ouvrir la maternelle" onTap={open} />}
    />
  );
}
