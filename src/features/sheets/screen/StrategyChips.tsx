/*
 * Offers the fixed strategies as chips for one cell of a sheet. It holds no state: a tap writes
 * the chip's text into the draft, and the cell's text decides which chip is selected.
 */
import { ThemedChip } from '../../../ui/choices/ThemedChip';
import type { CellKey } from '../model/cells';
import type { SheetDraft } from '../model/draft';
import { useCellText } from '../page/pageContext';
import css from './StrategyChips.module.css';

const strategies = ['TI', 'TG', 'TC', 'TI/TG', 'TG/TC', 'TI/TC', 'TI/TG/TC'];

interface StrategyChipsProps {
  draft: SheetDraft;
  cell: CellKey;
  /** Begins the name of each chip. */
  testId: string;
}

/** Individual, group and collective work, as sheets write them. */
export function StrategyChips({ draft, cell, testId }: StrategyChipsProps) {
  // Outer spaces are ignored, but the rest must match exactly: TG/TI selects no chip.
  const text = useCellText(draft, cell).trim();
  return (
    <div className={css.chips} role="group" aria-label="Stratégie">
      <span>SP&nbsp;:</span>
      {strategies.map((strategy) => (
        <ThemedChip
          key={strategy}
          compact
          label={strategy}
          selected={text === strategy}
          onSelect={() => draft.edit(cell, strategy)}
          testId={testId + strategy}
        />
      ))}
    </div>
  );
}
