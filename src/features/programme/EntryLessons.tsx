import { ChevronDown, ChevronUp } from 'lucide-react';
import type { Level } from '../../core/levels';
import { isReady, routes } from '../../routes';
import type { Tint } from '../../ui/colors';
import { AccentIconTile } from '../../ui/icons/AccentIconTile';
import { AppIcon } from '../../ui/icons/AppIcon';
import { AccentChip } from '../../ui/texts/AccentChip';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { disciplineIcon } from './disciplineIcon';
import css from './EntryLessons.module.css';
import { PrepareButton } from './PrepareButton';
import { disciplineLabel, sessionCountLabel, type WeekEntry } from './weeks';

interface EntryLessonsProps {
  entry: WeekEntry;
  tint: Tint;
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
export function EntryLessons({ entry, tint, level, week, expanded, onToggle, testId }: EntryLessonsProps) {
  const { lessons, references } = entry;
  const discipline = disciplineLabel(entry.discipline);
  const sessions = sessionCountLabel(entry.ns);
  const hidden = Math.max(0, lessons.length - shortList);
  const header = (
    <>
      <AccentIconTile icon={disciplineIcon(discipline)} tint={tint} size={34} />
      <span className={css.texts}>
        <span className={css.discipline}>{discipline}</span>
        {sessions && <AccentChip text={sessions} tint={tint} />}
      </span>
    </>
  );
  return (
    <div className={css.entry} data-testid={testId}>
      {onToggle && (hidden > 0 || references.length > 0) ? (
        <button type="button" className={css.tappable} aria-expanded={expanded} onClick={onToggle}>
          {header}
          <AppIcon icon={expanded ? ChevronUp : ChevronDown} size={20} colour="var(--text-muted)" />
        </button>
      ) : (
        <div className={css.header}>{header}</div>
      )}
      <ul className={css.lessons}>
        {(expanded ? lessons : lessons.slice(0, shortList)).map((lesson, index) => (
          <li key={index} className={css.lesson}>
            <span className={css.text}>
              {lessons.length > 1 && '• '}
              {frenchSpaces(lesson)}
            </span>
            {isReady(routes.sheetPreparation) && (
              <PrepareButton lesson={{ level, discipline, lesson, references, ...(week > 0 && { week }) }} />
            )}
          </li>
        ))}
      </ul>
      {!expanded && hidden > 0 && (
        <p className={css.more}>{`+ ${hidden} autre${hidden > 1 ? 's' : ''} leçon${hidden > 1 ? 's' : ''}`}</p>
      )}
      {expanded && references.length > 0 && <p className={css.references}>{references.join('  ·  ')}</p>}
    </div>
  );
}
