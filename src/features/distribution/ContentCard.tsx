/*
 * Lets a month's texts be corrected section by section and week by week. The card itself holds
 * only which sections are open; the texts belong to the parent's distribution. What is typed goes
 * up through onType with the column's position and the section's key, and comes back as new props.
 * A closed section does not render its fields at all.
 */
import { ArrowDown, ArrowUp, ChevronDown, ChevronUp } from 'lucide';
import { memo, useState } from 'react';
import { formatShortDate } from '../../core/days';
import { textLengths } from '../../core/textLengths';
import { StepCard } from '../../ui/cards/StepCard';
import { tintAt, tintStrongColor } from '../../ui/tints';
import { TextField } from '../../ui/fields/TextField';
import { AppIcon } from '../../ui/icons/AppIcon';
import { TextButton } from '../../ui/TextButton';
import { disciplineIcon, weekLabel } from '../programme';
import css from './ContentCard.module.css';
import { usedColumns, type Distribution, type WeekColumn } from './distribution';
import { sectionsForLevel, type DistributionSection } from './sections';

/**
 * The column is a position in the list that usedColumns returns, not the number of a week.
 */
type OnType = (column: number, section: string, text: string) => void;

interface ContentCardProps {
  distribution: Distribution;
  level: string;
  onType: OnType;
  /** A section was opened. */
  onOpened: () => void;
}

/** Every text of the document, to be corrected before it is made. */
export function ContentCard({ distribution, level, onType, onOpened }: ContentCardProps) {
  // Holds keys, not positions: when the level changes, sections that remain stay open, and keys
  // without a section match nothing.
  const [opened, setOpened] = useState<ReadonlySet<string>>(new Set());
  const columns = usedColumns(distribution);
  // Worked out anew at each render from the level and the weeks in use, so allOpen is tested
  // against the sections now shown, not those opened earlier.
  const sections = sectionsForLevel(level, columns.map(({ week }) => week)); // prettier-ignore
  const allOpen = sections.every(({ key }) => opened.has(key));
  // Serves one section and all of them alike. With a and b open, opening b and c gives a, b, c,
  // and closing b leaves a.
  const toggle = (keys: readonly string[], close: boolean) => {
    // A new Set each time: React would skip the render if it were handed the same object again.
    setOpened(new Set(close ? [...opened].filter((key) => !keys.includes(key)) : [...opened, ...keys]));
    // Called once per tap, even when that tap opens all sections, and not on closing.
    if (!close) onOpened();
  };
  return (
    <StepCard
      step={3}
      title="Contenu du mois"
      subtitle="Modifiez les textes avant la génération."
      action={
        <TextButton
          icon={allOpen ? ArrowUp : ArrowDown}
          label={allOpen ? 'Tout réduire' : 'Tout développer'}
          onTap={() => toggle(sections.map(({ key }) => key), allOpen)} // prettier-ignore
          testId="tout_developper"
        />
      }
    >
      {sections.map((section, position) => (
        <SectionTexts
          key={section.key}
          section={section}
          position={position}
          columns={columns}
          open={opened.has(section.key)}
          onToggle={() => toggle([section.key], opened.has(section.key))}
          onType={onType}
        />
      ))}
    </StepCard>
  );
}

interface SectionTextsProps {
  section: DistributionSection;
  position: number;
  columns: readonly WeekColumn[];
  open: boolean;
  onToggle: () => void;
  onType: OnType;
}
/**
 * The joined lines give the title, from which the icon and the fields' names are derived too. The
 * tint follows the position, so it shifts when the sections before it change.
 */
function SectionTexts({ section: { key, lines }, position, columns, open, onToggle, onType }: SectionTextsProps) {
  const title = lines.join(' ');
  return (
    <section className={css.section}>
      <h3>
        <button
          type="button"
          className={css.header}
          aria-expanded={open}
          onClick={onToggle}
          data-testid={`section_${key}`}
        >
          <AppIcon icon={disciplineIcon(title)} size={26} colour={tintStrongColor(tintAt(position))} />
          <span className={css.title}>{title}</span>
          <AppIcon icon={open ? ChevronUp : ChevronDown} size={22} colour="var(--text-muted)" />
        </button>
      </h3>
      {open &&
        columns.map(({ week, dates, texts }, index) => (
          <div key={index} className={css.week}>
            <h4 className={css.heading}>
              {weekLabel(week)}
              {dates && `  ·  ${formatShortDate(dates.first)} – ${formatShortDate(dates.last)}`}
            </h4>
            <WeekText
              name={`${title}, ${weekLabel(week).toLowerCase()}`}
              column={index}
              section={key}
              text={texts[key] ?? ''}
              onType={onType}
            />
          </div>
        ))}
    </section>
  );
}

/**
 * The field's height follows its text: one line more than it has, from 2 up to 8. An empty text
 * gets 2 lines, one of four lines gets 5, one of ten gets 8.
 */
interface WeekTextProps {
  name: string;
  column: number;
  section: string;
  text: string;
  /**
   * Has to stay the same function between renders; a new one each time would make memo redraw all
   * open fields at every keystroke.
   */
  onType: OnType;
}
/** Drawn again only when its own text changes: a month has up to 70. */
const WeekText = memo(({ name, column, section, text, onType }: WeekTextProps) => (
  <TextField
    name={name}
    value={text}
    onChange={(typed) => onType(column, section, typed)}
    hint="À renseigner"
    capitals="sentences"
    longest={textLengths.page}
    lines={Math.min(8, Math.max(2, text.split('\n').length + 1))}
    testId={`texte_${section}_${column}`}
  />
));
// The function inside memo is anonymous, so the name for React's tools is set by hand.
WeekText.displayName = 'WeekText';
