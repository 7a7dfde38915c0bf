import { createRequire } from 'node:module';
import type { Range } from '@e965/xlsx';
import { unzipSync } from 'fflate';
import { addDays } from '../../src/core/days';
import { Refusal } from '../http/refusal';

export interface Sheet {
  readonly name: string;
  readonly rows: readonly (readonly Cell[])[];
  /** The day that a date cell of this workbook holds as a number. */
  dayOf(serial: number): string;
}
export type Cell = string | number | undefined;

const megabyte = 1_000_000;

/** The sheets of an Excel file, formulas as what they last gave. */
export function readWorkbook(bytes: Uint8Array): Sheet[] {
  if (bytes.length === 0) throw new Refusal('Ce fichier est vide.');
  if (bytes.length > 5 * megabyte || unpackedSize(bytes) > 100 * megabyte)
    throw new Refusal('Ce fichier est trop volumineux : gardez seulement la liste des élèves, sans images.');
  // Loaded when first needed: the library is as large as the rest of the backend.
  const excel = createRequire(import.meta.url)('@e965/xlsx') as typeof import('@e965/xlsx');
  let book;
  try {
    book = excel.read(bytes, { type: 'array', cellFormula: false, cellHTML: false, cellText: false });
  } catch {
    throw damaged();
  }
  // Excel for Mac once counted from 1904.
  const start = book.Workbook?.WBProps?.date1904 ? '1904-01-01' : '1899-12-30';
  return book.SheetNames.map((name) => ({
    name,
    rows: excel.utils
      .sheet_to_json<unknown[]>(book.Sheets[name]!, {
        ...{ header: 1, raw: true, blankrows: true },
        range: usedPart(excel.utils.decode_range(book.Sheets[name]!['!ref'] ?? 'A1')),
      })
      .map((row) => Array.from(row, cellOf)),
    dayOf: (serial) => addDays(start, Math.floor(serial)),
  }));
}

/** A stray cell in the last corner, as a coloured sheet has one, makes seventeen thousand million cells. */
const usedPart = ({ s: first, e: last }: Range): Range => ({
  s: first,
  e: { r: Math.min(last.r, first.r + 5000), c: Math.min(last.c, first.c + 100) },
});

const cellOf = (value: unknown): Cell =>
  typeof value === 'number' ? value : typeof value === 'string' ? value.trim() || undefined : undefined;

function unpackedSize(bytes: Uint8Array): number {
  let size = 0;
  try {
    unzipSync(bytes, { filter: ({ originalSize }) => ((size += originalSize), false) });
  } catch {
    throw damaged();
  }
  return size;
}

const damaged = () =>
  new Refusal(
    "Ce fichier n'est pas un classeur Excel (.xlsx) lisible. Enregistrez-le à nouveau depuis Excel, puis réessayez.",
  );
