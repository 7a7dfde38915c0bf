/*
 * Draws one slice of a group as a tinted card: title with a badge, captain, numbered members and,
 * under the last member, the teams. All tints and the dark text colour are derived from the
 * group's own colour. The look decides between two ways of building: a card that fills a given
 * height with equal lines, or one that flows and repeats its head on the next page. In the second
 * way heldTogether marks the parts that should not be divided.
 */
import { parseHexColor, hexColour } from '../../../core/colours';
import { box, column, flex, headed, row, space, text, type Colour, type Node } from '../../../documents/pdf';
import { counted } from '../../../core/numbers';
import type { Slice } from './cards';
import {
  captainOr,
  memberText,
  noMembers,
  teamHeading,
  teamMembers,
  teamName,
  type EpsExportTeam,
} from './epsGroupsDocument';
import { ink, type EpsFonts } from './epsGroupsHead';

/** The measures of a card, in points. */
export interface CardLook {
  readonly width: number;
  /** The members share the height of the card; otherwise each line has its own. */
  readonly fills: boolean;
  readonly pad: readonly [vertical: number, horizontal: number];
  /**
   * The diameter of the disc in the group's colour.
   */
  readonly dot: number;
  readonly title: { readonly size: number; readonly height: number };
  readonly badge: { readonly size: number; readonly pad: number };
  readonly captain: number;
  /**
   * Half the height is used as the radius, so the ends are round; a width above the height leaves
   * room for two digits.
   */
  readonly number: { readonly width: number; readonly height: number; readonly size: number };
  readonly name: number;
  readonly nobody: number;
  readonly team: { readonly title: number; readonly members: number };
}

/** Closer than the face's own: a class fits on one page more often. */
const lineHeight = 1.2;
/** On one line the captain's name would be the smallest. */
const twoLines = { lineHeight, wrap: true, maxLines: 2, shrink: true } as const;
/**
 * Compared as text, so a colour counts as white in this lower-case form.
 */
const white = '#ffffff';

/** One group, or a part of it, with room for `lines` members. */
export function groupCard({ group, members, first }: Slice, lines: number, look: CardLook, fonts: EpsFonts): Node {
  const { regular, medium, bold, serif } = fonts;
  const dark = textColourFor(group.colour);
  const pale = tintTowardWhite(group.colour, 0.82);
  const continues = first > 0;
  // The badge counts the whole group, not the slice: both parts of a group of 23 say 23.
  const title = (name: string) =>
    row(
      [
        dot(group.colour, look.dot),
        space(7),
        flex(
          1,
          box(
            { h: look.title.height, align: [-1, 0] },
            text(name, { face: serif, size: look.title.size, colour: dark }),
          ),
        ),
        box(
          { fill: pale, radius: 8, pad: [2, look.badge.pad] },
          text(counted(group.members.length, 'élève'), { face: medium, size: look.badge.size, colour: dark }),
        ),
      ],
      { cross: 'center' },
    );
  const again = title(`${group.name} (suite)`);
  const captain = box(
    { w: 'fill', fill: tintTowardWhite(group.colour, 0.88), radius: 5, pad: [3, 7] },
    text(
      [{ text: 'Capitaine : ', face: bold, colour: dark }, { text: captainOr(group) }],
      { face: regular, size: look.captain, colour: ink.text },
      twoLines,
    ),
  );
  // In a filling card each line takes an equal share of the height. In a flowing one it keeps its
  // own height and is not cut in the middle.
  const slot = (node: Node) => (look.fills ? flex(1, node) : heldTogether(node));
  // A filling card has `lines` rows even with fewer members; the empty ones at the end keep its
  // lines level with those of its neighbours. A flowing card has rows for its own members and no
  // more.
  const rows = Array.from({ length: look.fills ? lines : members.length }, (_, index) => {
    const member = members[index];
    if (!member) return slot(box({ h: 'fill' }));
    // Numbers run on through the slices of a group: with `first` at 22 the first member here is
    // number 23.
    const number = box(
      { w: look.number.width, h: look.number.height, radius: look.number.height / 2, fill: pale, align: [0, 0] },
      text(String(first + index + 1), { face: bold, size: look.number.size, colour: dark }),
    );
    const name = text(
      memberText(member),
      { face: member.isCaptain ? bold : regular, size: look.name, colour: ink.text },
      twoLines,
    );
    // In a flowing card the box without width keeps the line at least 16 points high, also where
    // the name is lower.
    return slot(
      box(
        {
          w: 'fill',
          ...(look.fills && { h: 'fill' }),
          align: [-1, 0],
          border: { bottom: { width: 0.6, colour: ink.line } },
        },
        row([number, space(8), flex(1, name), ...(look.fills ? [] : [box({ w: 0, h: 16 })])], { cross: 'center' }),
      ),
    );
  });
  const nobody = text(noMembers, { face: regular, size: look.nobody, colour: ink.secondary });
  // With nobody to list, the empty flex takes up the height that the rows would have shared.
  const list = members.length > 0 ? rows : [nobody, ...(look.fills ? [flex(1)] : [])];
  // Tinting white gives white again, so a white group gets the grey line as its border.
  const frame = (content: Node) =>
    box(
      {
        ...{ w: look.width, pad: look.pad, radius: 8, fill: tintTowardWhite(group.colour, 0.965) },
        border: { width: 1, colour: group.colour === white ? ink.line : tintTowardWhite(group.colour, 0.4) },
      },
      content,
    );
  const head = continues ? again : title(group.name);
  const begin = [space(5), ...(continues ? [] : [captain]), space(4)];
  // below the last member: beside a long list there is room for them
  const ends = first + members.length === group.members.length;
  const teams = ends ? group.teams.flatMap((team) => teamBlock(team, look, fonts)) : [];
  // A filling card belongs to a single page and needs no repeated head.
  if (look.fills) return frame(column([head, ...begin, ...list, ...teams], { cross: 'stretch' }));
  // no captain stands at the foot of a page without some of the group
  const opening = heldTogether(column([...begin, ...list.slice(0, 3)], { cross: 'stretch' }));
  // The first three entries are already in the opening, so the rest starts at index 3. With fewer
  // entries that rest is empty.
  return headed({ head, again, frame }, column([opening, ...list.slice(3), ...teams], { cross: 'stretch' }));
}

