/*
 * Edits a sheet one cell at a time in a panel, with buttons to the cell before and the cell after.
 * The cell shown is local state that starts from `first`; typing goes straight into the draft, so
 * moving on or closing has nothing left to store. Each step is also reported through onCell, which
 * lets the parent follow.
 */
import { ArrowDown, ArrowUp, Check } from 'lucide';
import { useState } from 'react';
import { textLengths } from '../../../core/textLengths';
import { TextField } from '../../../ui/fields/TextField';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { TextButton } from '../../../ui/TextButton';
import { SheetDateField } from '../editor/SheetDateField';
import { isDateCell, type CellKey } from '../model/cells';
import type { SheetDraft } from '../model/draft';
import { cellLabel } from '../model/labels';
import { cellsInOrder } from '../model/navigation';
import { useCellText } from '../page/pageContext';
import css from './CellEditor.module.css';
import { StrategyChips } from './StrategyChips';

interface CellEditorProps {
  draft: SheetDraft;
  first: CellKey;
  /** The teacher went on to another cell. */
  onCell: (cell: CellKey) => void;
}

/** One cell after the other in large letters. */
export function CellEditor({ draft, first, onCell }: CellEditorProps) {
  const { close } = useRoute();
  // `first` counts only when the editor is mounted; a later change of the prop doesn't move an
  // open editor.
  const [cell, setCell] = useState(first);
  const text = useCellText(draft, cell);
  const cells = cellsInOrder(draft);
  // At place 0 the previous index is -1, which reads as undefined and disables that button; the
  // last cell does the same for the next one.
  const place = cells.indexOf(cell);
  const isStrategy = cell.endsWith('.modalite');
  // The label needs the line's present position, which is looked up in `order` because a row keeps
  // its identity when lines are moved.
  const name = cellLabel(draft.sheet, cell, (row) => draft.model.order.indexOf(row));
  // Returns a handler rather than moving at once, since it is called during render. The text field
  // is keyed by the cell, so after a step it is mounted anew for the next cell and takes the focus
  // again.
  const goTo = (next: CellKey | undefined) => {
    if (next === undefined) return undefined;
    return () => {
      setCell(next);
      onCell(next);
    };
  };
  return (
    <Sheet title={<span data-testid="saisie_titre">{name}</span>}>
      <div className={css.editor}>
        {isStrategy && <StrategyChips draft={draft} cell={cell} testId="saisie_sp_" />}
        <div className={css.text}>
          {isDateCell(cell) ? (
            <SheetDateField draft={draft} cell={cell} />
          ) : (
            <TextField
              key={cell}
              name={name}
              takesFocus
              kept
              lines={isStrategy ? 2 : 6}
              longest={textLengths.page}
              capitals="sentences"
              value={text}
              onChange={(typed) => draft.edit(cell, typed)}
              testId={`saisie_texte_${cell}`}
            />
          )}
        </div>
        <div className={css.buttons}>
          <TextButton
            icon={ArrowUp}
            label="Case précédente"
            onTap={goTo(cells[place - 1])}
            testId="saisie_precedente"
          />
          <TextButton icon={ArrowDown} label="Case suivante" onTap={goTo(cells[place + 1])} testId="saisie_suivante" />
          <TextButton look="filled" icon={Check} label="Terminé" onTap={() => close()} testId="saisie_terminee" />
        </div>
      </div>
    </Sheet>
  );
}
