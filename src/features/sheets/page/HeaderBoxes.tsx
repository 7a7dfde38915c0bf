/*
 * Shows the header of the sheet as two boxes of labelled rows, taken from the draft in the page
 * context.
 */
import { sheetHeader, type HeaderRow } from '../model/header';
import { CellText } from './CellText';
import css from './SheetPage.module.css';
import { useSheetPage } from './pageContext';

export function HeaderBoxes() {
  const { left, right } = sheetHeader(useSheetPage().draft);
  return (
    <div className={css.header}>
      <div className={css.box}>{left.map(drawRow)}</div>
      <div className={css.box}>{right.map(drawRow)}</div>
    </div>
  );
}

/**
 * Only a row with a key goes through CellText and can be touched; the others show their text as it
 * is.
 */
const drawRow = ({ label, key, text }: HeaderRow) =>
  key ? (
    <CellText key={label} cell={key} label={label} />
  ) : (
    <div key={label} className={css.cell}>
      <b>{label} : </b>
      {text}
    </div>
  );
