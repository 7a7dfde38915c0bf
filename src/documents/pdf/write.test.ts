/*
 * Checks whole documents from their nodes to the finished file. The first tests write a PDF and
 * read back its texts, properties and pictures, or expect the writing to fail. The last two never
 * make a file: `drawn` paints a node on a surface that records its calls, which shows exact places
 * and the order of painting.
 */
import { expect, test } from 'vitest';
import { face } from '../../../testing/fonts';
import { readPdf } from '../../../testing/readPdf';
import { at, box, column, mm, photo, readPicture, repeated, singlePage, stack, table, text } from '.';
import type { Surface } from './surface';
import { writePdf } from './write';

const regular = await face('Poppins-Regular');
const write = (content: string) => text(content, { face: regular, size: 10 });
const format = { w: 200, h: 200, margin: 10 };

test('a document is read back with its texts, fonts and properties', async () => {
  const list = column([text('Liste des élèves', { face: await face('Poppins-Bold'), size: 16 }), write('Koné Ève')]);
  const { pages } = await readPdf(await writePdf([singlePage({ format, content: list })]));
  expect(pages.map((page) => page.text)).toEqual(['Liste des élèves Koné Ève']);
  expect(pages[0]!.texts.map(({ font, size }) => `${font} ${size}`)).toEqual(['Poppins-Bold 16', 'Poppins-Regular 10']);
  const info = { title: 'Répartition – février', author: undefined, subject: 'École · CM1', keywords: 'a b' };
  // An author left undefined must not hinder the writing. `toMatchObject` compares just the keys
  // listed here, and the creator appears although it is not passed in.
  expect((await readPdf(await writePdf([singlePage({ format, content: write('x') })], info))).info).toMatchObject({
    Title: 'Répartition – février',
    Subject: 'École · CM1',
    Keywords: 'a b',
    Creator: 'Marelune',
  });
});

const jpeg =
  '/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDAP//////////////////////////////////////////////////////////////////////////////////////wAALCAABAAIBAREA/8QAFAABAAAAAAAAAAAAAAAAAAAAAv/EABQQAQAAAAAAAAAAAAAAAAAAAAD/2gAIAQEAAD8AT//Z';
const png = 'iVBORw0KGgoAAAANSUhEUgAAAAIAAAACCAYAAABytg0kAAAAFElEQVR42mM8ISfXwMDAwMDEAAUAGCABiFfEQTkAAAAASUVORK5CYII=';
test('photographs are taken in once, whatever their kind', async () => {
  const [first, second] = [jpeg, png].map((content) => readPicture(Uint8Array.from(Buffer.from(content, 'base64')))!);
  expect([first, second].map((picture) => [picture!.width, picture!.height])).toEqual([
    [2, 1],
    [2, 2],
  ]);
  // Bytes of no known kind give undefined instead of an exception, so callers have to check the
  // result.
  expect(readPicture(new Uint8Array([1, 2, 3]))).toBeUndefined();
  // The first picture is placed twice, at 40 and at 20 points. The sizes read back are those of
  // the pictures in pixels, so both uses report 2 by 1.
  const content = column([photo(first!, 40, 40), photo(second!, 40, 40, { radius: 20 }), photo(first!, 20, 20)]);
  const { pages } = await readPdf(await writePdf([singlePage({ format, content })]));
  expect(pages[0]!.images).toEqual([
    { width: 2, height: 1 },
    { width: 2, height: 2 },
    { width: 2, height: 1 },
  ]);
});

