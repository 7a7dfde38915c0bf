import { CalendarDays, ChevronDown, ChevronUp } from 'lucide-react';
import type { Level } from '../../core/levels';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { tintAt, tints } from '../../ui/colors';
import { AccentIconTile } from '../../ui/icons/AccentIconTile';
import { AppIcon } from '../../ui/icons/AppIcon';
import { AccentChip } from '../../ui/texts/AccentChip';
import { EntryLessons } from './EntryLessons';
import css from './WeekCard.module.css';
import type { ProgrammeWeek } from './weeks';

interface WeekCardProps {
  week: ProgrammeWeek;
  level: Level;
  /** A search opens all that it finds. */
  searching: boolean;
  /** Weeks by their label, entries by `Semaine 03|2`. */
  opened: ReadonlySet<string>;
  onToggle: (key: string) => void;
}

export function WeekCard({ week, level, searching, opened, onToggle }: WeekCardProps) {
  const { label, entries, missing } = week;
  const open = !missing && (searching || opened.has(label));
  const lessons = entries.reduce((sum, entry) => sum + entry.lessons.length, 0);
  const tint = missing ? 'peche' : tintAt((week.number - 1 + tints.length) % tints.length);
  const header = (
    <>
      <AccentIconTile icon={CalendarDays} tint={tint} size={40} />
      <span className={css.texts}>
        <span className="title">{label}</span>
        {missing ? (
          <AccentChip text="Non fourni" tint={tint} />
        ) : (
          lessons > 0 && <AccentChip text={`${lessons} leçon${lessons > 1 ? 's' : ''}`} tint={tint} />
        )}
      </span>
    </>
  );
  return (
    <section className={css.week} data-testid={`semaine_${label}`}>
      <SurfaceCard compact padding={0}>
        {missing || searching ? (
          <h3 className={css.header}>{header}</h3>
        ) : (
          <h3>
            <button type="button" className={css.tappable} aria-expanded={open} onClick={() => onToggle(label)}>
              {header}
              <AppIcon icon={open ? ChevronUp : ChevronDown} colour="var(--text-muted)" />
            </button>
          </h3>
        )}
        {open &&
          entries.map((entry, index) => (
            <EntryLessons
              key={index}
              entry={entry}
              tint={tintAt(index)}
              level={level}
              week={week.number}
              expanded={searching || opened.has(`${label}|${index}`)}
              onToggle={searching ? undefined : () => onToggle(`${label}|${index}`)}
              testId={`entree_${label}_${index}`}
            />
          ))}
      </SurfaceCard>
    </section>
  );
}
