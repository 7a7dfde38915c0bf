/*
 * Draws one tile with two separate actions: a tap opens the canteen's route, while the quick-add
 * action asks for today's diners on the spot.
 */
import { ClipboardCheck, Soup } from 'lucide-react';
import { useApp } from '../../../app';
import { routes } from '../../../routes';
import { ActivityTile } from '../../../ui/cards/ActivityTile';
import { HomeSection } from '../../../ui/cards/HomeSection';

/** « Gestion quotidienne » on the welcome screen: the canteen, and its diners of the day. */
export function DailyManagement() {
  const app = useApp();
  return (
    <HomeSection icon={ClipboardCheck} title="Gestion quotidienne">
      <ActivityTile
        icon={Soup}
        tint="vert"
        title="Cantine"
        subtitle="Rapport mensuel des stocks de vivres"
        onTap={() => void app.navigator.open(routes.canteen)}
        quickAdd={{
          label: 'Saisir les rationnaires du jour',
          // Imported when tapped, so drawing the tile does not itself load the entry sheet.
          onTap: async () => (await import('./quickEntry')).quickCanteenEntry(app),
        }}
        testId="carte_activite_accueil"
      />
    </HomeSection>
  );
}
