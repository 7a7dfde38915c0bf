import type { ReactNode } from 'react';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { CellKey } from '../model/cells';
import { cellLabel } from '../model/labels';
import css from './SheetPage.module.css';
import { useCellText, useSheetPage } from './pageContext';

interface CellTextProps {
  cell: CellKey;
  /** In bold before the text. */
  label?: ReactNode;
  bold?: boolean;
  centred?: boolean;
}

/** One text of the sheet; where it may be corrected, a touch asks for it. */
export function CellText({ cell, label, bold, centred }: CellTextProps) {
  const { draft, onCell } = useSheetPage();
  const text = useCellText(draft, cell);
  const content = (
    <>
      {label && <b>{label} : </b>}
      {cell.endsWith('.modalite') ? text.replaceAll('/', '/\u200B') : frenchSpaces(text)}
    </>
  );
  const look = { className: css.cell, 'data-bold': bold || undefined, 'data-centred': centred || undefined };
  if (!onCell) return <div {...look}>{content}</div>;
  const name = cellLabel(draft.sheet, cell, (row) => draft.model.order.indexOf(row));
  return (
    <button
      type="button"
      {...look}
      title={name}
      aria-label={`${name} : ${text || 'vide'}`}
      onClick={() => onCell(cell)}
    >
      {content}
    </button>
  );
}
