/*
 * Draws the lines of one class day as a timeline of cards that can be dragged, edited, moved by
 * one place or deleted. A tap on a card and a choice in its menu both go through `act`, whereas a
 * drag calls `reorderLines` directly. Nothing is changed in place: the edit functions get the app,
 * the timetable and the day, and the list shows whatever lines the `timetable` prop holds at the
 * next render.
 */
import { ArrowDown, ArrowUp, CalendarDays, Ellipsis, PencilLine, Trash2 } from 'lucide';
import { memo, useEffect, useRef, useState, type ReactNode } from 'react';
import { useApp } from '../../app';
import type { Day } from '../../core/clock';
import { addDays, formatShortDate } from '../../core/days';
import { ReorderableList } from '../../ui/lists/ReorderableList';
import { MenuButton } from '../../ui/MenuButton';
import type { MenuItem } from '../../ui/PopupMenu';
import { AccentChip } from '../../ui/texts/AccentChip';
import css from './DayLinesList.module.css';
import { recreationSpan } from './recreation';
import { editLine, reorderLines, deleteLine } from './editLines';
import { LineCard } from './LineCard';
import { normaliseClockText } from './clockTexts';
import { lowerCaseButFirst } from './lineEntry';
import { daysToClassDay, isSection, type ClassDayKey, type Timetable, type TimetableLine } from './timetable';

interface DayLinesListProps {
  timetable: Timetable;
  monday: Day;
  day: ClassDayKey;
}
/**
 * One shared array, so that a day without lines keeps the same identity from render to render and
 * the effect on `[lines]` does not run again for nothing.
 */
const noLines: readonly TimetableLine[] = [];
type Action = 'edit' | 'up' | 'down' | 'remove';

/** A day of the week as a line of time: what is on it is moved, changed and taken away here. */
export const DayLinesList = memo(function DayLinesList({ timetable, monday, day }: DayLinesListProps) {
  const app = useApp();
  // `lineKeys` is handed over uncalled: React runs it for the first state, and the map and counter
  // then live as long as the component. Calling it on each render would give every line a new key
  // and make the cards mount anew.
  const [keyOf] = useState(lineKeys);
  const lines = timetable.jours[day] ?? noLines;
  const list = useRef<HTMLDivElement>(null);
  // Starts as the lines of the first render, so opening a day that already has lines scrolls
  // nowhere.
  const before = useRef(lines);
  useEffect(() => {
    // a new line stands last, far below on a whole day: it would seem not to have been added
    const isNew = lines.length > before.current.length && !before.current.includes(lines.at(-1)!);
    // Lines are compared by identity. From [a, b] to [a, b, c] the list is longer and c was not
    // there, so c is brought to the middle; a move or a removal does not lengthen the list and
    // leaves the scroll alone. The element is found by its `ol` tag, and where there is none
    // nothing happens.
    if (isNew) list.current?.querySelector('ol')?.lastElementChild?.scrollIntoView({ block: 'center' });
    // Must come after the comparison above, which needs the former lines.
    before.current = lines;
  }, [lines]);
  // Stands after all the hooks, since React needs them in the same number and order whether the
  // day is empty or not.
  if (lines.length === 0)
    return <p className={css.empty}>{'Aucune ligne pour ce jour.\nAjoutez une activité avec le bouton ci-dessous.'}</p>;
  const act = (action: Action, index: number) => {
    if (action === 'edit') return editLine(app, timetable, day, lines[index]);
    if (action === 'remove') return deleteLine(app, timetable, day, index);
    // Up from index 2 aims at 1, down at 3. The target stays within the list because `actionsOf`
    // offers no « up » on the first line and no « down » on the last.
    return reorderLines(app, timetable, day, index, index + (action === 'up' ? -1 : 1));
  };
  return (
    <div ref={list} className={css.day}>
      <h2 className={css.title}>
        {lowerCaseButFirst(day)}
        <AccentChip icon={CalendarDays} text={formatShortDate(addDays(monday, daysToClassDay(monday, day)))} />
      </h2>
      <ReorderableList
        items={lines}
        keyOf={keyOf}
        nameOf={nameOf}
        onMove={(from, to) => reorderLines(app, timetable, day, from, to)}
        longPress // a scroll that begins on the handle moves nothing
        handleLabel="Appui long puis glisser pour déplacer"
      >
        {(line, index, handle) => {
          // A section carries no times, so they are worked out from its place among the lines. For
          // an activity `span` stays undefined, and `LineCard` then reads the length from the line
          // itself.
          const span = isSection(line) ? recreationSpan(lines, index) : undefined;
          const [start, end] = isSection(line) ? [span?.start, span?.end] : [line.debut, line.fin];
          return (
            <TimelineRow start={start} end={end}>
              <LineCard line={line} minutes={span?.minutes} onTap={() => act('edit', index)}>
                <MenuButton
                  icon={Ellipsis}
                  label="Actions"
                  about={nameOf(line)}
                  items={actionsOf(index, lines.length)}
                  onChoose={(action) => act(action, index)}
                />
                {handle}
              </LineCard>
            </TimelineRow>
          );
        }}
      </ReorderableList>
    </div>
  );
});

const nameOf = (line: TimetableLine): string => (isSection(line) ? lowerCaseButFirst(line.section) : line.activite);

/** Two breaks of a day may read the same: each line has a key of its own, which it keeps where it moves. */
function lineKeys(): (line: TimetableLine) => string {
  // Keyed by the line object, not by its text: a line passed on as the same object keeps its
  // number wherever it stands, while a replaced object gets the next one. Being weak, the map does
  // not hold on to lines that are gone.
  const keys = new WeakMap<TimetableLine, string>();
  let count = 0;
  return (line) => {
    if (!keys.has(line)) keys.set(line, String(++count));
    return keys.get(line)!;
  };
}

/**
 * With three lines, the first gets « down » only, the middle one both and the last « up » only; a
 * line alone can just be edited or deleted.
 */
const actionsOf = (index: number, count: number): MenuItem<Action>[] => [
  { value: 'edit', label: 'Modifier', icon: PencilLine },
  ...(index > 0 ? [{ value: 'up' as const, label: 'Monter', icon: ArrowUp }] : []),
  ...(index < count - 1 ? [{ value: 'down' as const, label: 'Descendre', icon: ArrowDown }] : []),
  { value: 'remove', label: 'Supprimer', icon: Trash2, danger: true },
];

const TimelineRow = ({ start, end, children }: { start?: string; end?: string; children: ReactNode }) => (
  <div className={css.row}>
    <div className={css.times}>
      {start && <span className={css.start}>{normaliseClockText(start)}</span>}
      {end && <span className={css.end}>{normaliseClockText(end)}</span>}
    </div>
    <span className={css.marker} aria-hidden />
    {children}
  </div>
);
