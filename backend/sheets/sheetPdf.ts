import type { PdfContent, Workshop } from '../../src/documents/builder';
import { A4, box, column, flex, flow, mm, row, space, table, text, withNext, type Node } from '../../src/documents/pdf';
import type { Pair, PrintedSheet } from './printedSheet';

const margin = 28.35;
const line = { width: 0.5, colour: '#000000' };
const lines = { outer: line, inner: line };
const grey = '#D9D9D9';

export async function sheetPdf(sheet: PrintedSheet, { face }: Workshop): Promise<PdfContent> {
  const [regular, bold] = await Promise.all([face('LiberationSerif-Regular'), face('LiberationSerif-Bold')]);
  const plain = (content: string, size = 10) => text(content, { face: regular, size }, { wrap: true });
  const strong = (content: string, align: 'left' | 'center' = 'left', size = 10) =>
    text(content, { face: bold, size }, { wrap: true, align });
  const pair = ([label, value]: Pair) =>
    text([{ text: `${label} : `, face: bold }, { text: value }], { face: regular, size: 10 }, { wrap: true });
  const cell = (content: Node) => box({ pad: [2, 3.5] }, content);
  const frame = (pairs: readonly Pair[]) =>
    box({ border: line, pad: [3, 4] }, column(pairs.map(pair), { cross: 'stretch' }));
  const heading = (content: string) => withNext(box({ margin: [6, 0, 2, 0] }, strong(content)));
  const whole = (content: string, fill: string, align: 'left' | 'center') => ({
    fill,
    cells: [{ span: 4, node: cell(strong(content, align)) }],
  });

  const layout = flow({
    format: { ...A4, margin },
    footer: ({ page, pages }) =>
      box(
        { pad: [6, 0, 0, 0] },
        row([
          flex(1, text(sheet.foot, { face: regular, size: 8 })),
          text(`${page}/${pages}`, { face: regular, size: 8 }),
        ]),
      ),
    body: [
      strong(sheet.title, 'center', 13),
      space(4),
      row([flex(1, frame(sheet.left)), space(mm(3)), box({ w: mm(40) }, frame(sheet.right))]),
      ...(sheet.skills.length > 0
        ? [
            heading('HABILETÉS ET CONTENUS'),
            table({
              columns: [mm(30), { flex: 1 }],
              lines,
              rows: sheet.skills.map(([skill, content]) => ({ cells: [cell(strong(skill)), cell(plain(content))] })),
            }),
          ]
        : []),
      ...(sheet.situation ? [heading("SITUATION D'APPRENTISSAGE"), plain(sheet.situation)] : []),
      heading('DÉROULEMENT'),
      table({
        columns: [96.38, { flex: 1 }, 73.7, 176.88],
        lines,
        header: { fill: grey, cells: sheet.columns.map((title) => cell(strong(title, 'center', 9.5))) },
        rows: sheet.parts.flatMap((part) => [
          whole(part.title, grey, 'center'),
          ...part.lines.flatMap(({ cells: [step, ...others], written }) => [
            { cells: [cell(strong(step)), ...others.map((content) => cell(plain(content)))] },
            ...(written ? [whole(`TRACE ÉCRITE : ${written}`, '#F2F2F2', 'left')] : []),
          ]),
        ]),
      }),
    ],
  });
  return { layouts: [layout], info: { title: sheet.title } };
}
