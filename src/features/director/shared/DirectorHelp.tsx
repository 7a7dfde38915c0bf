import { CircleQuestionMark } from 'lucide-react';
import { routes } from '../../../routes';
import { IconButton } from '../../../ui/IconButton';
import { useRoute } from '../../../ui/navigator';

const steps = [
  "Un directeur demande d'abord le rôle Directeur (nom officiel de l'établissement) ; la demande est confirmée par le concepteur.",
  "Le directeur crée ensuite le code de l'établissement et le transmet à ses enseignants.",
  'Les onglets montrent les classes rattachées, les enseignants, la liste nominative du personnel et les documents (rapport mensuel…).',
];

export function DirectorHelp() {
  const { navigator } = useRoute();
  const help = async () => {
    const { showHelpPanel } = await import('../../../ui/help/HelpPanel');
    if (await showHelpPanel(navigator, { title: 'Espace Directeur', steps })) void navigator.open(routes.help);
  };
  return <IconButton icon={CircleQuestionMark} label="Aide" onTap={help} />;
}
