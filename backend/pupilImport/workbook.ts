import { createRequire } from 'node:module';
import type { CellObject, Range } from '@e965/xlsx';
import { addDays } from '../../src/core/days';
import { Refusal } from '../http/refusal';
import { classIn } from './classNames';
import { sexOf } from './contents';
import { onlyCells, TooLarge } from './workbookParts';

export interface Sheet {
  readonly name: string;
  readonly isHidden: boolean;
  /** The one that was seen as the file was saved. */
  readonly isOpen: boolean;
  readonly rows: readonly Row[];
  /** The day that a date cell of this workbook holds as a number. */
  readonly dayOf: (serial: number) => string;
}
export interface Row {
  /** As Excel counts it. */
  readonly number: number;
  readonly isHidden: boolean;
  readonly cells: readonly Cell[];
}
export type Cell = string | number | undefined;

const megabyte = 1_000_000;
/** A whole school has fewer pupils and columns, a pupil no text as long, even where all of it stands in one cell. */
export const most = { rows: 3000, columns: 100, letters: 1000 };

/** The sheets of an Excel file, formulas as what they last gave. */
export function readWorkbook(bytes: Uint8Array): Sheet[] {
  if (bytes.length === 0) throw new Refusal('Ce fichier est vide.');
  if (bytes.length > 5 * megabyte) throw tooLarge();
  // Loaded when first needed: the library is as large as the rest of the backend.
  const excel = createRequire(import.meta.url)('@e965/xlsx') as typeof import('@e965/xlsx');
  let book;
  try {
    const options = { cellFormula: false, cellHTML: false, cellText: false, cellStyles: true, sheetRows: most.rows };
    book = excel.read(onlyCells(bytes, 20 * megabyte), { type: 'array', dense: true, ...options });
  } catch (failure) {
    throw failure instanceof TooLarge ? tooLarge() : unreadable();
  }
  const {
    WBProps,
    Sheets: states,
    WBView,
  } = (book.Workbook ?? {}) as typeof book.Workbook & {
    readonly WBView?: readonly { readonly activeTab?: number }[];
  };
  // Excel for Mac once counted from 1904.
  const start = WBProps?.date1904 ? '1904-01-01' : '1899-12-30';
  return book.SheetNames.map((name, index) => {
    const { '!data': data = [], '!rows': settings = [], '!merges': joined = [] } = book.Sheets[name] ?? {};
    // A stray cell in the last corner, as a coloured sheet has one, makes a list of a million lines.
    const cells = Array.from(data.slice(0, most.rows), (row: readonly CellObject[] | undefined) =>
      Array.from(row?.slice(0, most.columns) ?? [], cellOf),
    );
    for (const range of joined) fillDown(cells, range);
    return {
      name,
      isHidden: Boolean(states?.[index]?.Hidden),
      isOpen: index === (WBView?.[0]?.activeTab ?? 0),
      rows: cells.map((row, place) => ({ number: place + 1, isHidden: settings[place]?.hidden ?? false, cells: row })),
      dayOf: (serial) => addDays(start, Math.floor(serial)),
    };
  });
}

/** « GARÇONS » or « CM1 A » in a cell that is joined beside several pupils says it of each. */
function fillDown(cells: Cell[][], { s: first, e: last }: Range): void {
  const joined = cells[first.r]?.[first.c];
  if (!sexOf(joined) && !classIn(String(joined ?? ''))) return;
  for (const row of cells.slice(first.r + 1, last.r + 1)) row[first.c] ??= joined;
}

/** Boxes to tick hold true or false. */
function cellOf({ t: type, v: value }: Partial<CellObject> = {}): Cell {
  if (type === 'n') return value as number;
  if (type === 'b') return value ? 'OUI' : 'NON';
  const text = type === 's' ? withAccents(String(value).slice(0, most.letters)).replace(/\s+/g, ' ').trim() : '';
  return text || undefined;
}

/** What Windows takes the bytes from 128 on for; with the others it agrees. */
const lettersOfWindows = '€\u0081‚ƒ„…†‡ˆ‰Š‹Œ\u008dŽ\u008f\u0090‘’“”•–—˜™š›œ\u009džŸ';

/** Excel opens the lists of other programs in the coding of Windows: `KONÃ‰` is KONÉ. */
function withAccents(text: string): string {
  // « BÂ » may have a hard blank behind it, which together would be one.
  if (!/[ÃÅ]|Â\S/.test(text)) return text;
  const bytes = Array.from(text, (letter) => {
    const place = lettersOfWindows.indexOf(letter);
    return place < 0 ? letter.codePointAt(0)! : 128 + place;
  });
  if (bytes.some((byte) => byte > 255)) return text;
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(Uint8Array.from(bytes));
  } catch {
    return text; // « Âgé » was right
  }
}

const tooLarge = () =>
  new Refusal('Ce fichier est trop volumineux : gardez seulement la liste des élèves, sans images.');
const unreadable = () =>
  new Refusal(
    "Ce fichier n'est pas un classeur Excel lisible. Dans Excel, enregistrez-le au format .xlsx, sans mot de passe, puis réessayez.",
  );