function teamBlock(team: EpsExportTeam, look: CardLook, { regular, bold }: EpsFonts): Node[] {
  const colour = team.members.length > 0 ? ink.text : ink.secondary;
  const heading = (title: string) =>
    row(
      [
        dot(team.colour, 8),
        space(5),
        flex(1, text(title, { face: bold, size: look.team.title, colour: ink.text }, { wrap: true })),
      ],
      { cross: 'center' },
    );
  const members = box(
    { pad: [1, 0, 0, 13] },
    text(teamMembers(team), { face: regular, size: look.team.members, colour }, { wrap: true }),
  );
  // The full heading stands at the start; a team that goes on to another page repeats its name
  // with "(suite)".
  const heads = { head: heading(teamHeading(team)), again: heading(`${teamName(team)} (suite)`) };
  return [space(5), heldTogether(headed(heads, members))];
}

/** Where a card goes on to another page, only what is very long is divided: a large team. */
const heldTogether = (part: Node): Node => ({
  layout(room) {
    // A block of 180 points loses its cut and moves to the next page whole. One of 260 keeps it
    // and may be divided.
    const { cut, ...block } = part.layout(room);
    return block.h > 200 ? { ...block, cut } : block;
  },
});

/** With a thin line, or white would not show. */
const dot = (colour: Colour, size: number): Node =>
  box({ w: size, h: size, radius: size / 2, fill: colour, border: { width: 0.5, colour: ink.line } });

/**
 * Channels run from 0 to 1, and `share` is the part of the way to white: 0.2 with a share of 0.82
 * becomes 0.2 + 0.8 * 0.82 = 0.856.
 */
const tintTowardWhite = (colour: Colour, share: number): Colour =>
  eachChannel(colour, (channel) => channel + (1 - channel) * share);

/** The same colour, dark enough for a text. */
function textColourFor(colour: Colour): Colour {
  const { red, green, blue } = parseHexColor(colour);
  // Perceived brightness, in which green weighs most. '#1e6fe8' comes to about 0.39 and keeps 0.75
  // of each channel; white comes to 1 and keeps 0.45, which makes a mid grey. The lighter the
  // colour, the more it has to be darkened to be read on its own pale tint.
  const light = 0.299 * red + 0.587 * green + 0.114 * blue;
  const factor = light > 0.62 ? 0.45 : light > 0.45 ? 0.6 : 0.75;
  return eachChannel(colour, (channel) => channel * factor);
}

/**
 * The alpha passes through unchanged. `change` has to stay within 0 and 1, as nothing is clamped
 * here.
 */
function eachChannel(colour: Colour, change: (channel: number) => number): Colour {
  const { red, green, blue, alpha } = parseHexColor(colour);
  return hexColour({ red: change(red), green: change(green), blue: change(blue), alpha });
}
