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
const date = 4;
const number = 5;

/** The Excel file that teachers fill in with the pupils of a class. */
export function importTemplate(className: string): Uint8Array<ArrayBuffer> {
  const sheet = new XlsxSheetBuilder('Élèves', {
    columnWidths: columns.map(({ width }) => width),
    rowHeights: { 1: 24, [firstLine - 1]: 45 },
  });
  sheet.putCell(1, 1, `Liste des élèves — ${className}`, heading);
  sheet.putCell(
    1,
    2,
    'Un élève par ligne. Gardez les titres des colonnes, puis choisissez « Importer depuis Excel » dans l’application.',
    plain,
  );
  columns.forEach(({ title, field }, index) => {
    sheet.putCell(index + 1, firstLine - 1, title, columnTitle);
    const format = field === 'date_naissance' ? date : /^(ordre|scolarite)/.test(field) ? number : typedText;
    for (let line = 0; line < lines; line++)
      sheet.putCell(index + 1, firstLine + line, field === 'ordre' ? line + 1 : undefined, format);
  });
  return buildXlsxPackage([sheet], {
    ...workbookStyles,
    numberFormats: { 164: 'dd/mm/yyyy' },
    cellFormats: [
      ...workbookStyles.cellFormats.slice(0, columnTitle + 1),
      { numberFormat: 49, border: 1 }, // as text: a telephone number keeps its first zero
      { numberFormat: 164, border: 1, horizontal: 'center' },
      { numberFormat: 1, border: 1, horizontal: 'center' },
    ],
  });
}
