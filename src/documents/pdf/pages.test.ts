/*
 * Checks pagination by its result: layouts are composed, written to a real PDF and read back, and
 * the texts found on each page are compared with what is expected. The helpers give blocks and
 * rows known heights, so most page ends follow from sums. A page of `format` has 200 - 2 × 20 =
 * 160 points between its margins, less where a header or footer takes its share.
 */
import { expect, test } from 'vitest';
import { face } from '../../../testing/fonts';
import { readPdf } from '../../../testing/readPdf';
import { box, breakable, column, drawnPage, fit, flow, pageBreak, probe, singlePage, space, table, text } from '.';
import { withNext, withRows, type Layout, type Node } from '.';
import { writePdf } from './write';

const regular = await face('LiberationSans-Regular');
const write = (content: string) => text(content, { face: regular, size: 10 });
const block = (name: string, h: number) => box({ h }, write(name));
const format = { w: 200, h: 200, margin: 20 };
const pagesOf = async (...layouts: Layout[]) => (await readPdf(await writePdf(layouts))).pages.map(({ text }) => text);
/**
 * Both ends count: `rows(1, 8)` gives eight rows, and `pageOf` finds them by their keys.
 */
const rows = (from: number, to: number, h = 20) =>
  Array.from({ length: to - from + 1 }, (_, index) => ({
    h,
    key: `row ${from + index}`,
    cells: [write(`r${from + index}`)],
  }));

test('a document flows over its pages and knows what landed where', async () => {
  const layout = flow({
    format,
    header: ({ page }) => (page > 1 ? block('suite', 20) : undefined),
    footer: ({ page, pages }) => block(`${page}/${pages}`, 20),
    body: [
      block('whole', 60),
      table({ columns: [{ flex: 1 }], header: { h: 20, cells: [write('head')] }, rows: rows(1, 8) }),
      probe('closing', column([block('total', 20), block('visa', 40)])),
      pageBreak,
      write('last'),
    ],
  });
  // Page 1 has 140 points beside its footer: 60 for the block, 20 for the table header and three
  // rows of 20. Page 2 also has the suite header, so 120 remain: the table header again and five
  // rows. That fills it, and the closing block of 60 moves on whole.
  expect(await pagesOf(layout)).toEqual([
    'whole head r1 r2 r3 1/4',
    'suite head r4 r5 r6 r7 r8 2/4',
    'suite total visa 3/4',
    'suite last 4/4',
  ]);
  expect(['row 3', 'row 4', 'closing', 'other'].map(layout.pageOf)).toEqual([1, 2, 3, undefined]);
  expect(layout.overflows).toBe(false);
});

test('a heading goes with what follows it, and no page begins with an empty space', async () => {
  const body = [
    block('before', 110),
    space(10),
    withNext(block('Title', 15)),
    space(5),
    table({ columns: [100], header: { h: 10, cells: [write('head')] }, rows: rows(1, 2) }),
  ];
  // After 110 + 10 points 40 are left. Title and space take 20 of them, the table header and one
  // row need 30, so the heading moves too.
  const layout = flow({ format, body });
  expect(await pagesOf(layout)).toEqual(['before', 'Title head r1 r2']);
  const { pages } = await readPdf(await writePdf([layout]));
  // A baseline stands about 9 points below the top of its text, here near 29; a gap of 10 above
  // the title would push it past 31.
  expect(pages[1]!.texts[0]!.y).toBeLessThan(31);
});

test('signatures take the last rows of their table along', async () => {
  const list = (last: number) =>
    table({ columns: [100], header: { h: 10, cells: [write('head')] }, rows: rows(1, last) });
  const pages = (last: number) => pagesOf(flow({ format, body: [list(last), space(5), withRows(block('visa', 40))] }));
  expect(await pages(5)).toEqual(['head r1 r2 r3 r4 r5 visa']);
  // The table of 150 and the space leave 5 points for a block of 40. The table is cut again at 150
  // - 45 = 105, which holds its header and four rows, and the other three go along.
  expect(await pages(7)).toEqual(['head r1 r2 r3 r4', 'head r5 r6 r7 visa']);
  // A table of 30 points cannot give up 45, so it moves whole, together with the title that leads
  // to it.
  const short = [block('before', 80), space(5), withNext(block('Title', 10)), list(1), withRows(block('visa', 40))];
  expect(await pagesOf(flow({ format, body: short }))).toEqual(['before', 'Title head r1 visa']);
});

