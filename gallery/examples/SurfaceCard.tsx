/*
 * Draws the card plain, then compact with a tap handler, then with a colour, radius and padding
 * given.
 */
import { SurfaceCard } from '../../src/ui/cards/SurfaceCard';

export default () => (
  <>
    <SurfaceCard>Une carte</SurfaceCard>
    <SurfaceCard compact onTap={() => {}}>
      Une carte compacte qui se touche
    </SurfaceCard>
    <SurfaceCard colour="var(--warm-container)" radius={14} padding="8px 20px">
      Une couleur et des marges données
    </SurfaceCard>
  </>
);
