import { CalendarDays } from 'lucide';
import { useApp } from '../../app';
import type { PrimaryLevel } from '../../core/levels';
import { StepCard } from '../../ui/cards/StepCard';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { SegmentedChoice } from '../../ui/choices/SegmentedChoice';
import { Select } from '../../ui/fields/Select';
import { AppIcon } from '../../ui/icons/AppIcon';
import { useNotifier } from '../../ui/navigator';
import { activeClass, ActiveClassButton } from '../schools';
import { mostColumns, schoolMonths, type Distribution, type SchoolMonth } from './distribution';
import { explain } from '../../ui/help/explain';
import css from './MonthCard.module.css';

interface MonthCardProps {
  distribution: Distribution;
  level: PrimaryLevel;
  onMonth: (month: SchoolMonth) => void;
  onWeekCount: (count: number) => void;
}

export function MonthCard({ distribution, level, onMonth, onWeekCount }: MonthCardProps) {
  const app = useApp();
  const isActive = useNotifier(app.service(activeClass).activeClassNotifier)?.level === level;
  return (
    <StepCard
      step={1}
      title="Paramètres du mois"
      subtitle="Choisissez le niveau, le mois et le nombre de semaines."
      onHelp={() => explain(app.navigator, 'Paramètres du mois', help)}
    >
      <div className={css.fields}>
        <div className={css.field}>
          <span className={css.label}>Niveau</span>
          <ActiveClassButton text={level} showTextAsIs={!isActive} />
        </div>
        <div className={css.field}>
          <span className={css.label}>Mois</span>
          <Select
            name="Mois"
            icon={CalendarDays}
            options={schoolMonths.map((value) => ({ value, label: value }))}
            value={distribution.month}
            onChange={onMonth}
            testId="mois"
          />
        </div>
        <div className={css.wide}>
          <span className={css.label}>Nombre de semaines</span>
          <SegmentedChoice
            label="Nombre de semaines"
            height={50}
            options={Array.from({ length: mostColumns }, (_, index) => ({
              value: index + 1,
              label: String(index + 1),
            }))}
            value={distribution.weekCount}
            onChange={onWeekCount}
          />
        </div>
      </div>
    </StepCard>
  );
}

const help =
  "Le niveau choisit le programme utilisé. Le mois s'imprime en tête du document. Le nombre de semaines est celui des semaines de classe du mois d'après le calendrier scolaire (les semaines de congés sont retirées) ; vous pouvez le changer.";

interface MonthSummaryProps {
  distribution: Distribution;
  level: PrimaryLevel;
  onOpen: () => void;
}
/** The parameters on one line; a tap brings them back. */
export const MonthSummary = ({ distribution: { month, weekCount }, level, onOpen }: MonthSummaryProps) => (
  <SurfaceCard compact padding="12px 14px" onTap={onOpen} testId="parametres_resumes">
    <span className={css.summary}>
      <AppIcon icon={CalendarDays} size={22} colour="var(--accent)" />
      <span className={css.texts}>{`${month}  ·  ${level}  ·  ${weekCount} semaines`}</span>
      <strong className={css.change}>Modifier</strong>
    </span>
  </SurfaceCard>
);
