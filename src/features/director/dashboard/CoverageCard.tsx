import { directorErrorText } from '../../../api/directorApi';
import { useApp } from '../../../app';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { askText } from '../../../ui/dialogs/TextInputDialog';
import { useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { directorStatus } from '../../direction';
import type { DashboardAnswer } from './dashboardAnswer';
import { coverageText } from './dashboardTexts';

interface CoverageCardProps {
  coverage: NonNullable<DashboardAnswer['couverture']>;
  offline: boolean;
  reload: () => Promise<void>;
}

/** How much of the school the attached classes are; the director tells how many there are in all. */
export function CoverageCard({ coverage, offline, reload }: CoverageCardProps) {
  const { api } = useApp().service(directorStatus);
  const { navigator, showTimedMessage } = useRoute();
  const known = typeof coverage.classes_declarees === 'number';
  const askDeclaredClasses = async () => {
    const typed = await askText(navigator, {
      title: "Nombre de classes de l'établissement",
      label: 'Toutes les classes, rattachées ou non',
      confirm: 'Enregistrer',
      keyboard: 'numeric',
      initial: known ? String(coverage.classes_declarees) : '',
    });
    if (!typed) return;
    if (!/^\d{1,4}$/.test(typed)) {
      showTimedMessage('Indiquez un nombre entier.');
      return;
    }
    await api
      .declareClassCount(Number(typed))
      .catch((failure: unknown) => showTimedMessage(directorErrorText(failure)));
    await reload();
  };
  return (
    <SurfaceCard>
      <p className="body-text">{frenchSpaces(coverageText(coverage))}</p>
      {!offline && (
        <TextButton
          label={known ? 'Modifier le nombre de classes' : 'Indiquer le nombre de classes'}
          onTap={askDeclaredClasses}
        />
      )}
    </SurfaceCard>
  );
}
