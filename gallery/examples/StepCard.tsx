/*
 * Draws the card twice: first numbered by `step`, with a help handler that does nothing, then
 * headed by an icon, with an accent chip as its action.
 */
import { CalendarDays } from 'lucide';
import { AccentChip } from '../../src/ui/texts/AccentChip';
import { StepCard } from '../../src/ui/cards/StepCard';

export default () => (
  <>
    <StepCard step={1} title="Choisir la leçon" subtitle="Niveau, discipline et séance" onHelp={() => {}}>
      <p className="emphasis">Le contenu de l'étape</p>
    </StepCard>
    <StepCard
      icon={CalendarDays}
      title="Semaine"
      subtitle="Du 5 au 9 octobre"
      action={<AccentChip text="Semaine 04" />}
    >
      <p className="emphasis">Le contenu de l'étape</p>
    </StepCard>
  </>
);
