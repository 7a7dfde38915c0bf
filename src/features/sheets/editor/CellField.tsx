import { textLengths } from '../../../core/textLengths';
import { TextField } from '../../../ui/fields/TextField';
import type { CellKey } from '../model/cells';
import type { SheetDraft } from '../model/draft';
import { cellLabel } from '../model/labels';
import { useCellText } from '../page/pageContext';

interface CellFieldProps {
  draft: SheetDraft;
  cell: CellKey | undefined;
  label?: string | undefined;
  lines?: number;
}

/** The field of one cell; nothing where the sheet has no such cell. */
export const CellField = ({ cell, ...given }: CellFieldProps) =>
  cell !== undefined && given.draft.text(cell) !== undefined && <Field cell={cell} {...given} />;

function Field({ draft, cell, label, lines = 2 }: CellFieldProps & { cell: CellKey }) {
  const text = useCellText(draft, cell);
  return (
    <TextField
      label={label ?? cellLabel(draft.sheet, cell, () => -1)}
      name={cellLabel(draft.sheet, cell, (row) => draft.model.order.indexOf(row))}
      lines={lines}
      longest={textLengths.page}
      capitals="sentences"
      value={text}
      onChange={(typed) => draft.edit(cell, typed)}
    />
  );
}
