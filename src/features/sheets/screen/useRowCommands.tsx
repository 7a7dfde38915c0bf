import { useCallback, useEffect, useState } from 'react';
import { useRoute } from '../../../ui/navigator';
import type { CellKey } from '../model/cells';
import type { SheetDraft } from '../model/draft';
import { placeOfCell } from '../model/navigation';
import { useStructure } from '../page/pageContext';
import { firstCellOf, type RowCommands } from './ActionBar';
import { CellEditor } from './CellEditor';

export interface ChosenRow {
  /** The place of the chosen line. */
  readonly place: number | undefined;
  readonly commands: RowCommands;
  /** A touch on a cell: chooses its line first, then opens the cell. */
  readonly touch: (cell: CellKey) => void;
  readonly clear: () => void;
}

/** The line that is chosen, and what is done with it. */
export function useRowCommands(draft: SheetDraft, startMoving: () => void): ChosenRow {
  const { navigator, showTimedMessage } = useRoute();
  useStructure(draft);
  // Known by its index, so that it stays chosen wherever it moves; in another draft that is another line
  const [chosen, setChosen] = useState<{ readonly of: SheetDraft; readonly row: number | undefined }>();
  const row = chosen?.of === draft ? chosen.row : undefined;
  const setRow = useCallback((next: number | undefined) => setChosen({ of: draft, row: next }), [draft]);
  const found = row === undefined ? -1 : draft.model.order.indexOf(row);
  const place = found < 0 ? undefined : found;

  const choose = useCallback(
    (cell: CellKey) => {
      const at = placeOfCell(draft, cell);
      if (at !== undefined) setRow(draft.model.order[at]);
    },
    [draft, setRow],
  );
  const open = useCallback(
    (cell: CellKey) => void navigator.show(<CellEditor draft={draft} first={cell} onCell={choose} />),
    [navigator, draft, choose],
  );
  const touch = useCallback(
    (cell: CellKey) => {
      const at = placeOfCell(draft, cell);
      const another = at !== undefined && draft.model.order[at] !== row;
      if (another && !cell.endsWith('.situation')) choose(cell);
      else open(cell);
    },
    [draft, row, choose, open],
  );
  const clear = () => setRow(undefined);

  useEffect(() => {
    // « Annuler » of a message would take back the next change of lines, and once the sheet is closed nothing
    const withdraw = () => navigator.messages.withdraw(draft.undo);
    let known = draft.structure();
    const end = draft.subscribe(() => {
      if (draft.structure() !== known) withdraw();
      known = draft.structure();
    });
    return () => {
      end();
      withdraw();
    };
  }, [navigator, draft]);

  const commands: RowCommands = {
    close: clear,
    startMoving,
    undo: () => void draft.undo(),
    edit: (at) => {
      const cell = firstCellOf(draft, at);
      if (cell) open(cell);
    },
    add: (at, copy) => {
      if (!draft.addRowAfter(at, copy)) return;
      setRow(draft.model.order[at + 1]);
      const cell = draft.cellAt(at + 1, 'consigne');
      if (cell && !copy) open(cell);
    },
    remove: (at) => {
      if (!draft.deleteRow(at)) return;
      clear();
      showTimedMessage(`Ligne ${at + 1} supprimée.`, { label: 'Annuler', run: draft.undo });
    },
  };
  return { place, commands, touch, clear };
}
