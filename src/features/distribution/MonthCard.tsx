/*
 * Renders the first step of a monthly plan, where the month and the number of weeks are chosen,
 * and the one-line form that stands in for it once a content is open. Both draw what the
 * distribution they are given says and keep no state of their own. A choice goes out through a
 * callback, and it shows when the parent renders again with a changed distribution.
 */
import { CalendarDays } from 'lucide';
import { useApp } from '../../app';
import { counted } from '../../core/numbers';
import type { ActiveClass } from '../../core/activeClass';
import { StepCard } from '../../ui/cards/StepCard';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { SegmentedChoice } from '../../ui/choices/SegmentedChoice';
import { Select } from '../../ui/fields/Select';
import { AppIcon } from '../../ui/icons/AppIcon';
import { SchoolClassChip, useClassLabel } from '../schools';
import { mostColumns, schoolMonths, type Distribution, type SchoolMonth } from './distribution';
import { explain } from '../../ui/help/explain';
import css from './MonthCard.module.css';

interface MonthCardProps {
  distribution: Distribution;
  schoolClass: ActiveClass;
  /**
   * The parent may put a question to the teacher before it accepts the month; until it does, the
   * select goes on showing distribution.month.
   */
  onMonth: (month: SchoolMonth) => void;
  /**
   * Gets a count from 1 to 5, for the choices are built from mostColumns, which is also the number
   * of columns that a distribution holds.
   */
  onWeekCount: (count: number) => void;
}

export function MonthCard({ distribution, schoolClass, onMonth, onWeekCount }: MonthCardProps) {
  const app = useApp();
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
          <SchoolClassChip schoolClass={schoolClass} />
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

/**
 * Declared below the component that uses it; this works because it is read on a tap, after the
 * whole module has been evaluated.
 */
const help =
  "Le niveau choisit le programme utilisé. Le mois s'imprime en tête du document. Le nombre de semaines est celui des semaines de classe du mois d'après le calendrier scolaire (les semaines de congés sont retirées) ; vous pouvez le changer.";

interface MonthSummaryProps {
  distribution: Distribution;
  schoolClass: ActiveClass;
  /**
   * The tap belongs to the whole card; the word "Modifier" has no handler of its own.
   */
  onOpen: () => void;
}
/** The parameters on one line; a tap brings them back. */
export const MonthSummary = ({ distribution: { month, weekCount }, schoolClass, onOpen }: MonthSummaryProps) => (
  <SurfaceCard compact padding="12px 14px" onTap={onOpen} testId="parametres_resumes">
    <span className={css.summary}>
      <AppIcon icon={CalendarDays} size={22} colour="var(--accent)" />
      <span
        className={css.texts}
      >{`${month}  ·  ${useClassLabel(schoolClass)}  ·  ${counted(weekCount, 'semaine')}`}</span>
      <strong className={css.change}>Modifier</strong>
    </span>
  </SurfaceCard>
);
