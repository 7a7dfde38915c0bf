import { contentTypes, relationships } from '../officePackage';
import { writeStoredZip } from '../storedZip';
import { escapeXml, standaloneXmlDeclaration } from '../xml';
import { spreadsheetNamespace, type XlsxSheetBuilder } from './sheetBuilder';
import { stylesXml, type WorkbookStyles } from './workbookStyles';

/** The bytes of an Excel file. Its formulas are counted again when it is opened. */
export function buildXlsxPackage(sheets: readonly XlsxSheetBuilder[], styles: WorkbookStyles): Uint8Array<ArrayBuffer> {
  const file = (index: number) => `worksheets/sheet${index + 1}.xml`;
  const types = contentTypes(
    ['rels', 'xml'],
    [
      { part: 'xl/workbook.xml', kind: 'spreadsheetml.sheet.main' },
      ...sheets.map((_, index) => ({ part: `xl/${file(index)}`, kind: 'spreadsheetml.worksheet' })),
      { part: 'xl/styles.xml', kind: 'spreadsheetml.styles' },
    ],
  );
  const workbook =
    `<workbook xmlns="${spreadsheetNamespace}" ` +
    'xmlns:r="http://schemas.openxmlformats.org/officeDocument/2006/relationships"><sheets>' +
    sheets
      .map(({ name }, index) => `<sheet name="${escapeXml(name)}" sheetId="${index + 1}" r:id="rId${index + 1}"/>`)
      .join('') +
    `</sheets>${repeatedRows(sheets)}<calcPr calcId="191029" fullCalcOnLoad="1"/></workbook>`;
  const workbookTargets = relationships([
    ...sheets.map((_, index) => ['worksheet', file(index)] as const),
    ['styles', 'styles.xml'],
  ]);
  return writeStoredZip([
    { name: '[Content_Types].xml', text: standaloneXmlDeclaration + types },
    { name: '_rels/.rels', text: standaloneXmlDeclaration + relationships([['officeDocument', 'xl/workbook.xml']]) },
    { name: 'xl/workbook.xml', text: standaloneXmlDeclaration + workbook },
    { name: 'xl/_rels/workbook.xml.rels', text: standaloneXmlDeclaration + workbookTargets },
    { name: 'xl/styles.xml', text: stylesXml(styles) },
    ...sheets.map((sheet, index) => ({ name: `xl/${file(index)}`, text: sheet.toXml() })),
  ]);
}

function repeatedRows(sheets: readonly XlsxSheetBuilder[]): string {
  const names = sheets.flatMap(({ name, layout: { repeatedRow: row } }, index) => {
    const rows = escapeXml(`'${name.replaceAll("'", "''")}'!$${row}:$${row}`);
    return row ? [`<definedName name="_xlnm.Print_Titles" localSheetId="${index}">${rows}</definedName>`] : [];
  });
  return names.length > 0 ? `<definedNames>${names.join('')}</definedNames>` : '';
}
