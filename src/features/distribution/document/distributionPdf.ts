/*
 * Lays the month out on a single A4 page by searching for the largest scale whose measured height
 * fits. The usual look is tried first, then the compact one, and as a last resort the compact page
 * is laid out wider and shrunk.
 */
import type { PdfContent, Workshop } from '../../../documents/builder';
import { A4, box, fit, measure, singlePage, type Node } from '../../../documents/pdf';
import { loadPdfFonts } from '../../../documents/pdf/fonts';
import { documentTitleStamp } from '../../../documents/printedText';
import type { MonthlyDistributionModel } from './printedMonth';
import type { Look } from './monthTable';
import { layoutMonthlyDistribution } from './pdfLayout';

const format = { ...A4, margin: 20 };
/**
 * Both subtract the margin of 20 twice; a change of `format` must be repeated here.
 */
const width = A4.w - 40;
const height = A4.h - 40;

/** The month on one page, in the largest letters that fit. */
export async function writeMonthlyDistributionPdf(
  document: MonthlyDistributionModel,
  { face }: Workshop,
): Promise<PdfContent> {
  const fonts = await loadPdfFonts(face);
  const content = (look: Look) => layoutMonthlyDistribution(document, fonts, look);
  // The usual look gives up below 0.925, and only then may the compact one go down to 0.86. Each
  // trial lays the month out again, since a new scale wraps lines differently.
  const fitting = (compact: boolean, least: number): Node | undefined => {
    const scale = bestFittingScale(
      least,
      1.4,
      (trial) => measureContentHeight(content({ scale: trial, compact })) <= height,
    );
    return scale === undefined ? undefined : content({ scale, compact });
  };
  const { month, className } = document;
  return {
    layouts: [
      singlePage({
        format,
        content: fitting(false, 0.925) ?? fitting(true, 0.86) ?? drawnSmaller(content({ scale: 0.86, compact: true })),
      }),
    ],
    info: {
      title: ['Répartition mensuelle', month, className].filter(Boolean).join(' – '),
      author: 'Le Marelune',
      keywords: documentTitleStamp('repartition-mensuelle'),
    },
  };
}

const measureContentHeight = (content: Node, room = width): number => measure(box({ w: room }, content)).h;

/** Laid out as on a larger page, which is then drawn on this one. */
function drawnSmaller(content: Node): Node {
  // Content 1000 high for a room of 800 starts at 0.8; the wider layout may need fewer lines, so a
  // larger scale can do.
  const scale = bestFittingScale(
    height / measureContentHeight(content),
    1,
    (trial) => measureContentHeight(content, width / trial) * trial <= height,
  );
  return fit(content, { natural: { w: width / (scale ?? 1) }, align: [0, 1] });
}

/** The largest scale that fits, as far as seven halvings tell; nothing where not even the least does. */
function bestFittingScale(least: number, most: number, fits: (scale: number) => boolean): number | undefined {
  if (!fits(least)) return undefined;
  if (fits(most)) return most;
  // From here `low` fits and `high` does not, which supposes that whatever fits at one scale fits
  // at smaller ones. Seven halvings narrow 0.925–1.4 to about 0.004.
  let [low, high] = [least, most];
  for (let step = 0; step < 7; step++) {
    const middle = (low + high) / 2;
    if (fits(middle)) low = middle;
    else high = middle;
  }
  return low;
}
