/*
 * Gathers the XML parts of a workbook and zips them into one file. Each sheet is known by its
 * place in the given list: that place gives its file name, its `sheetId`, its relationship and the
 * sheet that its repeated titles belong to, so all of them must be derived from the same order.
 */
import { contentTypes, relationships, zipParts } from '../officePackage';
import { escapeXml, standaloneXmlDeclaration } from '../xml';
import { spreadsheetNamespace, type XlsxSheetBuilder } from './sheetBuilder';
import { stylesXml, type WorkbookStyles } from './workbookStyles';

/** The bytes of an Excel file. Its formulas are counted again when it is opened. */
export function buildXlsxPackage(sheets: readonly XlsxSheetBuilder[], styles: WorkbookStyles): Uint8Array<ArrayBuffer> {
  // Relative to `xl/`, as the workbook's relationships want it; content types and part names add
  // that folder. Index 0 gives `worksheets/sheet1.xml`.
  const file = (index: number) => `worksheets/sheet${index + 1}.xml`;
  const types = contentTypes(
    ['rels', 'xml'],
    [
      { part: 'xl/workbook.xml', kind: 'spreadsheetml.sheet.main' },
      ...sheets.map((_, index) => ({ part: `xl/${file(index)}`, kind: 'spreadsheetml.worksheet' })),
      { part: 'xl/styles.xml', kind: 'spreadsheetml.styles' },
    ],
  );
  // The schema wants the defined names after the sheets and before `calcPr`, whose
  // `fullCalcOnLoad` asks for the new count on opening.
  const workbook =
    `<workbook xmlns="${spreadsheetNamespace}" ` +
    'xmlns:r="http://schemas.openxmlformats.org/officeDocument/2006/relationships"><sheets>' +
    sheets
      .map(({ name }, index) => `<sheet name="${escapeXml(name)}" sheetId="${index + 1}" r:id="rId${index + 1}"/>`)
      .join('') +
    `</sheets>${repeatedRows(sheets)}<calcPr calcId="191029" fullCalcOnLoad="1"/></workbook>`;
  // Sheets stand before the styles, because the workbook refers to them as `rId1`, `rId2` and so
  // on by their place.
  const workbookTargets = relationships([
    ...sheets.map((_, index) => ['worksheet', file(index)] as const),
    ['styles', 'styles.xml'],
  ]);
  return zipParts({
    '[Content_Types].xml': standaloneXmlDeclaration + types,
    '_rels/.rels': standaloneXmlDeclaration + relationships([['officeDocument', 'xl/workbook.xml']]),
    'xl/workbook.xml': standaloneXmlDeclaration + workbook,
    'xl/_rels/workbook.xml.rels': standaloneXmlDeclaration + workbookTargets,
    'xl/styles.xml': stylesXml(styles),
    ...Object.fromEntries(sheets.map((sheet, index) => [`xl/${file(index)}`, sheet.toXml()])),
  });
}

/**
 * Excel keeps the repeated titles of a sheet as a defined name of the workbook, not in the sheet
 * itself.
 */
function repeatedRows(sheets: readonly XlsxSheetBuilder[]): string {
  const names = sheets.flatMap(({ name, layout: { repeatedRow: row } }, index) => {
    // Apostrophes are doubled as in a formula: row 3 of « L'année » gives `'L''année'!$3:$3`. The
    // text is also built for a sheet without such a row, then dropped below.
    const rows = escapeXml(`'${name.replaceAll("'", "''")}'!$${row}:$${row}`);
    return row ? [`<definedName name="_xlnm.Print_Titles" localSheetId="${index}">${rows}</definedName>`] : [];
  });
  // Without any name the element is left out altogether rather than written empty.
  return names.length > 0 ? `<definedNames>${names.join('')}</definedNames>` : '';
}
