/*
 * Offers the monthly report as the one document of this tab. The card only describes the report
 * and opens its route, handing over the whole direction it was given; nothing is fetched or
 * produced here, and being offline makes no difference to it.
 */
import { routes } from '../../../routes';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import css from '../home/home.module.css';
import type { DirectorTabProps } from '../home/tabs';

/** What the director writes and prints. */
export function DirectorDocumentsTab({ direction }: DirectorTabProps) {
  const { navigator } = useRoute();
  return (
    <SectionCard
      title="Rapport mensuel du directeur"
      subtitle={frenchSpaces(
        'Préparez le rapport administratif du mois : effectifs, personnel et établissement déjà préremplis, brouillon enregistré même sans connexion, finalisation, archives, PDF et Word.',
      )}
    >
      <div className={css.buttons}>
        <TextButton
          look="filled"
          label="Ouvrir"
          onTap={() => navigator.open(routes.monthlyReports, { direction })}
          testId="ouvrir_rapport_mensuel"
        />
      </div>
    </SectionCard>
  );
}
