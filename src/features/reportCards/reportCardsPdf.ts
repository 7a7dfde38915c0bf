/*
 * Lays out the report cards of a class as PDF content. All cards are typeset at one common level,
 * taken from a card that is fuller than most, and the finished pages are then either returned as
 * they are or grouped by `sheetOf` into sheets with cutting lines. Both checks come first, so a
 * bad request fails before the typeset is loaded.
 */
import { AppError } from '../../core/errors';
import type { PdfContent, Workshop } from '../../documents/builder';
import {
  A4,
  A4_LANDSCAPE,
  box,
  canvas,
  column,
  drawnPage,
  fit,
  row,
  singlePage,
  type Layout,
} from '../../documents/pdf';
import { documentTitleStamp } from '../../documents/printedText';
import type { CardsPerSheet, ReportCardsDocument } from './documentData';
import { pageWhenWritten } from './frame/transcriptPage';
import { loadTypeset } from './frame/typesetting';
import { transcriptPages } from './transcriptLayout';

const sheets = {
  1: { ...A4, columns: 1, rows: 1, margin: 0 },
  2: { ...A4_LANDSCAPE, columns: 2, rows: 1, margin: 7.09 },
  4: { ...A4, columns: 2, rows: 2, margin: 7.09 },
} as const satisfies Record<CardsPerSheet, object>;

/** The report cards of a class, one, two or four to a sheet. */
export async function reportCardsPdf(data: ReportCardsDocument, workshop: Workshop): Promise<PdfContent> {
  const { head, cards, perSheet } = data;
  // The type admits only the keys of `sheets`, but a value that comes in at run time may be
  // another: 3 stops here instead of failing later on a missing format.
  if (!Object.hasOwn(sheets, perSheet)) throw new RangeError('nombre de bulletins par feuille non prévu');
  if (cards.length === 0) throw new AppError('Aucun bulletin à imprimer.');
  const set = await loadTypeset(workshop);
  const transcripts = transcriptPages(set, head);
  const level = transcripts.levelOf(usualOf(cards)); // the cards of a class look alike
  const pages = cards.map((card) => pageWhenWritten(() => transcripts.page(card, level)));
  const layouts =
    perSheet === 1
      ? pages
      : Array.from({ length: Math.ceil(pages.length / perSheet) }, (_, sheet) =>
          sheetOf(pages.slice(sheet * perSheet, (sheet + 1) * perSheet), perSheet),
        );
  return { layouts, info: { title: documentTitleStamp('bulletins-classe') } };
}

type Card = ReportCardsDocument['cards'][number];
/** As full as nearly all others are: one long appreciation tightens its own card alone. */
function usualOf(cards: readonly Card[]): Card {
  // A line break weighs as much as 90 characters, since it uses up a line however short its text
  // is.
  const weight = ({ transcript }: Card) =>
    transcript.compositions_mensuelles.length * 100 +
    transcript.appreciation.replaceAll('\n', () => ' '.repeat(90)).length;
  // With 30 cards the index is floor(0.9 × 29) = 26, so three cards may be heavier. The list must
  // not be empty, which the caller has checked.
  return cards.toSorted((one, other) => weight(one) - weight(other))[Math.floor(0.9 * (cards.length - 1))]!;
}

function sheetOf(cards: readonly Layout[], perSheet: CardsPerSheet): Layout {
  const { w, h, columns, rows, margin } = sheets[perSheet];
  // A last sheet that is not full passes `undefined` here; the empty box keeps its size and the
  // other cards their places.
  const cell = (card: Layout | undefined) =>
    box({ w: w / columns, h: h / rows, pad: margin }, card && fit(drawnPage(card), { enlarge: true }));
  const lines = Array.from({ length: rows }, (_, line) =>
    row(Array.from({ length: columns }, (__, place) => cell(cards[line * columns + place]))),
  );
  const cut = { width: 0.5, colour: '#9AA59F', dash: [8, 6] } as const;
  return singlePage({
    format: { w, h, margin: 0 },
    content: column(lines),
    overlay: () =>
      canvas(w, h, (surface) => {
        for (let at = 1; at < columns; at++) surface.line((w * at) / columns, 0, (w * at) / columns, h, cut);
        for (let at = 1; at < rows; at++) surface.line(0, (h * at) / rows, w, (h * at) / rows, cut);
      }),
  });
}
