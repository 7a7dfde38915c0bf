import type { ReactNode } from 'react';
import type { SheetDraft } from '../model/draft';
import type { TitleCell } from '../model/editorModel';
import { CellField } from './CellField';
import css from './ProcedureEditor.module.css';

interface TitleSlotProps {
  draft: SheetDraft;
  cell: TitleCell;
  /** A title is under the finger. */
  carried: { accepted: boolean } | undefined;
  /** The handle of the title that stands here. */
  children: ReactNode;
}

/** The title that is shown on a line, or what stands there instead. */
export function TitleSlot({ draft, cell, carried, children }: TitleSlotProps) {
  if (cell.title !== undefined)
    return (
      <div className={css.title} data-target={carried?.accepted || undefined}>
        {children}
        <div className={css.titleField}>
          <CellField draft={draft} cell={draft.cellAt(cell.title, 'libelle_etape')} label="Intitulé de l'étape" />
        </div>
      </div>
    );
  let text = cell.continuation ? "Suite de l'étape ci-dessus" : 'Sans intitulé';
  if (carried) text = carried.accepted ? "Déposer l'intitulé ici" : "Hors de l'étape : impossible";
  return (
    <p className={css.slot} data-target={carried?.accepted || undefined}>
      {text}
    </p>
  );
}
