/*
 * Tells how far the entry has come, in words and as a bar, counting pupils in both modes.
 */
import { subjectDisplayName } from '../../../core/evaluations';
import { ProgressBar } from '../../../ui/states/ProgressBar';
import css from './EntryProgress.module.css';
import { isPupilComplete, markedPupils, type Cursor, type EntryMode, type Grid } from './grid';

export function EntryProgress({ grid, mode, cursor }: { grid: Grid; mode: EntryMode; cursor: Cursor }) {
  const all = grid.pupils.length;
  const subject = subjectDisplayName(grid.subjects[cursor.subject]!.name);
  // Counts would be wrong without the marks, so only the position is given, without a bar.
  if (grid.lacksMarks)
    return (
      <div className={css.progress}>
        <p className={css.text}>
          {mode === 'matiere' ? subject : `Élève ${cursor.pupil + 1} / ${all}`} · notes non chargées
        </p>
      </div>
    );
  // Pupils marked in this subject, or pupils with every subject complete: 12 of 25 fills the bar
  // to 0.48.
  const done =
    mode === 'matiere'
      ? markedPupils(grid, cursor.subject)
      : grid.pupils.filter((_, pupil) => isPupilComplete(grid, pupil)).length;
  // French keeps the singular below two: "0 complet", "1 complet", "2 complets".
  const text =
    mode === 'matiere'
      ? `${subject} · ${done} / ${all} notés`
      : `Élève ${cursor.pupil + 1} / ${all} · ${done} complet${done >= 2 ? 's' : ''}`;
  return (
    <div className={css.progress}>
      <p className={css.text}>
        {text}
        <span className={css.hint}>Touchez une case pour corriger</span>
      </p>
      <ProgressBar value={done / all} label="Avancement" />
    </div>
  );
}
