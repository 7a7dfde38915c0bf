/*
 * Stacks three hub rows in a card with no padding. They cover a plain tappable row, one with a
 * count of 120, and one without a handler, whose subtitle says it is unavailable.
 */
import { Bell, Building, Palette } from 'lucide';
import { HubRow } from '../../src/ui/cards/HubRow';
import { SurfaceCard } from '../../src/ui/cards/SurfaceCard';

export default () => (
  <SurfaceCard padding={0}>
    <HubRow
      icon={Building}
      tint="vert"
      title="Établissement actif"
      subtitle="EPP Les Rôniers 1 · 2026-2027"
      onTap={() => {}}
    />
    <HubRow icon={Bell} tint="rose" title="Notifications" subtitle="Messages reçus" count={120} onTap={() => {}} />
    <HubRow icon={Palette} tint="lavande" title="Apparence" subtitle="Indisponible hors connexion" />
  </SurfaceCard>
);
