/*
 * Unpacks an Office file and parses each part as XML, so that tests can query it like a page. On
 * the way a part is checked for characters that XML forbids, then for its syntax, then for the
 * order of the children listed in `schemaOrder`. The first fault found throws with the part's
 * name.
 */
import { Window } from 'happy-dom';
import { strFromU8, unzipSync } from 'fflate';

/**
 * A Word or Excel file as its reader finds it: its parts by name, in order. Throws where Word or Excel would refuse one.
 */
export const readOfficeFile = (bytes: Uint8Array): Map<string, Document> =>
  new Map(Object.entries(unzipSync(bytes)).map(([name, data]) => [name, readPart(name, strFromU8(data))]));

function readPart(name: string, text: string): Document {
  // With the `u` flag a surrogate pair counts as one character, and half a pair is refused. U+000B
  // gives « holds U+b ».
  const forbidden = /[^\t\n\r\u{20}-\u{D7FF}\u{E000}-\u{FFFD}\u{10000}-\u{10FFFF}]/u.exec(text);
  if (forbidden) throw new Error(`${name} holds U+${forbidden[0].codePointAt(0)!.toString(16)}`);
  const parser = new new Window().DOMParser();
  const document = parser.parseFromString(text, 'application/xml') as unknown as Document;
  // The parser reports bad syntax as an element in the document; the order is looked at only where
  // there is none.
  const fault = document.querySelector('parsererror')?.textContent ?? misplaced(document);
  if (fault) throw new Error(`${name}: ${fault}`);
  return document;
}

/** The order in which the schema wants the children that Word and Excel check. */
const schemaOrder: Record<string, string> = {
  'w:pPr':
    'pStyle keepNext keepLines pageBreakBefore framePr widowControl numPr suppressLineNumbers pBdr shd tabs spacing ind contextualSpacing jc textAlignment outlineLvl rPr sectPr',
  'w:rPr':
    'rStyle rFonts b bCs i iCs caps smallCaps strike color spacing w kern position sz szCs highlight u vertAlign',
  'w:tblPr': 'tblStyle tblpPr tblOverlap tblW jc tblCellSpacing tblInd tblBorders shd tblLayout tblCellMar tblLook',
  'w:tcPr': 'tcW gridSpan vMerge tcBorders shd noWrap tcMar textDirection tcFitText vAlign',
  'w:tblBorders': 'top left bottom right insideH insideV',
  'w:tcBorders': 'top left bottom right insideH insideV',
  'w:tcMar': 'top left bottom right',
  'w:tblCellMar': 'top left bottom right',
  'w:tbl': 'tblPr tblGrid tr',
  'w:tr': 'trPr tc',
  'w:sectPr': 'type pgSz pgMar pgBorders pgNumType cols titlePg docGrid',
  worksheet: 'sheetPr dimension sheetViews sheetFormatPr cols sheetData mergeCells pageMargins pageSetup',
  styleSheet: 'numFmts fonts fills borders cellStyleXfs cellXfs cellStyles',
};

/**
 * Gives the first child out of order, or `undefined`. Parents that `schemaOrder` doesn't list are
 * passed over.
 */
function misplaced(document: Document): string | undefined {
  for (const parent of document.querySelectorAll('*')) {
    const order = schemaOrder[parent.tagName]?.split(' ');
    let last = 0;
    for (const { tagName } of order ? parent.children : []) {
      // A child that the list lacks has rank -1, below any `last`, and so counts as misplaced: a
      // new element must be added to its list first.
      const rank = order!.indexOf(tagName.replace('w:', ''));
      // Equal ranks pass, so rows may repeat. In `w:tcPr`, `vMerge` (2) followed by `gridSpan` (1)
      // is refused, as 1 < 2.
      if (rank < last) return `${tagName} stands wrong in ${parent.tagName}`;
      last = rank;
    }
  }
}
