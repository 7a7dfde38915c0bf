import { contentTypes, relationships } from '../officePackage';
import { writeStoredZip } from '../storedZip';
import { standaloneXmlDeclaration, xmlDeclaration } from '../xml';
import { wordNamespace } from './wordXml';

/** The only style, which every paragraph starts from. */
export interface DefaultParagraph {
  /** In half-points: 18 is 9 pt. */
  readonly size?: number;
  readonly justified?: boolean;
  /** What `styleId` the paragraphs name. */
  readonly id?: string;
}

/** The bytes of a Word file; `documentXml` is stored as it is. */
export function buildDocxPackage(
  documentXml: string,
  { size = 18, justified = false, id = 'Normal' }: DefaultParagraph = {},
): Uint8Array<ArrayBuffer> {
  const styles =
    `${standaloneXmlDeclaration}<w:styles xmlns:w="${wordNamespace}">` +
    '<w:docDefaults><w:rPrDefault><w:rPr/></w:rPrDefault><w:pPrDefault><w:pPr/></w:pPrDefault></w:docDefaults>' +
    `<w:style w:type="paragraph" w:default="1" w:styleId="${id}"><w:name w:val="Normal"/>` +
    `${justified ? '<w:pPr><w:jc w:val="both"/></w:pPr>' : ''}<w:rPr><w:sz w:val="${size}"/></w:rPr></w:style></w:styles>`;
  const types = contentTypes(
    ['xml', 'rels'],
    [
      { part: 'word/document.xml', kind: 'wordprocessingml.document.main' },
      { part: 'word/styles.xml', kind: 'wordprocessingml.styles' },
    ],
  );
  return writeStoredZip([
    { name: '[Content_Types].xml', text: xmlDeclaration + types },
    { name: '_rels/.rels', text: xmlDeclaration + relationships([['officeDocument', 'word/document.xml']]) },
    { name: 'word/document.xml', text: documentXml },
    { name: 'word/_rels/document.xml.rels', text: xmlDeclaration + relationships([['styles', 'styles.xml']]) },
    { name: 'word/styles.xml', text: styles },
  ]);
}
