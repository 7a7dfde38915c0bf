/*
 * Shows the class and the period of the timetable on display as two tiles that open a choice. The
 * class tile leads to the dialog of the active class, while the period tile opens a sheet and
 * reports the answer through `onChoosePeriod`. Nothing is remembered here: the current period is
 * read from the timetable itself.
 */
import { CalendarRange, ChevronDown, GraduationCap } from 'lucide';
import { useApp } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { ChoiceSheet } from '../../ui/dialogs/ChoiceSheet';
import { AppIcon, type Icon } from '../../ui/icons/AppIcon';
import { useTap, type Tap } from '../../ui/useTap';
import { showActiveClassDialog, useClassLabel } from '../schools';
import type { Timetable } from './timetable';
import css from './TimetableChoice.module.css';

interface TimetableChoiceProps {
  schoolClass: ActiveClass;
  timetable: Timetable;
  /**
   * `null` stands for a timetable of the whole year. With fewer than two entries there is nothing
   * to choose, and the period tile is left out.
   */
  periods: readonly (string | null)[];
  onChoosePeriod: (period: string | null) => void;
}

/** Which timetable is shown: for which class and, where there are several, its part of the year. */
export function TimetableChoice({ schoolClass, timetable, periods, onChoosePeriod }: TimetableChoiceProps) {
  const app = useApp();
  const { niveau, variante } = timetable;
  const choosePeriod = async () => {
    const chosen = await app.navigator.show<string | null>(
      <ChoiceSheet
        icon={CalendarRange}
        title="Choisir une période"
        subtitle={`Emploi du temps du ${niveau}`}
        options={periods.map((value) => ({ value, label: periodName(value) }))}
        current={variante}
      />,
    );
    // Compared with undefined and not tested for truth, because `null` is a real answer: the whole
    // year. Undefined means that the sheet gave no choice, and the period stays.
    if (chosen !== undefined) onChoosePeriod(chosen);
  };
  return (
    <div className={css.choice}>
      <SelectorTile
        icon={GraduationCap}
        label="Classe"
        value={useClassLabel(schoolClass)}
        onTap={() => showActiveClassDialog(app, schoolClass)}
      />
      {periods.length > 1 && <SelectorTile label="Période" value={periodName(variante)} onTap={choosePeriod} />}
    </div>
  );
}

/** `Semaines 1 - 8` is parted after its first word only. */
const periodName = (period: string | null): string => period?.replace(' - ', '\u00a0-\u00a0') ?? "Toute l'année";

/**
 * A component of its own because `useTap` is a hook: the period tile comes and goes, and a hook
 * called for it in the parent would change the number of hooks between renders.
 */
const SelectorTile = ({ icon, label, value, onTap }: { icon?: Icon; label: string; value: string; onTap: Tap }) => (
  <button type="button" className={`ink ${css.tile}`} onClick={useTap(onTap)}>
    {icon && <AppIcon icon={icon} size={30} colour="var(--accent)" />}
    <span className={css.texts}>
      <span className={css.label}>{label}</span>
      <span className={css.value}>{value}</span>
    </span>
    <AppIcon icon={ChevronDown} size={20} />
  </button>
);
