/*
 * Offers the ready-made monthly compositions of a level on a card with a single button. A tap
 * shows a sheet of options and waits for the number picked there, counted from 1, which goes on to
 * `onOpen`. Without `onOpen` the button has no tap handler, so the sheet cannot be asked for
 * either.
 */
import { CalendarCheck, CalendarDays } from 'lucide';
import { useApp } from '../../../app';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { OptionsSheet } from '../editor/OptionsSheet';
import { monthlyNumber, ordinals } from './composition';

interface MonthlyCardProps {
  level: string;
  /** None: something else is under way. */
  onOpen: ((number: number) => Promise<void>) | undefined;
}

/** The compositions that each level has ready-made, this month's first. */
export function MonthlyCard({ level, onOpen }: MonthlyCardProps) {
  const { clock } = useApp().platform;
  const { navigator } = useRoute();
  // `getMonth` counts from 0 but `monthlyNumber` from 1: January gives 0 + 1 and so composition 4,
  // October gives 9 + 1 and so composition 1.
  const current = monthlyNumber(clock.now().getMonth() + 1);
  const choose = async () => {
    // The current number is filtered out of the rest so that it is not listed twice: with 4 the
    // order is 4, 1, 2, 3, 5 and on to 10.
    const numbers = [current, ...ordinals.map((_, index) => index + 1).filter((number) => number !== current)];
    const number = await navigator.show<number>(
      <OptionsSheet
        title={`Composition du mois · ${level}`}
        options={numbers.map((each) => ({
          value: each,
          label: `${ordinals[each - 1]} composition mensuelle`,
          ...(each === current ? { icon: CalendarCheck, detail: 'Ce mois-ci' } : { icon: CalendarDays }),
        }))}
      />,
    );
    // If the sheet yields no number, nothing is opened.
    if (number !== undefined) await onOpen?.(number);
  };
  return (
    <SectionCard
      title="Composition du mois"
      subtitle={`Les 10 compositions mensuelles du ${level}, toutes faites (texte, questions, barème et corrigé). Vous pourrez tout modifier avant l'impression.`}
    >
      <TextButton
        look="outlined"
        icon={CalendarCheck}
        label={`${ordinals[current - 1]} composition · ou une autre`}
        onTap={onOpen && choose}
        testId="composition_du_mois"
      />
    </SectionCard>
  );
}
