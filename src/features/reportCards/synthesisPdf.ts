/*
 * Lays out the year's averages and ranks of a class as a landscape table that may run over several
 * pages. The texts come ready from `synthesisTexts`, already sorted, so that only widths, colours
 * and spacing are settled here. Above the table stand the title, what the averages lack and the
 * notice; the signatures follow it.
 */
import type { PdfContent, Workshop } from '../../documents/builder';
import { A4_LANDSCAPE, box, column, flow, space, table, withRows } from '../../documents/pdf';
import type { SynthesisDocument } from './documentData';
import { palette } from './frame/palette';
import { pdfSignatureCards } from './frame/signatures';
import { marksNotice } from './frame/transcriptPage';
import { loadTypeset } from './frame/typesetting';
import { spacedYear } from './resultsHead';
import { missingForAll, orderText, synthesisColumns, synthesisRows, synthesisTitle } from './synthesisTexts';

/** The averages and ranks of a class over the year. */
export async function synthesisPdf(data: SynthesisDocument, workshop: Workshop): Promise<PdfContent> {
  const set = await loadTypeset(workshop);
  const { head, order } = data;
  // Undefined where the class lacks nothing; the line and the space above it are then both left
  // out.
  const missing = missingForAll(data);
  const line = { width: 0.5, colour: palette.gridLine };
  const air = data.pupils.length > 20 ? 2 : 4; // a large class takes a page less
  // Columns 1 and 2, the names, are aligned left and the others centred. Wrapping is allowed only
  // above 30 characters, so that a shorter text stays on one line.
  const cell = (content: string, index: number, bold = false, colour: string = palette.text) =>
    box(
      { pad: [air, 6], align: [index === 1 || index === 2 ? -1 : 0, 0] },
      set(content, 10.5, { bold, colour, wrap: content.length > 30, maxLines: 2, shrink: true }),
    );
  // Without signatories the list is empty, and the whole closing block is dropped with its space.
  const signatures = pdfSignatureCards(set, head.signatories ?? []);
  const layout = flow({
    format: { ...A4_LANDSCAPE, margin: 48.52 },
    // A single page gets no number, since `Page 1 / 1` would tell nothing.
    footer: ({ page, pages }) =>
      pages > 1 ? box({ pad: [6, 0, 0, 0], align: [1, 0], w: 'fill' }, set(`Page ${page} / ${pages}`, 8.5)) : undefined,
    body: [
      set(`${head.schoolName} — ${head.className}`, 14, { bold: true, colour: palette.green }),
      space(6),
      set(
        `Année scolaire ${spacedYear(head.schoolYear)} — ${synthesisTitle} (${orderText(order).toLowerCase()})`,
        10.5,
      ),
      ...(missing ? [space(4), set(missing, 10.5)] : []),
      space(10),
      ...marksNotice(set, head.notice),
      table({
        columns: [2, 6, 6, 4.5, 5, 3].map((share) => ({ flex: share })),
        lines: { outer: line, inner: line },
        header: {
          fill: palette.green,
          cells: synthesisColumns.map((title, index) => cell(title, index, true, palette.white)),
        },
        rows: synthesisRows(data).map((texts, index) => ({
          ...(index % 2 === 1 && { fill: palette.zebra }),
          cells: texts.map((content, at) => cell(content, at, at === 0 || at === 5)),
        })),
      }),
      ...(signatures.length > 0 ? [withRows(column([space(12), ...signatures], { cross: 'stretch' }))] : []),
    ],
  });
  return { layouts: [layout] };
}
