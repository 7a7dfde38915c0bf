import { type ListedSheet, storedMoment } from '../../sheetCopies';
import { disciplineName } from '../../../core/disciplineNames';
import type { SavedPreparation } from '../../sheetPreparation';

const hours = 3_600_000;

/** Of the last 8 hours. What seems to come from the future was made just now, on a phone whose clock is slow. */
export const isWithinLatestSheetWindow = (moment: Date | undefined, now: Date): boolean =>
  moment !== undefined && now.getTime() - moment.getTime() < 8 * hours;

export type LastWork =
  | { readonly preparation: SavedPreparation }
  | { readonly sheet: ListedSheet }
  /** Nothing lately; `never`: the teacher has no sheet at all. */
  | { readonly never: boolean };

/** What the teacher left unfinished, unless its sheet was made since; else the newest sheet of those that are known. */
export function lastWork(
  known: readonly ListedSheet[] | undefined,
  begun: SavedPreparation | undefined,
  now: Date,
): LastWork {
  const sheets = known ?? [];
  if (
    begun &&
    isWithinLatestSheetWindow(storedMoment(begun.enregistre_le), now) &&
    !sheets.some((sheet) => isMadeFrom(sheet, begun))
  )
    return { preparation: begun };
  const newest = sheets
    .filter(({ generated }) => isWithinLatestSheetWindow(generated, now))
    .toSorted((one, other) => other.generated!.getTime() - one.generated!.getTime())[0];
  return newest ? { sheet: newest } : { never: known?.length === 0 };
}

function isMadeFrom({ entry }: ListedSheet, begun: SavedPreparation): boolean {
  const plain = (value: unknown) => (typeof value === 'string' ? value.trim().toLowerCase() : '');
  return (
    plain(begun.position) !== '' &&
    (['niveau', 'discipline', 'position'] as const).every((key) => plain(entry[key]) === plain(begun[key]))
  );
}

export interface Progress {
  readonly title: string;
  readonly status: string;
  readonly action: string;
  /** From 0 to 1; nothing once the sheet can be generated. */
  readonly done?: number;
}
export function preparationProgress({ niveau, discipline, position }: SavedPreparation): Progress {
  const named = [discipline && disciplineName(discipline), position].filter(Boolean).join(' · ');
  const count = [niveau, discipline, position].filter(Boolean).length;
  if (count === 3) return { title: named, status: 'Fiche à générer', action: 'Reprendre' };
  return { title: named || niveau, status: `En cours ${count}/3`, action: 'Continuer', done: count / 3 };
}
