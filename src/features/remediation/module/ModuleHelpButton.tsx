/*
 * Shows a screen's help in a panel whose code is loaded on demand at the tap, and goes on to the
 * general help screen if the panel's result asks for it.
 */
import { Info } from 'lucide-react';
import { useApp } from '../../../app';
import { routes } from '../../../routes';
import type { HelpPanelContent } from '../../../ui/help/HelpPanel';
import { IconButton } from '../../../ui/IconButton';

/** In a header: how the screen is used. */
export function ModuleHelpButton({ help }: { help: HelpPanelContent }) {
  const { navigator } = useApp();
  const show = async () => {
    const { showHelpPanel } = await import('../../../ui/help/HelpPanel');
    if (await showHelpPanel(navigator, help)) void navigator.open(routes.help);
  };
  return <IconButton icon={Info} label="Aide" onTap={show} />;
}