test('what stands on every page is read there, and lies in the file once', async () => {
  const head = 'École primaire publique '.repeat(40);
  // Twenty pages share the same block and differ only in their number, p0 to p19. Any saving in
  // bytes therefore comes from how the block is stored.
  const bytesOf = (block: ReturnType<typeof write>) =>
    writePdf(Array.from({ length: 20 }, (_, index) => singlePage({ format, content: column([block, write(`p${index}`)]) }))); // prettier-ignore
  const once = await bytesOf(repeated(180, write(head)));
  const { pages } = await readPdf(once);
  expect(pages.map((page) => page.text)).toEqual(pages.map((_, index) => `${head.trim()} p${index}`));
  // The same head without `repeated` is the yardstick: its content is written out for each of the
  // twenty pages.
  expect(once.length).toBeLessThan((await bytesOf(write(head))).length);
  const pictured = repeated(180, photo(readPicture(Uint8Array.from(Buffer.from(jpeg, 'base64')))!, 9, 9));
  // The async wrapper turns an error thrown before any promise exists into a rejection, which is
  // what `rejects` needs.
  await expect(async () => bytesOf(pictured)).rejects.toThrow('no pictures');
});

test('an impossible colour is a failure, not a file that no reader opens', async () => {
  await expect(async () => writePdf([singlePage({ format, content: box({ fill: 'red' }) })])).rejects.toThrow('red');
});

/** Where boxes and lines are drawn. */
function drawn(node: ReturnType<typeof box>, w: number): string[] {
  // Only the numbers of a call are kept, rounded to whole points; colours and strokes are dropped,
  // and texts are not recorded at all.
  const calls: string[] = [];
  const note =
    (name: string) =>
    (...all: unknown[]) =>
      calls.push(`${name} ${all.filter((value) => typeof value === 'number').map((value) => Math.round(value)).join(' ')}`); // prettier-ignore
  const surface = { rect: note('rect'), line: note('line'), text() {} } as unknown as Surface;
  // The width is fixed and the height unlimited, so heights come from the content alone.
  node.layout({ minW: w, maxW: w, minH: 0, maxH: Infinity }).paint(surface, 0, 0);
  return calls;
}

test('cells of a row are equally high, and columns take their content, their width or their share', () => {
  const fill = '#ffffff';
  const line = { width: 1, colour: '#000000' };
  // Of 130 points, the content column takes 40 and the fixed one 30. The remaining 60 are shared 1
  // to 2, giving 20 and 40. The spanning cell is thus 30 + 20 + 40 = 90 wide. The first row is as
  // high as its highest cell, 25, while the second has its exact 15.
  const node = table({
    columns: ['content', 30, { flex: 1 }, { flex: 2 }],
    lines: { outer: line, left: null, rows: line },
    rows: [
      { cells: [box({ fill, w: 40, h: 10 }), { span: 3, node: box({ fill, h: 25 }) }] },
      { h: 15, cells: [box({ fill }), box({ fill }), box({ fill }), box({ fill })] },
    ],
  });
  // Lines follow all fills. `left: null` suppresses that side, because only an undefined side
  // falls back to `outer`; no lines stand between columns, as neither `columns` nor `inner` is
  // given.
  expect(drawn(node, 130)).toEqual([
    ...['rect 0 0 40 25', 'rect 40 0 90 25'],
    ...['rect 0 25 40 15', 'rect 40 25 30 15', 'rect 70 25 20 15', 'rect 90 25 40 15'],
    ...['line 0 25 130 25', 'line 130 0 130 40', 'line 0 0 130 0', 'line 0 40 130 40'],
  ]);
});

// A millimetre is 72 / 25.4 points, so 100 mm becomes 283 and 25.4 mm exactly 72. The large box
// has no fill and leaves no call; the others are painted in the order of the list.
test('boxes stand at their millimetres, later ones on top', () => {
  const place = (left: number, top: number) => at({ left: mm(left), top: mm(top) }, box({ fill: '#ffffff', w: mm(20), h: mm(10) })); // prettier-ignore
  expect(drawn(stack([box({ w: 400, h: 300 }), place(100, 50), place(0, 25.4)]), 400)).toEqual([
    'rect 283 142 57 28',
    'rect 0 72 57 28',
  ]);
});
