/*
 * Supplies the text behind a help button: one constant holds the title and the ordered steps, and
 * the component spreads it into the shared button, so its keys have to be that button's prop
 * names.
 */
import { ScreenHelpButton } from '../../help';

const space = {
  title: 'Espace Directeur',
  steps: [
    "Un directeur demande d'abord le rôle Directeur (nom officiel de l'établissement) ; la demande est confirmée par le concepteur.",
    "Le directeur crée ensuite le code de l'établissement et le transmet à ses enseignants.",
    'Les onglets montrent les classes rattachées, les enseignants, la liste nominative du personnel et les documents (rapport mensuel…).',
    "Vous changez d'école ? Écrivez au service client (« Réglages », « Nous contacter ») : vous pourrez ensuite demander le rôle pour la nouvelle.",
  ],
};

/** What the director's space is. */
export const DirectorHelp = () => <ScreenHelpButton {...space} />;
