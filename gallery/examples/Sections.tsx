/*
 * Shows two labelled sections, each with an icon, a title and plain text as its content.
 */
import { BookOpen, CalendarDays } from 'lucide';
import { LabelledSection } from '../../src/ui/fields/LabelledSection';

export default () => (
  <>
    <LabelledSection icon={CalendarDays} title="Semaine">
      Semaine 4
    </LabelledSection>
    <LabelledSection icon={BookOpen} title="Leçon">
      La multiplication
    </LabelledSection>
  </>
);
