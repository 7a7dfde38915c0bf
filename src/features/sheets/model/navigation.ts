import type { CellKey } from './cells';
import type { SheetDraft } from './draft';
import { isModelB, partNumerals, rowFields } from './sheet';
import { skillGroups } from './skills';

/** Every cell that may be corrected, in the order in which one goes from one to the next. */
export function cellsInOrder(draft: SheetDraft): CellKey[] {
  const { sheet, model } = draft;
  const sharedContents = new Set(
    isModelB(sheet) ? [] : skillGroups(sheet).flatMap((group) => group.slice(1).map((entry) => `hab.${entry}.contenu`)),
  );
  const keys = draft.keys();
  return [
    ...keys.filter((key) => key.startsWith('en_tete.')),
    ...keys.filter((key) => key.startsWith('hab.') && !sharedContents.has(key)),
    ...partNumerals.map((part) => `parties.${part}`),
    ...model.order.flatMap((_, place) => rowFields.flatMap((field) => draft.cellAt(place, field) ?? [])),
  ];
}

/** The place of the line to which a cell belongs; nothing for cells of the header and the tables above. */
export function placeOfCell(draft: SheetDraft, key: CellKey): number | undefined {
  const [table, row] = key.split('.');
  const place = table === 'der' ? draft.model.order.indexOf(Number(row)) : -1;
  return place < 0 ? undefined : place;
}
