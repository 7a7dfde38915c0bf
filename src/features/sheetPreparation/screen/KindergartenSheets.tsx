import { Blocks } from 'lucide-react';
import { useApp } from '../../../app';
import { isReady, routes } from '../../../routes';
import { BigButton } from '../../../ui/BigButton';
import { EmptyState } from '../../../ui/states/EmptyState';

/** The kindergarten has its own way to prepare sheets. */
export function KindergartenSheets({ level }: { level: string }) {
  const { navigator } = useApp();
  return (
    <EmptyState
      icon={Blocks}
      message={`Les fiches de ${level} se préparent dans la maternelle.`}
      action={
        isReady(routes.kindergarten) && (
          <BigButton
            icon={Blocks}
            label="Ouvrir la maternelle"
            onTap={() => navigator.open(routes.kindergarten, { tab: 'preparer' })}
          />
        )
      }
    />
  );
}
