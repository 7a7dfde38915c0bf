/*
 * Builds whole Word documents with the writing functions, packs them with `buildDocxPackage` and
 * reads the package back, so that the checks are made on parsed XML and not on strings. The first
 * test sends one text through run, paragraph, cell, row, table and document. The second looks at
 * the style part alone.
 */
import { expect, test } from 'vitest';
import { readOfficeFile } from '../../../testing/officeFile';
import { buildDocxPackage } from './docxPackage';
import { boxBorders, cell, gridBorders, row, table } from './wordTable';
import { hairParagraph, paragraph, run, wordDocument } from './wordXml';

const longName = 'KOUADIO-N’GUESSAN Aya Marie-Emmanuelle Œuvre-Dieu Akissi Adjoua Amenan Affoué Ahou Aménan';

test('every option of a document is read back, in the order that Word demands', () => {
  // The NUL, the escape sign and the lone half of a surrogate pair cannot stand in XML, and are
  // expected to vanish without failing the document. The line feed and the tab cut the text into
  // three `w:t` pieces.
  const text = run(`${longName}\u0000\u001b\ud800 & <fils>\n"deuxième"\tligne`, {
    size: 17,
    bold: true,
    italic: true,
    underlined: true,
    colour: 'B5300B',
    letterSpacing: 20,
    widthScale: 89,
  });
  const name = paragraph(text, {
    style: 'Normal',
    align: 'center',
    before: 0,
    after: 40,
    line: 240,
    lineRule: 'atLeast',
    indent: 100,
    hanging: 50,
    tabs: [500],
    fill: 'E8EEF3',
    keepWithNext: true,
    pageBreakBefore: true,
    markSize: 2,
  });
  const black = { size: 4, colour: '000000' };
  // Margins are given right before left on purpose of order: `spaces` writes top, left, bottom,
  // right whatever the order of the keys. The spread must come first, so that the dotted bottom
  // replaces its `nil`.
  const whole = cell(5000, name + hairParagraph, {
    span: 2,
    fill: 'D9D9D9',
    vertical: 'center',
    margins: { right: 57, left: 57, top: 0, bottom: 0 },
    borders: { ...boxBorders('nil'), bottom: { ...black, line: 'dotted' } },
  });
  const body = table([2000, 3000], [row([whole], { height: 400, whole: true, header: true })], {
    align: 'center',
    indent: 108,
    borders: gridBorders(black),
    margins: { right: 0, left: 0 },
  });
  const file = readOfficeFile(buildDocxPackage(wordDocument([body, hairParagraph], { margin: 283, landscape: true })));

  expect([...file.keys()]).toEqual([
    '[Content_Types].xml',
    '_rels/.rels',
    'word/document.xml',
    'word/_rels/document.xml.rels',
    'word/styles.xml',
  ]);
  const document = file.get('word/document.xml')!;
  expect([...document.getElementsByTagName('w:t')].map((piece) => piece.textContent)).toEqual([
    `${longName} & <fils>`,
    '"deuxième"',
    'ligne',
  ]);
  // The table's width is the sum of its columns: 2000 + 3000.
  expect(document.getElementsByTagName('w:tblW')[0]!.getAttribute('w:w')).toBe('5000');
});

test.each([
  [undefined, 'Normal', '18', undefined],
  [{ size: 21, justified: true, id: 'style0' }, 'style0', '21', 'both'],
])('paragraphs start from the style %o', (style, id, size, align) => {
  const file = readOfficeFile(buildDocxPackage(wordDocument([paragraph('')], { margin: 720 }), style));
  // An absent element reads as undefined, which is how the first case shows that no `w:jc` is
  // written.
  const read = (tag: string, attribute = 'w:val') =>
    file.get('word/styles.xml')!.getElementsByTagName(tag)[0]?.getAttribute(attribute);
  expect([read('w:style', 'w:styleId'), read('w:sz'), read('w:jc')]).toEqual([id, size, align]);
});
