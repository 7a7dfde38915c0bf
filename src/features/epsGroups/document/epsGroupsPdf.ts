/*
 * Lays the groups out on landscape A4, on a single page if that works and otherwise as a flow over
 * several. The faces are loaded first, then singlePageLine tells how much room a member's line
 * would get on one page. Both layouts use the same head and the same division of the groups into
 * slices and rows. They differ in the look they pass to groupCard: on one page the measures follow
 * from the line, in the flow they are fixed.
 */
import type { PdfContent, Workshop } from '../../../documents/builder';
import {
  A4_LANDSCAPE,
  box,
  breakable,
  column,
  flex,
  flow,
  row,
  singlePage,
  space,
  text,
  wrapped,
  type Layout,
  type Node,
} from '../../../documents/pdf';
import { documentTitleStamp } from '../../../documents/printedText';
import { splitIntoRows, longestIn, singlePageLine, slicesOf, type Slice } from './cards';
import { groupCard, type CardLook } from './groupCard';
import { titleOf, type EpsGroupsDocumentData } from './epsGroupsDocument';
import { documentHead, ink, othersTitle, type EpsFonts } from './epsGroupsHead';
import { pupilsWithoutGroup } from './pupilsWithoutGroup';

/** The groups as coloured cards: on one page where they can be read there, else on as many as needed. */
export async function buildEpsGroupsPdf(document: EpsGroupsDocumentData, { face }: Workshop): Promise<PdfContent> {
  const [regular, medium, bold, serif] = await Promise.all([
    face('Poppins-Regular'),
    face('Poppins-Medium'),
    face('Poppins-Bold'),
    face('Lora-Medium'),
  ]);
  const fonts = { regular, medium, bold, serif };
  // Undefined means that one page is not even tried, as for a single group of 23 pupils. With a
  // number the page is laid out, and still given up below if it overflows.
  const line = singlePageLine(document);
  const single = line === undefined ? undefined : onOnePage(document, line, fonts);
  return {
    layouts: [single && !single.overflows ? single : onManyPages(document, fonts)],
    info: { title: titleOf(document), keywords: documentTitleStamp('groupes-eps') },
  };
}

const gap = 10;
const between = (value: number, least: number, most: number) => Math.max(least, Math.min(most, value));
/** So wide that the fullest row, the first, fills the page. */
const cardWidth = (rows: readonly (readonly Slice[])[], width: number) => {
  // Four cards on 800 points get (800 - 3 * 10) / 4 = 192.5 each. Shorter rows keep this width and
  // are centred. Without any row the count is 1, so nothing is divided by zero.
  const cards = rows[0]?.length ?? 1;
  return (width - (cards - 1) * gap) / cards;
};

function onOnePage(document: EpsGroupsDocumentData, line: number, fonts: EpsFonts): Layout {
  const margin = [19.84, 22.68] as const;
  const rows = splitIntoRows(slicesOf(document.groups));
  // The letters grow with the line, within limits. A line of 34.56 gives 17.28, held at 17 for the
  // names; the titles would get 22.95 and are held at 21; the number's height would be 24.9 and is
  // held at 22.
  const nameSize = between(line * 0.5, 12, 17);
  const titleSize = between(nameSize * 1.35, 15, 21);
  const look: CardLook = {
    width: cardWidth(rows, A4_LANDSCAPE.w - 2 * margin[1]),
    fills: true,
    pad: [8, 10],
    dot: 15,
    title: { size: titleSize, height: titleSize + 6 },
    badge: { size: 10.5, pad: 8 },
    captain: 11,
    number: { width: between(line * 0.72, 13, 22) * 1.15, height: between(line * 0.72, 13, 22), size: nameSize * 0.75 },
    name: nameSize,
    nobody: 11,
    team: { title: 9.5, members: 9 },
  };
  // Each band gets free height in proportion to its longest slice, so a member's line is about as
  // high in a row of long cards as in a row of short ones. Every card in a row is given the same
  // number of lines, which keeps the lines level from card to card.
  const bands = rows.flatMap((slices, index) => [
    ...(index ? [space(gap)] : []),
    flex(
      longestIn(slices),
      row(
        slices.map((slice) => groupCard(slice, longestIn(slices), look, fonts)),
        { gap, cross: 'stretch', main: 'center' },
      ),
    ),
  ]);
  const content = [documentHead(document, fonts), ...bands, ...others(document, fonts)];
  return singlePage({ format: { ...A4_LANDSCAPE, margin }, content: column(content, { cross: 'stretch' }) });
}

/**
 * Gives nodes to be spread into the page, none at all where every pupil has a group, so that no
 * empty box is drawn.
 */
function others({ others: names }: EpsGroupsDocumentData, { regular, serif }: EpsFonts): Node[] {
  if (names.length === 0) return [];
  const entries = names.map((name, index) =>
    text(`${index + 1}. ${name}`, { face: regular, size: 11, colour: ink.text }),
  );
  return [
    space(gap),
    box(
      { fill: '#FBFCFD', border: { width: 0.8, colour: '#D5DEE6' }, radius: 9, pad: [8, 12, 8, 10] },
      column([
        text(othersTitle(names), { face: serif, size: 13.5, colour: ink.title }),
        space(4),
        wrapped(entries, { x: 18, y: 4 }),
      ]),
    ),
  ];
}

/**
 * With `fills` false each line has its own height and a card can go on to the next page. The width
 * is left out because it depends on the rows of the document.
 */
const flowing: Omit<CardLook, 'width'> = {
  fills: false,
  pad: [8, 9],
  dot: 14,
  title: { size: 15, height: 20 },
  badge: { size: 9, pad: 7 },
  captain: 9.5,
  number: { width: 16, height: 13, size: 9.6 },
  name: 12,
  nobody: 9.5,
  team: { title: 9, members: 8.5 },
};

function onManyPages(document: EpsGroupsDocumentData, fonts: EpsFonts): Layout {
  // The second and the fourth value are the sides. They must stay equal, since the card width
  // takes away twice the second.
  const margin = [28.35, 34.02, 25.51, 34.02] as const;
  const rows = splitIntoRows(slicesOf(document.groups));
  const look = { ...flowing, width: cardWidth(rows, A4_LANDSCAPE.w - 2 * margin[1]) };
  return flow({
    format: { ...A4_LANDSCAPE, margin },
    body: [
      documentHead(document, fonts),
      ...rows.flatMap((slices, index) => {
        const cards = row(
          slices.map((slice) => groupCard(slice, longestIn(slices), look, fonts)),
          { gap, cross: 'start', main: 'center' },
        );
        // The head would stand alone on its page before long cards.
        return [index === 0 ? breakable(cards) : cards, space(gap)];
      }),
      ...pupilsWithoutGroup(document.others, fonts),
    ],
    footer: ({ page, pages }) =>
      pages > 1
        ? box(
            { w: 'fill', align: [1, 0] },
            text(`Page ${page} / ${pages}`, { face: fonts.regular, size: 8, colour: ink.secondary }),
          )
        : undefined,
  });
}
