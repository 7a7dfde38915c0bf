import { XlsxSheetBuilder } from '../../src/documents/xlsx/sheetBuilder';
import { buildXlsxPackage } from '../../src/documents/xlsx/xlsxPackage';
import { workbookStyles } from '../resultsWorkbook';
import { columns } from './columns';

const lines = 100;
const firstLine = 5;
const plain = 0;
const heading = 1;
const columnTitle = 2;
const typedText = 3;
const number = 4;

/** The Excel file that teachers fill in with the pupils of a class. */
export function importTemplate(className: string): Uint8Array<ArrayBuffer> {
  const sheet = new XlsxSheetBuilder('Élèves', {
    columnWidths: columns.map(({ width }) => width),
    // Some print it and fill it in by hand first.
    ...{ printed: true, repeatedRow: firstLine - 1 },
    rowHeights: {
      ...{ 1: 24, [firstLine - 1]: 45 },
      ...Object.fromEntries(Array.from({ length: lines }, (_, line) => [firstLine + line, 24])),
    },
  });
  sheet.putCell(1, 1, `Liste des élèves — ${className}`, heading);
  sheet.putCell(
    1,
    2,
    "Un élève par ligne. Gardez les titres des colonnes, puis choisissez « Importer depuis Excel » dans l'application.",
    plain,
  );
  columns.forEach(({ title, field }, index) => {
    sheet.putCell(index + 1, firstLine - 1, title, columnTitle);
    const format = /^(ordre|scolarite)/.test(field) ? number : typedText;
    for (let line = 0; line < lines; line++)
      sheet.putCell(index + 1, firstLine + line, field === 'ordre' ? line + 1 : undefined, format);
  });
  return buildXlsxPackage([sheet], {
    ...workbookStyles,
    cellFormats: [
      ...workbookStyles.cellFormats.slice(0, columnTitle + 1),
      // As text: a telephone number keeps its first zero, and no Excel set to English takes 05/10 for the 10th of May.
      { numberFormat: 49, border: 1 },
      { numberFormat: 1, border: 1, horizontal: 'center' },
    ],
  });
}
