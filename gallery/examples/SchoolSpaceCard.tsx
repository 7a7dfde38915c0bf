/*
 * Shows two school cards: a complete one, and one with a long title, an empty year and no handler.
 */
import { SchoolSpaceCard } from '../../src/ui/cards/SchoolSpaceCard';

export default () => (
  <>
    <SchoolSpaceCard title="EPP Les Rôniers 1" year="2026-2027" levelText="CM1" onTap={() => {}} />
    <SchoolSpaceCard title="Groupe scolaire Félix Houphouët de Yamoussoukro Nord" year="" levelText="CE2 B" />
  </>
);
