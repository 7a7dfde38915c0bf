import { valueAt } from '../../core/valueAt';
import { escapeXml, standaloneXmlDeclaration } from '../xml';

/**
 * WordprocessingML as text. Word refuses children that stand out of the schema's order, so documents are written with
 * these functions. Lengths are in twentieths of a point, font sizes in half-points, as the format counts them.
 */
export const wordNamespace = 'http://schemas.openxmlformats.org/wordprocessingml/2006/main';
export const mmToTwips = (millimetres: number): number => Math.round(millimetres * 56.6929);
export const halfPoints = (points: number): number => Math.round(points * 2);

type Attributes = Readonly<Record<string, string | number | undefined>>;

/** `<w:name …/>`, or with a content. */
export function element(name: string, attributes: Attributes, content?: string): string {
  const written = Object.entries(attributes)
    .map(([key, value]) => (value === undefined ? '' : ` w:${key}="${value}"`))
    .join('');
  return content === undefined ? `<w:${name}${written}/>` : `<w:${name}${written}>${content}</w:${name}>`;
}
/** An element that holds one value; nothing without it. */
export const valued = (name: string, value: string | number | undefined): string =>
  value === undefined ? '' : element(name, { val: value });
export const flag = (name: string, on: boolean | undefined): string => (on ? `<w:${name}/>` : '');
export const shading = (fill: string | undefined): string =>
  fill === undefined ? '' : element('shd', { val: 'clear', color: 'auto', fill });

export interface RunStyle {
  readonly size: number;
  /** `null`: the paragraph's own. */
  readonly font?: string | null;
  readonly bold?: boolean;
  readonly italic?: boolean;
  readonly underlined?: boolean;
  /** Six hexadecimal digits, as every colour here. */
  readonly colour?: string;
  readonly letterSpacing?: number;
  /** The letters' width in percent. */
  readonly widthScale?: number;
}

const specialCharacters = { '\t': '<w:tab/>', '\u2011': '<w:noBreakHyphen/>' } satisfies Readonly<
  Record<string, string>
>;

/**
 * A text with one look. Line feeds, tabs and hyphens that hold a line together are kept. A dash that is held to what follows
 * becomes a minus, which holds by itself: the fonts of Word draw a box for the invisible sign.
 */
export function run(text: string, style: RunStyle): string {
  const { font = 'Arial' } = style;
  const properties = [
    font === null ? '' : element('rFonts', { ascii: font, cs: font, eastAsia: font, hAnsi: font }),
    flag('b', style.bold),
    flag('bCs', style.bold),
    flag('i', style.italic),
    flag('iCs', style.italic),
    valued('color', style.colour),
    valued('spacing', style.letterSpacing),
    valued('w', style.widthScale),
    valued('sz', style.size),
    valued('szCs', style.size),
    valued('u', style.underlined ? 'single' : undefined),
  ];
  const pieces = text
    .replaceAll('–\u2060', '−')
    .split(/(\r\n|[\r\n\t\u2011])/)
    .map((piece, index) =>
      index % 2 === 0
        ? `<w:t xml:space="preserve">${escapeXml(piece)}</w:t>`
        : (valueAt(specialCharacters, piece) ?? '<w:br/>'),
    );
  return `<w:r><w:rPr>${properties.join('')}</w:rPr>${pieces.join('')}</w:r>`;
}

export interface ParagraphStyle {
  readonly align?: 'left' | 'center' | 'right' | 'both';
  readonly before?: number;
  readonly after?: number;
  /** The height of a line: in 240ths of its own with `auto`. */
  readonly line?: number;
  readonly lineRule?: 'auto' | 'exact' | 'atLeast';
  readonly indent?: number;
  readonly hanging?: number;
  /** Where the tabs lead. */
  readonly tabs?: readonly number[];
  readonly fill?: string;
  readonly keepWithNext?: boolean;
  readonly pageBreakBefore?: boolean;
  readonly style?: string;
  /** The size of the paragraph's mark, which gives an empty one its height. */
  readonly markSize?: number;
}

/** Lines of exactly so many millimetres, with nothing around them. */
export const exactLine = (millimetres: number): ParagraphStyle => ({
  before: 0,
  after: 0,
  line: mmToTwips(millimetres),
  lineRule: 'exact',
});

export function paragraph(content: string, style: ParagraphStyle = {}): string {
  const { before, after, line, lineRule, indent, hanging } = style;
  const spaced = [before, after, line].some((value) => value !== undefined);
  const properties = [
    valued('pStyle', style.style),
    flag('keepNext', style.keepWithNext),
    flag('pageBreakBefore', style.pageBreakBefore),
    shading(style.fill),
    style.tabs ? element('tabs', {}, style.tabs.map((pos) => element('tab', { val: 'left', pos })).join('')) : '',
    spaced ? element('spacing', { before, after, line, lineRule }) : '',
    indent === undefined ? '' : element('ind', { left: indent, hanging }),
    valued('jc', style.align),
    style.markSize === undefined ? '' : element('rPr', {}, valued('sz', style.markSize)),
  ];
  return `<w:p><w:pPr>${properties.join('')}</w:pPr>${content}</w:p>`;
}

/** Hardly higher than nothing: between two tables, which Word would join. */
export const hairLine = (style: ParagraphStyle = {}): string =>
  paragraph('', { before: 0, after: 0, line: 20, lineRule: 'exact', markSize: 2, ...style });
/** Word wants a paragraph after a table that ends a cell or the document. */
export const hairParagraph = hairLine();

export interface Page {
  readonly landscape?: boolean;
  /** The same on the four sides, or one each. */
  readonly margin:
    | number
    | { readonly top: number; readonly right: number; readonly bottom: number; readonly left: number };
  /** From the edge to a header or a footer. */
  readonly headerDistance?: number;
}

/** The whole main part: A4 pages that hold `body`, one block after the other. */
export function wordDocument(body: readonly string[], { landscape, margin, headerDistance = 0 }: Page): string {
  const sides = typeof margin === 'number' ? { top: margin, right: margin, bottom: margin, left: margin } : margin;
  const size = landscape ? { w: 16838, h: 11906, orient: 'landscape' } : { w: 11906, h: 16838 };
  const section =
    element('pgSz', size) + element('pgMar', { ...sides, header: headerDistance, footer: headerDistance, gutter: 0 });
  return (
    `${standaloneXmlDeclaration}<w:document xmlns:w="${wordNamespace}" ` +
    'xmlns:r="http://schemas.openxmlformats.org/officeDocument/2006/relationships">' +
    `<w:body>${body.join('')}${element('sectPr', {}, section)}</w:body></w:document>`
  );
}
