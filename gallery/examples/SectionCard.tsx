/*
 * Shows a section card with a title, a subtitle and one line of content.
 */
import { SectionCard } from '../../src/ui/cards/SectionCard';

export default () => (
  <SectionCard title="Mon établissement" subtitle="Ces informations figurent sur vos documents.">
    <p className="emphasis">EPP Les Rôniers 1</p>
  </SectionCard>
);
