import { sumOf } from '../../src/core/numbers';
import { makeDocument } from '../../src/documents/builder';
import { safeParse } from '../../src/core/safeParse';
import { excelSerialDate, XlsxSheetBuilder } from '../../src/documents/xlsx/sheetBuilder';
import { buildXlsxPackage } from '../../src/documents/xlsx/xlsxPackage';
import { writeKindergartenDocx } from '../../src/features/kindergarten/documents/tableDocx';
import {
  headerLines,
  type DocumentSection,
  type KindergartenTableDocument,
} from '../../src/features/kindergarten/documents/tableDocument';
import { writeKindergartenPdf } from '../../src/features/kindergarten/documents/tablePdf';
import { beside } from '../beside/beside';
import type { Establishment } from '../data/direction';
import { face } from '../documentFonts';
import { fileAnswer, type FileFormat } from '../http/fileAnswer';
import type { Work } from '../http/route';
import { formats as styles, workbookStyles } from '../resultsWorkbook';

/** What a school's document is made of; its head and its signature come by themselves. */
export interface SchoolDocument {
  readonly title: string;
  readonly subtitle: string;
  readonly sections: readonly DocumentSection[];
  readonly schoolYear?: string;
}

/** A document of a school, as the answer that the phone saves. */
export function schoolFile(
  work: Work,
  school: Establishment,
  { schoolYear = school.annee_scolaire, sections, ...content }: SchoolDocument,
  format: FileFormat,
): Promise<Response> {
  const { drena, iepp, nom, role } = school;
  return tableFile(
    work,
    {
      ...{ ...content, drena, iepp, school: nom, className: '', schoolYear, teacher: '', landscape: true },
      sections: sections.map(withFigures),
      signatories: [{ title: role.titre, name: role.nom }],
    },
    format,
  );
}

/** Figures stand below their titles, and the row that sums them up is seen. */
function withFigures({ columns, rows, ...section }: DocumentSection): DocumentSection {
  const isFigure = (cell: string) => /^([\d\s,./%–]{0,11}F?|M)$/.test(cell);
  return {
    ...section,
    rows,
    columns: columns.map((column, place) => ({
      ...column,
      centred: rows.every((row) => isFigure(textOf(row[place]))),
    })),
    summed: (rows.at(-1) ?? []).slice(0, 2).some((cell) => /^(total|ensemble|sous-total)/i.test(textOf(cell))),
  };
}

export const tableFile = async (
  work: Work,
  document: KindergartenTableDocument,
  format: FileFormat,
): Promise<Response> => fileAnswer(await beside(work, 'makeTableFile', document, format), format);

export const makeTableFile = async (
  document: KindergartenTableDocument,
  format: FileFormat,
): Promise<Uint8Array<ArrayBuffer>> =>
  format === 'PDF'
    ? makeDocument(writeKindergartenPdf, document, { face, progress: () => {} })
    : format === 'DOCX'
      ? writeKindergartenDocx(document)
      : workbookOf(document);

/** Tables that begin a page each have a sheet of their own, others stand one below the other. */
function workbookOf(document: KindergartenTableDocument): Uint8Array<ArrayBuffer> {
  const { sections, sectionPerPage } = document;
  const sheets = sectionPerPage
    ? sections.map((section, index) => sheetOf(section.short ?? `Page ${index + 1}`, document, [section]))
    : [sheetOf('Document', document, sections)];
  return buildXlsxPackage(sheets, workbookStyles);
}

function sheetOf(
  name: string,
  document: KindergartenTableDocument,
  sections: readonly DocumentSection[],
): XlsxSheetBuilder {
  const { title, subtitle } = document;
  const head = headerLines(document).flat();
  const titles = head.length + (subtitle ? 4 : 3) + (sections[0]?.name ? 1 : 0);
  // each further table has a blank line, its name and its titles above it
  const lines = sections.map(({ name: heading, rows }) => rows.length + (heading ? 3 : 2));
  const isLong = titles + sumOf(lines) - (lines[0] ?? 0) + (sections[0]?.rows.length ?? 0) > rowsOfPage;
  const sheet = new XlsxSheetBuilder(name, {
    columnWidths: widthsFor(sections),
    printed: true,
    ...(isLong && { repeatedRow: sections.length === 1 ? titles : 1 }),
  });
  let row = 0;
  const line = (text: string, style: number) => sheet.putCell(1, ++row, text, style);
  line(title, styles.heading);
  if (subtitle) line(subtitle, 0);
  for (const [label, value] of head) line(`${label} : ${value}`, 0);
  for (const { name: heading, columns, rows } of sections) {
    row++;
    if (heading) line(heading, styles.heading);
    row++;
    columns.forEach((column, index) => sheet.putCell(index + 1, row, column.title, styles.columnTitle));
    for (const cells of rows) {
      row++;
      cells.forEach((cell, index) => {
        const { value, style } = cellOf(textOf(cell));
        sheet.putCell(index + 1, row, value, styles[style]);
      });
    }
  }
  return sheet;
}

/** More of them on one page could not be read. */
const rowsOfPage = 50;

/** Each column as wide as its longest text, within limits. */
function widthsFor(sections: readonly DocumentSection[]): readonly number[] {
  const count = Math.max(1, ...sections.map(({ columns }) => columns.length));
  return Array.from({ length: count }, (_, column) => {
    const texts = sections.flatMap(({ columns, rows }) => [columns[column]?.title, ...rows.map((row) => row[column])]);
    return Math.min(40, Math.max(8, ...texts.map((cell) => textOf(cell).length + 2)));
  });
}

/** A table of figures has no room for what a finger drew. */
const textOf = (cell: DocumentSection['rows'][number][number] | undefined): string =>
  typeof cell === 'string' ? cell : cell ? 'Signé' : '';

/** What can be counted with, as a number. Those of the staff and of telephones begin with a zero or are longer: they stay texts. */
function cellOf(text: string): { readonly value: string | number; readonly style: keyof typeof styles } {
  if (/^-?(0|[1-9]\d{0,5})(,\d+)?$/.test(text))
    return { value: Number(text.replace(',', '.')), style: text.includes(',') ? 'average' : 'figure' };
  if (/^\d{1,3} %$/.test(text)) return { value: parseInt(text) / 100, style: 'share' };
  const day = /^\d\d\/\d\d\/(19|2\d)\d\d$/.test(text) ? text.split('/').toReversed().join('-') : '';
  if (safeParse(day)) return { value: excelSerialDate(day), style: 'day' };
  return { value: text, style: 'typedText' };
}
