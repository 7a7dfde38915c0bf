/** One thing below the other, on a sheet for pupils or for the teacher. */
export type PrintedBlock =
  | {
      readonly kind: 'title' | 'heading' | 'strong' | 'plain' | 'small';
      /** Words between `__` and `__` are underlined. */
      readonly text: string;
      readonly indented?: boolean;
    }
  /** To write on. */
  | { readonly kind: 'lines'; readonly count: number }
  | { readonly kind: 'table'; readonly rows: readonly (readonly string[])[] }
  /** Side by side: operations that are set out, items to be linked. */
  | { readonly kind: 'columns'; readonly columns: readonly (readonly string[])[]; readonly align: 'left' | 'right' }
  | { readonly kind: 'page' };

export interface PrintedFile {
  readonly title: string;
  readonly blocks: readonly PrintedBlock[];
}
export type PrintedFormat = 'PDF' | 'DOCX';

export const sizes = { title: 15, heading: 12, strong: 11, plain: 11, small: 9 } as const;
export const isBold = (kind: keyof typeof sizes): boolean => ['title', 'heading', 'strong'].includes(kind);
/** As wide as a page; one that is too long would go on below. */
export const dottedLine = '…'.repeat(44);

/** `4528 + 739` as it is written to be worked out; a division has its divisor beside it. */
export function setOut(operation: string): readonly string[] {
  const [, first, sign, second] = /^\s*([\d\s.,]+?)\s*([+×x*÷:−-])\s*([\d\s.,]+?)\s*(?:=\s*)?$/.exec(operation) ?? [];
  if (!first || !sign || !second) return [operation, '', ''];
  return sign === '÷' || sign === ':'
    ? [`${first} | ${second}`, '', '']
    : [first, `${sign} ${second}`, '_'.repeat(7), ''];
}
