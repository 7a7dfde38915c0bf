import { Check } from 'lucide-react';
import { useEffect, useRef } from 'react';
import { subjectDisplayName } from '../../../core/evaluations';
import { frenchNumber } from '../../../core/numbers';
import { ChoiceChips } from '../../../ui/choices/ChoiceChips';
import { isSubjectComplete, type Grid } from './grid';

interface SubjectChipsProps {
  grid: Grid;
  current: number | undefined;
  onChoose: (subject: number) => void;
}

/** One line of subjects; the current one stays in sight. */
export function SubjectChips({ grid, current, onChoose }: SubjectChipsProps) {
  const chips = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const line = chips.current!.firstElementChild as HTMLElement;
    const chip = line.children[current ?? 0] as HTMLElement | undefined;
    if (chip) line.scrollLeft = chip.offsetLeft - (line.clientWidth - chip.offsetWidth) / 2;
  }, [current]);
  return (
    <div ref={chips}>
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
