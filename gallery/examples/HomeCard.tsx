import { HomeCard } from '../../src/ui/cards/HomeCard';
import { HomeScope } from '../../src/ui/cards/HomeScope';
import { SurfaceCard } from '../../src/ui/cards/SurfaceCard';

export default () => (
  <HomeScope>
    <HomeCard minHeight={72} onTap={() => {}}>
      <span style={{ display: 'block', padding: 14 }}>Carte de l'accueil</span>
    </HomeCard>
    <SurfaceCard>Une carte ordinaire sur le fond de l'accueil</SurfaceCard>
  </HomeScope>
);
