/*
 * Packs a document's XML into the smallest set of parts used here: the content types, the
 * relationships, the text and one default style built from the options.
 */
import { contentTypes, relationships, zipParts } from '../officePackage';
import { standaloneXmlDeclaration, xmlDeclaration } from '../xml';
import { wordNamespace } from './wordXml';

/** The only style, which every paragraph starts from. */
export interface DefaultParagraph {
  /** In half-points: 18 is 9 pt. */
  readonly size?: number;
  /**
   * Both edges are aligned; otherwise no alignment is written.
   */
  readonly justified?: boolean;
  /** What `styleId` the paragraphs name. */
  readonly id?: string;
}

/** The bytes of a Word file; `documentXml` is stored as it is. */
export function buildDocxPackage(
  documentXml: string,
  { size = 18, justified = false, id = 'Normal' }: DefaultParagraph = {},
): Uint8Array<ArrayBuffer> {
  // `id` changes only the identifier that paragraphs refer to; the style's name stays `Normal`.
  const styles =
    `${standaloneXmlDeclaration}<w:styles xmlns:w="${wordNamespace}">` +
    '<w:docDefaults><w:rPrDefault><w:rPr/></w:rPrDefault><w:pPrDefault><w:pPr/></w:pPrDefault></w:docDefaults>' +
    `<w:style w:type="paragraph" w:default="1" w:styleId="${id}"><w:name w:val="Normal"/>` +
    `${justified ? '<w:pPr><w:jc w:val="both"/></w:pPr>' : ''}<w:rPr><w:sz w:val="${size}"/></w:rPr></w:style></w:styles>`;
  // Every part beyond the two extensions needs its kind declared here.
  const types = contentTypes(
    ['xml', 'rels'],
    [
      { part: 'word/document.xml', kind: 'wordprocessingml.document.main' },
      { part: 'word/styles.xml', kind: 'wordprocessingml.styles' },
    ],
  );
  // Relationship targets are relative to their source's folder: `styles.xml` means
  // `word/styles.xml`.
  return zipParts({
    '[Content_Types].xml': xmlDeclaration + types,
    '_rels/.rels': xmlDeclaration + relationships([['officeDocument', 'word/document.xml']]),
    'word/document.xml': documentXml,
    'word/_rels/document.xml.rels': xmlDeclaration + relationships([['styles', 'styles.xml']]),
    'word/styles.xml': styles,
  });
}
