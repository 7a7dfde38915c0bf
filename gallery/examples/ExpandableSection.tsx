/*
 * Shows two expandable cards: one starts open and has an icon and a subtitle, the other has just a
 * title and relies on the default starting state.
 */
import { BookOpen } from 'lucide';
import { ExpandableSection } from '../../src/ui/cards/ExpandableSection';

export default () => (
  <>
    <ExpandableSection asCard startExpanded icon={BookOpen} title="Français" subtitle="6 leçons">
      <p className="body-text">Lecture, expression écrite, grammaire.</p>
    </ExpandableSection>
    <ExpandableSection asCard title="Mathématiques">
      <p className="body-text">Numération, mesure, géométrie.</p>
    </ExpandableSection>
  </>
);
