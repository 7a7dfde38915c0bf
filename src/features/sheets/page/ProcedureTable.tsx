/*
 * Draws the table of the procedure: a heading, then the lines in their current order, with a
 * banner wherever the part changes. ProcedureTable follows the structure of the draft and tells
 * each ProcedureLine where to fetch its step title. A line then asks the draft for the key of each
 * cell and leaves out those without one. Lines are identified by `row`, their fixed index in the
 * model, and positioned by `place`, which changes when they move; the two must not be mixed up.
 */
import type { ReactNode } from 'react';
import { consigneLabel, productionLabel, writtenLabel } from '../model/labels';
import type { RowField } from '../model/sheet';
import { CellText } from './CellText';
import { CellPictures, placePictures } from './Pictures';
import css from './SheetPage.module.css';
import { useSheetPage, useStructure } from './pageContext';

interface ProcedureTableProps {
  /** The place of the line that is chosen. */
  selected?: number | undefined;
  /** What stands around a line, such as the handles that move it. */
  around?: ((place: number, row: ReactNode) => ReactNode) | undefined;
}

/** In centimetres: the steps, the teacher, the strategy and the pupils. */
const widths = { general: [3.2, 6, 1.2, 9], pnapas: [2.6, 7.2, 1.3, 8.3] } as const;
/** What a picture may not use of its column. */
const beside = 0.2293 + 0.45;

/**
 * `around` wraps each finished line and by default returns it untouched.
 */
export function ProcedureTable({ selected, around = (_, row) => row }: ProcedureTableProps) {
  const { draft } = useSheetPage();
  // Called for its subscription: the order, parts and titles are read from the model during
  // rendering, so a change in structure has to trigger a new one.
  useStructure(draft);
  const { model, sheet } = draft;
  const titles = model.titleLayout();
  return (
    <div className={css.table} data-columns={model.isPnapas ? 'pnapas' : 'general'}>
      <div className={css.row} data-heading>
        <div className={css.cell}>Étapes</div>
        <div className={css.cell}>{consigneLabel(sheet)}</div>
        <div className={css.cell}>{model.isPnapas ? 'S.P' : 'SP'}</div>
        <div className={css.cell}>{productionLabel(sheet)}</div>
      </div>
      {model.order.map((row, place) => (
        <div key={row} data-line={place}>
          {(place === 0 || model.partAt(place) !== model.partAt(place - 1)) && (
            <div className={css.banner}>
              <CellText cell={`parties.${model.partAt(place)}`} bold centred />
            </div>
          )}
          {around(place, <ProcedureLine place={place} title={titles[place]?.title} selected={place === selected} />)}
        </div>
      ))}
    </div>
  );
}

interface ProcedureLineProps {
  place: number;
  /** The place of the line whose title is shown here. */
  title: number | undefined;
  selected: boolean;
}

function ProcedureLine({ place, title, selected }: ProcedureLineProps) {
  const { draft, sizeOf } = useSheetPage();
  const { model } = draft;
  const columns = widths[model.isPnapas ? 'pnapas' : 'general'];
  // Centimetres left for pictures in the pupils' column: 9 - 0.6793 = 8.3207 in the general
  // layout, 8.3 - 0.6793 = 7.6207 in the other.
  const room = columns[3] - beside;
  // Pictures are named by the row, not the place, so a chosen size stays with its picture when the
  // line moves.
  const placed = placePictures(model.order[place]!, model.rowAt(place)['images'], room, sizeOf);
  // `from` lets a cell of another line appear here, as the step title does.
  const cell = (field: RowField, from = place, bold = false) => {
    const key = draft.cellAt(from, field);
    return key && <CellText cell={key} bold={bold} />;
  };
  const chosen = {
    'data-selected': selected || undefined,
    'data-testid': selected ? `ligne_choisie_${place}` : undefined,
  };
  // In this layout a line that is no activity becomes a banner across the table, with its title
  // and its `consigne` only.
  if (model.isPnapas && !model.isActivity(place))
    return (
      <div className={css.line} {...chosen}>
        <div className={css.stepBanner}>
          {cell('libelle_etape', place, true)}
          {cell('consigne')}
        </div>
      </div>
    );
  // The title is compared with `undefined` because place 0 is a valid source and would count as
  // false.
  return (
    <div className={css.line} {...chosen}>
      <div className={css.row}>
        <div>
          {title !== undefined && cell('libelle_etape', title, true)}
          {cell('libelle_role')}
        </div>
        <div>
          {cell('consigne')}
          <CellPictures pictures={placed.teacher} room={columns[1] - beside} />
        </div>
        <div>{cell('modalite')}</div>
        <div>
          {cell('production')}
          <CellPictures pictures={placed.pupils} room={room} />
        </div>
      </div>
      <WrittenRecord place={place} />
    </div>
  );
}

/**
 * The written record spans the full width below the columns, and takes no space when the line has
 * no such cell.
 */
function WrittenRecord({ place }: { place: number }) {
  const { draft } = useSheetPage();
  const key = draft.cellAt(place, 'trace_ecrite');
  if (!key) return null;
  return (
    <div className={css.wide}>
      <CellText cell={key} label={writtenLabel(draft.sheet).toUpperCase()} />
    </div>
  );
}
