/*
 * Draws one cell of the sheet, as a button where the page context offers `onCell` and as a plain
 * block otherwise. The text comes from the draft by its key through a subscription, so a
 * correction redraws the cells whose text changed. Cells of the strategy column get a computed
 * font size and extra places to break.
 */
import type { CSSProperties, ReactNode } from 'react';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { CellKey } from '../model/cells';
import { cellLabel } from '../model/labels';
import css from './SheetPage.module.css';
import { useCellText, useSheetPage } from './pageContext';
import { strategyMargin, strategySize } from './strategySize';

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
  const isStrategy = cell.endsWith('.modalite');
  // A zero-width space after each slash lets a strategy such as "a/b" wrap there without showing
  // anything.
  const content = (
    <>
      {label && <b>{label} : </b>}
      {isStrategy ? text.replaceAll('/', '/\u200B') : frenchSpaces(text)}
    </>
  );
  // `|| undefined` leaves the attribute out altogether; `false` would be written as "false" and
  // still match a bare attribute selector.
  const look = {
    className: css.cell,
    style: isStrategy ? strategyStyle(text, draft.model.isPnapas) : undefined,
    'data-bold': bold || undefined,
    'data-centred': centred || undefined,
  };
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

/** Its column is narrow: whole words, if smaller ones. */
const strategyStyle = (text: string, isPnapas: boolean): CSSProperties => ({
  fontSize: `calc(var(--pt) * ${strategySize(text, isPnapas ? 1.3 : 1.2).toFixed(2)})`,
  paddingInline: `calc(var(--pt) * ${strategyMargin})`,
});
