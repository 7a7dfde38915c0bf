import { CircleQuestionMark } from 'lucide-react';
import { routes } from '../../../routes';
import type { HelpPanelContent } from '../../../ui/help/HelpPanel';
import { IconButton } from '../../../ui/IconButton';
import { useRoute } from '../../../ui/navigator';

const space = {
  title: 'Espace Directeur',
  steps: [
    "Un directeur demande d'abord le rôle Directeur (nom officiel de l'établissement) ; la demande est confirmée par le concepteur.",
    "Le directeur crée ensuite le code de l'établissement et le transmet à ses enseignants.",
    'Les onglets montrent les classes rattachées, les enseignants, la liste nominative du personnel et les documents (rapport mensuel…).',
  ],
};

/** How a screen is used; without content, the director's space itself. */
export function DirectorHelp({ content = space }: { content?: HelpPanelContent }) {
  const { navigator } = useRoute();
  const help = async () => {
    const { showHelpPanel } = await import('../../../ui/help/HelpPanel');
    if (await showHelpPanel(navigator, content)) void navigator.open(routes.help);
  };
  return <IconButton icon={CircleQuestionMark} label="Aide" onTap={help} />;
}
