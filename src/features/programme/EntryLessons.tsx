/*
 * Draws one entry of a week: a heading with the count of its sessions, then a line for each lesson
 * and the references below. The parent holds the open state and hands down expanded and onToggle;
 * the component decides from them how much is drawn and whether the heading can be tapped.
 */
import type { ActiveClass } from '../../core/activeClass';
import type { Level } from '../../core/levels';
import { counted } from '../../core/numbers';
import type { Tint } from '../../ui/tints';
import { disciplineIcon } from './disciplineIcon';
import css from './EntryLessons.module.css';
import { LessonLine } from './LessonLine';
import { sessionsOfLessons } from './lessons';
import { OpeningLine } from './OpeningLine';
import { disciplineDisplayLabel, sessionCountLabel, type WeekEntry } from './weeks';

interface EntryLessonsProps {
  entry: WeekEntry;
  tint: Tint;
  schoolClass: ActiveClass;
  level: Level;
  week: number;
  expanded: boolean;
  /** Nothing where the entry stays open. */
  onToggle: (() => void) | undefined;
  testId: string;
}
/** As many lessons are seen of an entry that is closed. */
const shortList = 2;

/** What one discipline works on in a week, with a way to prepare each lesson. */
export function EntryLessons({ entry, tint, schoolClass, level, week, expanded, onToggle, testId }: EntryLessonsProps) {
  const { lessons, references } = entry;
  const discipline = disciplineDisplayLabel(entry.discipline);
  // Read below by the index of the lesson. This also fits the closed entry, because its short list
  // is cut from the first lesson on.
  const sessions = sessionsOfLessons(entry.ns, lessons.length);
  // With 5 lessons 3 are hidden; with 1 lesson Math.max turns -1 into 0. References show only in
  // an open entry, so they make the heading tappable even when no lesson is hidden.
  const hidden = Math.max(0, lessons.length - shortList);
  return (
    <div className={css.entry} data-testid={testId}>
      <OpeningLine
        icon={disciplineIcon(discipline)}
        tint={tint}
        name={discipline}
        count={sessionCountLabel(entry.ns)}
        open={expanded}
        onToggle={hidden > 0 || references.length > 0 ? onToggle : undefined}
      />
      <ul className={css.lessons}>
        {(expanded ? lessons : lessons.slice(0, shortList)).map((lesson, index) => (
          <LessonLine
            key={index}
            schoolClass={schoolClass}
            inList={lessons.length > 1}
            lesson={{ level, discipline, lesson, references, sessions: sessions[index]!, ...(week > 0 && { week }) }}
          />
        ))}
      </ul>
      {!expanded && hidden > 0 && <p className={css.more}>{`+ ${counted(hidden, 'autre leçon')}`}</p>}
      {expanded && references.length > 0 && <p className={css.references}>{references.join('  ·  ')}</p>}
    </div>
  );
}
