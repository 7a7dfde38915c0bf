/*
 * Draws one week as a card: a heading that opens it, and below it the lessons of each entry. It
 * keeps no state of its own; what is open comes from the shared set, and taps go back as keys of
 * that set. During a search the set is passed over and the headings can't be tapped.
 */
import { CalendarDays } from 'lucide';
import type { Ref } from 'react';
import type { ActiveClass } from '../../core/activeClass';
import type { Level } from '../../core/levels';
import { counted } from '../../core/numbers';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { tintAt, tints } from '../../ui/tints';
import { EntryLessons } from './EntryLessons';
import { OpeningLine } from './OpeningLine';
import css from './WeekCard.module.css';
import type { WeekGroup } from './weeks';

interface WeekCardProps {
  ref?: Ref<HTMLElement> | undefined;
  week: WeekGroup;
  schoolClass: ActiveClass;
  level: Level;
  /** It is the one that is prepared now. */
  current: boolean;
  /** A search opens all that it finds. */
  searching: boolean;
  /** Weeks by their label, entries by `Semaine 03|2`. */
  opened: ReadonlySet<string>;
  onToggle: (key: string) => void;
}

export function WeekCard({ ref, week, schoolClass, level, current, searching, opened, onToggle }: WeekCardProps) {
  const { label, entries, missing } = week;
  // A missing week stays closed even during a search.
  const open = !missing && (searching || opened.has(label));
  const lessons = entries.reduce((sum, entry) => sum + entry.lessons.length, 0);
  // Week 1 takes the tint at 0, and the tints begin anew after the last. Adding the length first
  // keeps week 0 from giving -1; it takes the last tint instead.
  const tint = missing ? 'peche' : tintAt((week.number - 1 + tints.length) % tints.length);
  // Undefined leaves out the chip, so a week that is there but has no lessons does not show a
  // zero.
  const count = missing ? 'Non fourni' : lessons > 0 ? counted(lessons, 'leçon') : undefined;
  return (
    <section ref={ref} className={css.week} data-testid={`semaine_${label}`}>
      <SurfaceCard compact padding="8px 12px">
        <h3>
          <OpeningLine
            icon={CalendarDays}
            tint={tint}
            name={label}
            current={current}
            count={count}
            open={open}
            onToggle={missing || searching ? undefined : () => onToggle(label)}
          />
        </h3>
        {open &&
          entries.map((entry, index) => (
            <EntryLessons
              key={index}
              entry={entry}
              tint={tintAt(index)}
              schoolClass={schoolClass}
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
