/*
 * Draws the marks to enter as rows, in one of two directions: all pupils for one subject, or all
 * subjects for one pupil. Both read the grid at the cursor with one coordinate replaced by the
 * row's own, and both give the typing object only to the row where the cursor stands. The heading
 * goes with the second direction and moves from pupil to pupil.
 */
import { ChevronLeft, ChevronRight } from 'lucide';
import { subjectDisplayName } from '../../../core/evaluations';
import { frenchNumber } from '../../../core/numbers';
import { IconButton } from '../../../ui/IconButton';
import { useRows } from '../../../ui/lists/useRows';
import { sexWords } from '../../pupils';
import css from './EntryList.module.css';
import { EntryRow } from './EntryRow';
import { atPupil, markAt, markedSubjects, totalAt, type Cursor, type Grid } from './grid';
import type { Typing } from './typing';

/**
 * Shared by both lists, so the place given to onChoose is a pupil's index in one and a subject's
 * index in the other.
 */
interface EntryListProps {
  grid: Grid;
  /** What tells pupils of one name apart. */
  namesakes: ReadonlyMap<string, string>;
  cursor: Cursor | undefined;
  typing: Typing;
  /** Must stay the same function: the rows are drawn again for a new one. */
  onChoose: (place: number) => void;
}

/** The whole class in one subject. Totals stand beside the marks where they differ. */
export function PupilsToMark({ grid, namesakes, cursor, typing, onChoose }: EntryListProps) {
  // One total for each pupil, in the order of the grid. Without a cursor the array is empty.
  const totals = cursor ? grid.pupils.map((_, pupil) => totalAt(grid, { ...cursor, pupil })) : [];
  // With an empty array the callback never runs, which is why cursor may be asserted here. If the
  // subject counts out of 10 and a single pupil out of 20, every row shows its total.
  const differ = totals.some((total) => total !== grid.subjects[cursor!.subject]!.total);
  // At once: the row that is brought into sight, and those around it.
  const pupils = useRows(grid.pupils, 10 + (cursor?.pupil ?? 0));
  return (
    <div className={css.list}>
      {pupils.map(({ id, name }, pupil) => (
        <EntryRow
          key={id}
          testId={`e${pupil}`}
          place={pupil}
          lead={String(pupil + 1)}
          name={name}
          born={namesakes.get(id)}
          mark={cursor && markAt(grid, { ...cursor, pupil })}
          unknown={grid.lacksMarks}
          total={differ ? `/ ${frenchNumber(totals[pupil]!)}` : undefined}
          typing={pupil === cursor?.pupil ? typing : undefined}
          onChoose={onChoose}
        />
      ))}
    </div>
  );
}

/** All subjects of one pupil. */
export const SubjectsToMark = ({ grid, cursor, typing, onChoose }: EntryListProps) => (
  <div className={css.list}>
    {grid.subjects.map(({ name, total }, subject) => (
      <EntryRow
        key={name}
        testId={`m${subject}`}
        place={subject}
        name={subjectDisplayName(name)}
        mark={cursor && markAt(grid, { ...cursor, subject })}
        unknown={grid.lacksMarks}
        total={`/ ${frenchNumber(cursor ? totalAt(grid, { ...cursor, subject }) : total)}`}
        typing={subject === cursor?.subject ? typing : undefined}
        onChoose={onChoose}
      />
    ))}
  </div>
);

/**
 * The heading needs a cursor, whereas the lists can be drawn without one.
 */
type PupilHeadingProps = Pick<EntryListProps, 'grid' | 'namesakes'> & { cursor: Cursor; moveTo: (to: Cursor) => void };
export function PupilHeading({ grid, namesakes, cursor, moveTo }: PupilHeadingProps) {
  const { pupil } = cursor;
  const { id, name, sex } = grid.pupils[pupil]!;
  // Where marks are lacking, a count would mislead, so "3 / 10 matières" becomes "10 matières".
  const known = grid.lacksMarks ? '' : `${markedSubjects(grid, pupil)} / `;
  const marked = `${known}${grid.subjects.length} matières`;
  // An index outside the array gives no handler. From the first of 30 pupils, -1 is not in the
  // array; from the last, 30 is not either.
  const step = (to: number) => (to in grid.pupils ? () => moveTo(atPupil(grid, to)) : undefined);
  return (
    <div className={css.pupil} data-quick>
      <IconButton icon={ChevronLeft} label="Élève précédent" onTap={step(pupil - 1)} />
      <div className={css.texts}>
        <h2 className={css.name}>{name}</h2>
        <p className={css.details}>
          {[namesakes.get(id) ?? (sex && sexWords[sex]), marked].filter(Boolean).join(' · ')}
        </p>
      </div>
      <IconButton icon={ChevronRight} label="Élève suivant" onTap={step(pupil + 1)} />
    </div>
  );
}
