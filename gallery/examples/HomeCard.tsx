/*
 * Shows the home page cards: a tappable card, a section holding a card without a handler, and two
 * activity tiles. The first tile carries a second action, quickAdd, with its own label and
 * handler; the other is marked soon although it still receives an onTap.
 */
import { Soup, Volleyball, Wrench } from 'lucide';
import { ActivityTile } from '../../src/ui/cards/ActivityTile';
import { HomeCard } from '../../src/ui/cards/HomeCard';
import { HomeSection } from '../../src/ui/cards/HomeSection';

export default () => (
  <>
    <HomeCard onTap={() => {}}>
      <span style={{ display: 'block', padding: 14 }}>Carte de l'accueil</span>
    </HomeCard>
    <HomeSection icon={Wrench} title="Outils pédagogiques" link="Voir tout" onLink={() => {}} onToggleHidden={() => {}}>
      <HomeCard>Ce que la rubrique montre</HomeCard>
    </HomeSection>
    <ActivityTile
      icon={Soup}
      tint="vert"
      title="Cantine"
      subtitle="Rapport mensuel des stocks de vivres"
      onTap={() => {}}
      quickAdd={{ label: 'Saisir les rationnaires du jour', onTap: () => {} }}
    />
    <ActivityTile soon icon={Volleyball} tint="bleu" title="Sport et loisirs" onTap={() => {}} />
  </>
);
