/*
 * Offers a button that starts the creation of a separate remediation class with the props of the
 * screen around it.
 */
import { School } from 'lucide';
import { useApp } from '../../../app';
import { BigButton } from '../../../ui/BigButton';
import type { ModuleScreenProps } from '../module/ModulePage';

export function LevelGroupClassButton(given: ModuleScreenProps & { organisation: string | undefined }) {
  const app = useApp();
  // Imported at the tap, so the creation flow isn't loaded merely to show the button.
  const create = async () => (await import('./createLevelGroupClass')).createLevelGroupClass(app, given);
  return (
    <BigButton
      secondary
      icon={School}
      label="Créer une classe de remédiation"
      onTap={create}
      testId="creer_classe_remediation"
    />
  );
}
