/*
 * Draws the panel where a document is signed, with a card for each person: title, room for the
 * hand, dotted line and name. `pdfSignatureCards` takes the signatories as they are and may give
 * nothing, while `pdfSignatureSection` has `signaturesWithVisa` add the parents first and so has
 * at least one card. Both end in `panelOf`, which cuts the cards into lines of `perRow` and frames
 * them.
 */
import { box, column, flex, row, space, type Node } from '../../../documents/pdf';
import { cleanSignatoryName, type Signatory } from '../../../documents/signatories';
import type { ResultsHead } from '../resultsHead';
import { circledIcon } from './headerBlocks';
import { palette } from './palette';
import type { Typeset } from './typesetting';

export interface SignatureSpace {
  readonly title: string;
  readonly name: string;
  /**
   * Without it the title stands alone in the middle of its line.
   */
  readonly icon?: string;
}

/** One space for each of those chosen; four stand in two rows. Nothing without any. */
export function pdfSignatureCards(set: Typeset, signatories: readonly Signatory[], compact = false): Node[] {
  if (signatories.length === 0) return [];
  const perRow = signatories.length === 4 ? 2 : signatories.length;
  return [panelOf(set, signatories, { perRow, room: compact ? 34 : 46, pad: compact ? 5 : 8 })];
}

/** Who signs what goes to the parents, whose own visa always stands at the end. */
export function pdfSignatureSection(set: Typeset, head: ResultsHead, room: number): Node {
  const spaces = signaturesWithVisa(head).map((one) => ({ ...one, icon: one.role === 'maitre' ? 'edit' : 'groups' }));
  // The parents are counted here: four signatories make five spaces, set as 3 and 2, and six
  // spaces are set as 4 and 2.
  return panelOf(set, spaces, { perRow: spaces.length === 5 ? 3 : Math.min(4, spaces.length), room, pad: 6 });
}

/**
 * The teacher and the director stand in only where `signatories` is missing. An empty list is kept
 * as it is and leaves the parents' visa alone.
 */
export const signaturesWithVisa = ({
  signatories,
  teacher,
  director,
}: Pick<ResultsHead, 'signatories' | 'teacher' | 'director'>): readonly (SignatureSpace & { role: string })[] => [
  ...(signatories ?? [
    { role: 'maitre', title: "L'enseignant(e)", name: cleanSignatoryName(teacher) },
    { role: 'directeur', title: 'Le/La Directeur(trice)', name: cleanSignatoryName(director) },
  ]),
  { role: 'parents', title: 'Visa des parents', name: '' },
];

interface PanelSizes {
  perRow: number;
  /** Height left for the hand. */
  room: number;
  pad: number;
}
function panelOf(set: Typeset, spaces: readonly SignatureSpace[], { perRow, room, pad }: PanelSizes): Node {
  const rule = { width: 0.5, colour: palette.line };
  const cards = spaces.map((one) => pdfSignatureCard(set, one, room));
  // Rounding up keeps a last line that is not full: 5 cards at 3 a line give 2 lines. The cards of
  // a short line share its whole width, so they are wider than those above.
  const lines = Array.from({ length: Math.ceil(cards.length / perRow) }, (_, line) => {
    const inLine = cards.slice(line * perRow, (line + 1) * perRow);
    // A single card would otherwise stretch over the whole panel. The test is on all the spaces,
    // so one card left over on a last line still fills it.
    if (spaces.length === 1) return row([box({ w: 255.12 }, cards[0])], { main: 'center' });
    return row(
      inLine.map((one, index) => flex(1, index > 0 ? box({ border: { left: rule } }, one) : one)),
      { cross: 'stretch' },
    );
  });
  return box(
    { fill: palette.signatures, border: { width: 0.7, colour: palette.line }, radius: 8, pad: [pad, 4] },
    column(lines, { cross: 'stretch', gap: 6 }),
  );
}

/**
 * A blank name, as the visa has, is set as a space, so that a text still stands under the dotted
 * line.
 */
const pdfSignatureCard = (set: Typeset, { title, name, icon }: SignatureSpace, room: number): Node =>
  box(
    { pad: [0, 12] },
    column(
      [
        row(
          [
            ...(icon ? [circledIcon(icon, 15), space(5)] : []),
            set(title, 9.5, { bold: true, colour: palette.deepGreen }),
          ],
          { main: 'center', cross: 'center' },
        ),
        space(room),
        pdfDottedLine,
        space(3),
        set(name.trim() || ' ', 10, {
          bold: true,
          align: 'center',
          wrap: true,
          maxLines: 2,
          shrink: true,
        }),
      ],
      { cross: 'stretch' },
    ),
  );

/** To write on. */
const pdfDottedLine: Node = {
  // The line takes all the width it is offered, so it must stand where that width is bounded, as
  // it is inside the cards.
  layout: (room) => ({
    w: room.maxW,
    h: 0.6,
    paint: (surface, x, y) => surface.line(x, y, x + room.maxW, y, { width: 0.6, colour: palette.green, dash: [1, 1] }),
  }),
};
