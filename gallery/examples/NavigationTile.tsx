/*
 * Shows two navigation tiles, one plain and one marked warm. The second has a much longer
 * subtitle, to see how the tile copes with wrapping text.
 */
import { ClipboardCheck, Gift } from 'lucide';
import { NavigationTile } from '../../src/ui/cards/NavigationTile';

export default () => (
  <>
    <NavigationTile
      icon={ClipboardCheck}
      title="Registre d'appel"
      subtitle="Présences du jour et du mois"
      onTap={() => {}}
    />
    <NavigationTile
      warm
      icon={Gift}
      title="Inviter des collègues"
      subtitle="Partagez l'application avec les enseignants de votre école et de votre secteur"
      onTap={() => {}}
    />
  </>
);
