/*
 * Lays text nodes out, writes them to a PDF and reads that back, so most expectations concern the
 * sizes, positions and fonts found in the file rather than the layout's own figures. `textsOf`
 * puts one node on a single page and returns its texts, and `linesOf` joins these into lines by
 * their height. The faces are loaded once, before any test is declared.
 */
import { expect, test } from 'vitest';
import { face } from '../../../testing/fonts';
import { readPdf, type PdfText } from '../../../testing/readPdf';
import { box, column, measure, singlePage, text, type Node, type Span, type TextOptions } from '.';
import { writePdf } from './write';

const [regular, bold, poppins] = await Promise.all([
  face('LiberationSans-Regular'),
  face('LiberationSans-Bold'),
  face('Poppins-Regular'),
]);
const style = { face: regular, size: 10 };

async function textsOf(node: Node): Promise<PdfText[]> {
  const layout = singlePage({ format: { w: 600, h: 600, margin: 0 }, content: column([node]) });
  return (await readPdf(await writePdf([layout]))).pages[0]!.texts;
}
const linesOf = async (node: Node) => {
  // A line in two styles is written as several texts, so those whose y rounds to the same whole
  // number are joined. A Map keeps the order of insertion, hence lines come out in the order they
  // were read.
  const lines = new Map<number, string>();
  for (const { text, y } of await textsOf(node)) lines.set(Math.round(y), (lines.get(Math.round(y)) ?? '') + text);
  return [...lines.values()];
};

test.each<[string, number, string | Span[], TextOptions, string[]]>([
  ['ends lines at blanks', 60, 'Liste de la classe', { wrap: true }, ['Liste de la', 'classe']],
  ['keeps line feeds', 200, 'Du 5\r\nau 9', {}, ['Du 5', 'au 9']],
  ['divides a word wider than its box', 50, 'anticonstitutionnellement', { wrap: true }, ['anticonstit', 'utionnelle', 'ment']], // prettier-ignore
  ['prefers to divide after a hyphen', 60, 'exploitation-texte', { wrap: true }, ['exploitation-', 'texte']],
  [
    'may end a line where it is told to',
    70,
    'addition/\u200Bsoustraction',
    { wrap: true },
    ['addition/', 'soustraction'],
  ],
  [
    'keeps together what no blank parts',
    50,
    [{ text: 'une note', face: bold }, { text: '/20' }],
    { wrap: true },
    ['une', 'note/20'],
  ],
  ['tells of what it leaves out', 60, 'Un texte bien trop long pour deux', { wrap: true, maxLines: 2 }, ['Un texte bien', 'trop long…']], // prettier-ignore
])('a text %s', async (_, w, content, options, lines) => {
  expect(await linesOf(box({ w }, text(content, style, options)))).toEqual(lines);
});

test('a text gets smaller until it fits, and never larger', async () => {
  // Gives the size of the first text, whether the rightmost edge stays within the box (0.1 of
  // slack for rounding), and the number of lines, counted as distinct heights.
  const sizeIn = async (w: number, h: number, options: TextOptions) => {
    const texts = await textsOf(box({ w, h }, text('KOUADIO Aya Marie-Claire Épiphanie', style, options)));
    return [texts[0]!.size, Math.max(...texts.map(({ x, width }) => x + width)) <= w + 0.1, new Set(texts.map(({ y }) => y)).size]; // prettier-ignore
  };
  expect(await sizeIn(600, 100, {})).toEqual([10, true, 1]);
  const [oneLine, fitsOne] = await sizeIn(100, 100, {});
  // Wrapping turns shrinking off unless it is asked for, whereas the unwrapped call above shrinks
  // by default.
  const [twoLines, fitsTwo, count] = await sizeIn(100, 100, { wrap: true, maxLines: 2, shrink: true });
  expect([fitsOne, fitsTwo, count]).toEqual([true, true, 2]);
  // With the same 100 points of width, two lines leave room for larger letters than one.
  expect(oneLine).toBeLessThan(twoLines as number);
  expect(twoLines).toBeLessThan(10);
  // Three typed lines exceed `maxLines`, but no scale can undo a line feed: the limit becomes
  // max(2, 3) = 3 and the size stays 10.
  const typed = await textsOf(text('un\ndeux\ntrois', style, { wrap: true, maxLines: 2, shrink: true }));
  expect(typed.map(({ text: line, size }) => [line, size])).toEqual(['un', 'deux', 'trois'].map((line) => [line, 10]));
});

test('letters that a font lacks come from another, and nothing is an empty box', async () => {
  // The combining accents must merge into é, the mathematical bold B must come out as a plain B,
  // and the emoji and the control character must vanish without a trace.
  const texts = await textsOf(text('Akpɔ → e\u0301te\u0301 \u{1F600}\u{1D401}ien\u0007', { face: poppins, size: 10 }));
  expect(texts.map(({ text }) => text).join('')).toBe('Akpɔ → été Bien');
  expect(new Set(texts.map(({ font }) => font))).toEqual(new Set(['Poppins-Regular', 'DejaVuSans']));
});

test('what is measured is what is written, with kerning and letters set closer', async () => {
  // Spacing of zero, below zero and above zero, since the measured width has to include it just as
  // the written one does.
  for (const spacing of [0, -0.754, 1.2]) {
    const node = text('AVATAR Tokyo Vérité', { ...style, size: 20, spacing });
    const [written] = await textsOf(node);
    expect(written!.width).toBeCloseTo(measure(node).w, 2);
  }
});
