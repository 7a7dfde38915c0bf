/*
 * Shows the second step, in which each column in use gets a week of the programme and, if wanted,
 * its dates. Weeks are reported by index, because the parent may have to ask before it replaces
 * texts. Dates are changed directly, by handing the parent a function from the old distribution to
 * the new one. The warnings are worked out anew on each render from the columns and the programme.
 */
import { CalendarDays, Info, Pencil } from 'lucide';
import { useApp } from '../../app';
import { formatShortDate, twoDigits } from '../../core/days';
import { plannedDays } from '../../core/schoolYears';
import { StepCard } from '../../ui/cards/StepCard';
import { tintAt, tintPaleColor, tintStrongColor } from '../../ui/tints';
import { pickDateRange, type DayRange } from '../../ui/dates/pickers';
import { Select } from '../../ui/fields/Select';
import { AppIcon } from '../../ui/icons/AppIcon';
import { TextButton } from '../../ui/TextButton';
import { useTap } from '../../ui/useTap';
import { weekLabel, weekNumberOf, type LevelProgramme } from '../programme';
import { Banner } from './Banner';
import {
  highestWeek,
  proposedDates,
  usedColumns,
  withDates,
  withoutDates,
  type Distribution,
  type WeekColumn,
} from './distribution';
import { explain } from '../../ui/help/explain';
import css from './WeeksCard.module.css';

interface WeeksCardProps {
  distribution: Distribution;
  programme: LevelProgramme;
  /**
   * The index counts from 0 and the week from 1.
   */
  onWeek: (index: number, week: number) => void;
  /**
   * Takes a function rather than a finished distribution, so a change made after a wait applies to
   * the state of that moment.
   */
  onChange: (change: (before: Distribution) => Distribution) => void;
}

/** Which week of the programme each column holds, and its dates. */
export function WeeksCard({ distribution, programme, onWeek, onChange }: WeeksCardProps) {
  const app = useApp();
  // Hidden columns are left out, so they cause neither a tile nor a warning. They come first to
  // last, so an index here is also one in distribution.columns.
  const columns = usedColumns(distribution);
  // Turned into numbers, since the programme names its weeks by label while the columns hold
  // numbers.
  const missing = new Set(programme.missingWeeks.map(weekNumberOf));
  // Two columns can hold the same week, as at the end of the programme (27, 28, 29, 30, 30); the
  // set names it once in the warning.
  const without = [...new Set(columns.map(({ week }) => week).filter((week) => missing.has(week)))].map(weekLabel);
  const chooseDates = async (index: number) => {
    const today = app.platform.clock.today();
    // The column's own dates or, without them, those of the column before moved on by a week;
    // undefined when neither has any.
    const initial = proposedDates(distribution, index);
    const dates = await pickDateRange(app.navigator, {
      ...plannedDays(today, initial?.first),
      today,
      initial,
      help: `Dates de la colonne ${index + 1}`,
      confirm: 'Valider',
    });
    // Nothing changes when the picker gives no dates. Otherwise the later columns without dates
    // are filled too: 5 to 9 October in column 1 puts 12 to 16 October in an empty column 2.
    if (dates) onChange((before) => withDates(before, index, dates));
  };
  return (
    <StepCard
      step={2}
      title="Organisation des semaines"
      subtitle="Associez une semaine du programme à chaque colonne."
      onHelp={() => explain(app.navigator, 'Organisation des semaines', help)}
    >
      <div className={css.columns}>
        {columns.map((column, index) => (
          <ColumnTile
            key={index}
            column={column}
            index={index}
            weeks={highestWeek(programme)}
            onWeek={(week) => onWeek(index, week)}
            onDates={() => chooseDates(index)}
          />
        ))}
      </div>
      {distribution.notice && <Banner text={distribution.notice} />}
      {without.length > 0 && (
        <Banner
          warning
          text={`Non fournie${without.length > 1 ? 's' : ''} dans le document officiel : ${without.join(', ')}. Ces colonnes restent à renseigner.`}
        />
      )}
      {columns.some(({ dates }) => dates) && (
        <div className={css.clear}>
          <TextButton label="Effacer les dates" onTap={() => onChange(withoutDates)} />
        </div>
      )}
      <p className={css.note}>
        <AppIcon icon={Info} size={18} />
        <span>{note}</span>
      </p>
    </StepCard>
  );
}

/**
 * The last sentence describes withDates, which leaves alone the later columns that already have
 * dates; both have to change together.
 */
const help =
  "Chaque colonne du document reçoit le contenu d'une semaine du programme. Les dates sont facultatives : sans date, des pointillés sont imprimés. Choisir les dates d'une colonne propose les suivantes, une semaine plus tard chacune.";
/**
 * Tells the teacher the order that distributionOf follows: the calendar first, then the weeks
 * after the last distribution.
 */
const note =
  "Les semaines et les dates sont proposées d'après le calendrier scolaire (congés exclus), sinon à la suite de votre dernière répartition. Changer une semaine remplace le contenu de sa colonne. Dates non saisies : pointillés sur le document.";

interface ColumnTileProps {
  column: WeekColumn;
  index: number;
  /** As many has the programme. */
  weeks: number;
  /**
   * Gets the number of a week from 1 up to the highest that the programme names, as the options
   * are built from it.
   */
  onWeek: (week: number) => void;
  onDates: () => Promise<void>;
}
/**
 * Draws one column and keeps no state; its index gives the tint, the number on the badge and the
 * test ids, the last of which count from 0.
 */
function ColumnTile({ column: { week, dates }, index, weeks, onWeek, onDates }: ColumnTileProps) {
  const tint = tintAt(index);
  const choose = useTap(onDates);
  return (
    <div className={css.column} data-testid={`colonne_${index}`}>
      <span className={css.badge} style={{ background: tintPaleColor(tint), color: tintStrongColor(tint) }}>
        {index + 1}
      </span>
      <Select
        name={`Semaine de la colonne ${index + 1}`}
        options={Array.from({ length: weeks }, (_, at) => ({ value: at + 1, label: `Semaine ${twoDigits(at + 1)}` }))}
        value={week}
        onChange={onWeek}
      />
      <button type="button" className={css.dates} data-chosen={!!dates} onClick={choose} data-testid={`dates_${index}`}>
        <AppIcon icon={CalendarDays} size={18} />
        <span className={css.range}>{dates ? rangeText(dates) : 'Dates à saisir'}</span>
        <AppIcon icon={Pencil} size={16} />
      </button>
    </div>
  );
}

/**
 * For 2026-10-05 to 2026-10-09 it gives "Du 05/10/26 au 09/10/26".
 */
const rangeText = ({ first, last }: DayRange) => `Du ${formatShortDate(first)} au ${formatShortDate(last)}`;
