/*
 * Holds what the parts of the printed register share: the shape of its input, its colours and the
 * way texts and rates are written. Header texts arrive as typed, and whoever prints one is
 * expected to pass it through `cleanText`, which may return an empty string. `printedRate` keeps 0
 * apart from no rate: 0 gives `0,0 %`, null gives a dash.
 */
import type { PdfFontSet } from '../../../documents/pdf/fonts';
import type { RegisterPrintModel } from './printModel';

export interface RegisterDocumentHeader {
  readonly iepp: string;
  readonly sector: string;
  readonly school: string;
  readonly className: string;
  readonly teacher: string;
  readonly schoolYear: string;
  /**
   * Title and name of each person who signs, in the order they were given.
   */
  readonly signatories: readonly { readonly title: string; readonly name: string }[];
}
export interface RegisterDocument {
  readonly model: RegisterPrintModel;
  readonly header: RegisterDocumentHeader;
}
export type Fonts = PdfFontSet;

export const colours = {
  ink: '#0F3B35',
  label: '#17463F',
  line: '#7FA398',
  frame: '#1E5A52',
  pill: '#B3D9C6',
  summary: '#EEF4F1',
  closed: '#EFE6D2',
  unrecorded: '#D6E2DC',
  dot: '#5E706B',
  highlight: '#FFEDB0',
  absence: '#B3261E',
  low: '#6B4200',
  note: '#3A4744',
  text: '#111111',
} as const;

/** On one line, and not endless. */
export const cleanText = (content: string): string =>
  content
    // eslint-disable-next-line no-control-regex
    .replace(/[\s\u0000-\u001f\u007f]+/g, ' ')
    .trim()
    .slice(0, 90)
    .trim();

/** `92,5 %`; a dash where nothing was due. */
export const printedRate = (rate: number | null | undefined): string =>
  rate === null || rate === undefined ? '—' : `${rate.toFixed(1).replace('.', ',')} %`;
