/*
 * Shows the subjects of the grid as a scrolling line of chips with their totals and a check on the
 * complete ones; a chip stands for the position of its subject in `grid.subjects`, and that is
 * what `onChoose` receives.
 */
import { Check } from 'lucide';
import { subjectDisplayName } from '../../../core/evaluations';
import { frenchNumber } from '../../../core/numbers';
import { ChoiceChips } from '../../../ui/choices/ChoiceChips';
import { useChosenInSight } from '../../../ui/choices/useChosenInSight';
import { isSubjectComplete, type Grid } from './grid';

interface SubjectChipsProps {
  grid: Grid;
  /**
   * Undefined while there is no cursor; no chip is selected then.
   */
  current: number | undefined;
  onChoose: (subject: number) => void;
}

/** One line of subjects; the current one stays in sight, also once its mark of completion makes it wider. */
export function SubjectChips({ grid, current, onChoose }: SubjectChipsProps) {
  // Compared with `undefined` because 0 is a valid position, that of the first subject.
  const isComplete = current !== undefined && isSubjectComplete(grid, current);
  return (
    <div ref={useChosenInSight(current, isComplete)}>
      <ChoiceChips
        compact
        scrolls
        label="Matière"
        options={grid.subjects.map(({ name, total }, subject) => ({
          value: subject,
          label: `${subjectDisplayName(name)} /${frenchNumber(total)}`,
          ...(isSubjectComplete(grid, subject) && { icon: Check }),
        }))}
        value={current}
        onChange={onChoose}
      />
    </div>
  );
}