test('what is kept together but higher than a page leaves no page almost empty', async () => {
  const tall = table({ columns: [100], header: { h: 10, cells: [write('head')] }, rows: rows(1, 8) });
  const body = [block('before', 10), withNext(block('Title', 15)), withNext(tall), block('visa', 20)];
  // The tall table takes 170 points, more than a page, so keeping it whole with the block after it
  // is given up. It starts right below the title, where 135 points hold its header and six rows.
  expect(await pagesOf(flow({ format, body }))).toEqual(['before Title head r1 r2 r3 r4 r5 r6', 'head r7 r8 visa']);
});

test('a heading within a table goes with the row that follows it, and no sliver of a row ends a page', async () => {
  const tall = { cells: [text('a\nb\nc\nd', { face: regular, size: 10 })] };
  const heading = { h: 20, withNext: true, cells: [write('part')] };
  const layout = (last: number) =>
    flow({
      format,
      body: [table({ columns: [100], breakableRows: true, rows: [...rows(1, last), heading, tall] })],
    });
  // Six rows and the heading leave 20 points, too few for two lines of the tall row, so both move.
  // With four rows 60 are left and the row may begin there.
  expect(await pagesOf(layout(6))).toEqual(['r1 r2 r3 r4 r5 r6', 'part a b c d']);
  expect((await pagesOf(layout(4)))[0]).toMatch(/^r1 r2 r3 r4 part a b/);
});

/**
 * Numbered words show a loss, a repetition or a wrong order alike.
 */
const words = Array.from({ length: 150 }, (_, index) => `mot${index}`).join(' ');
const paragraph = text(words, { face: regular, size: 10 }, { wrap: true });
test.each<[string, Node, number, number]>([
  ['a paragraph', paragraph, 3, 0],
  ['a paragraph that may be divided', breakable(paragraph), 3, 0],
  ['a framed paragraph', box({ pad: 10, fill: '#eeeeee' }, column([write('début'), paragraph])), 5, 0],
  [
    'a table row',
    table({ columns: [40, { flex: 1 }], header: { cells: [write('N°'), write('Texte')] }, rows: [{ cells: [write('1'), paragraph] }] }), // prettier-ignore
    4,
    0,
  ],
  ['a drawing', box({ h: 400 }, fit(block('petit', 400))), 2, 1],
])('%s higher than a page loses nothing', async (_, node, count, shrunk) => {
  const layout = flow({ format, body: [block('before', 100), node] });
  const pages = await pagesOf(layout);
  expect(pages).toHaveLength(count);
  expect(Number(layout.overflows)).toBe(shrunk);
  const found = pages.join(' ').match(/mot\d+/g) ?? [];
  expect(found.join(' ')).toBe(shrunk ? '' : words);
});

test('one page fills its height, and a finished page can be drawn small on another', async () => {
  const card = singlePage({
    format,
    content: column([write('top'), { ...box({}), flex: 1 }, write('foot')]),
    overlay: () => box({ align: [1, -1] }, write('visa')),
  });
  const sheet = singlePage({ format, content: fit(drawnPage(card), { align: [-1, 1] }) });
  const { pages } = await readPdf(await writePdf([card, sheet]));
  const places = pages.map(({ texts }) => texts.map(({ text, y, size }) => [text, Math.round(y), Math.round(size)]));
  // The overlay is laid out on the whole page, so its baseline lies below the margin. The sheet
  // draws the card at 160 / 200 = 0.8 from the margin of 20: a baseline of 29 becomes 20 + 29 ×
  // 0.8 = 43, and size 10 becomes 8.
  expect(places).toEqual([
    [['top', 29, 10], ['foot', 178, 10], ['visa', 198, 10]],
    [['top', 43, 8], ['foot', 162, 8], ['visa', 178, 8]],
  ]); // prettier-ignore
});
