/*
 * Makes the drawing functions for cells, names, headings and frames, bound to the two fonts given
 * to recapBoxes. They all end in placed, which turns millimetres into a position and a size. A
 * name first passes through pdfNameBox, which works out its letter size and spacing and then uses
 * the common cell. Nothing here keeps track of what is already drawn, so callers choose the
 * positions and the order.
 */
import {
  at,
  box,
  canvas,
  flex,
  mm,
  pdfIconFromSvgPath,
  row,
  stack,
  text,
  type BoxOptions,
  type Colour,
  type Face,
  type Node,
} from '../../documents/pdf';
import { estimateTextWidth, pointsToMm } from '../../documents/printedText';
import { fitLine } from './recapContent';

// What the pages of the table are made of: boxes at fixed places, in millimetres.

export const colours = {
  /** Labels and totals. */
  green: '#0A3D22',
  /** Headings, separators and frames. */
  dark: '#0F5530',
  pale: '#E6F1E9',
  soft: '#CFE5D5',
  mint: '#BCDDC4',
  gold: '#F4C04E',
  shade: '#F3F8F4',
  line: '#4E7A5C',
  frame: '#8FB09A',
  orange: '#C25A00',
  text: '#0D1311',
} as const;

export interface RecapFonts {
  readonly regular: Face;
  readonly bold: Face;
}
interface Place {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}
export interface TextBox extends Place {
  readonly size?: number;
  readonly bold?: boolean;
  /** Six hexadecimal digits, or with `#`. */
  readonly colour?: Colour | undefined;
  readonly fill?: Colour;
  /**
   * For x, -1 is the left and 0 the centre; a negative x also sets the lines of the text flush
   * left.
   */
  readonly align?: readonly [x: number, y: number];
  readonly wrap?: boolean;
  /**
   * Left out, the cell gets a thin line; an empty object replaces that default and draws none.
   */
  readonly border?: BoxOptions['border'];
  /** Between letters, in points. */
  readonly spacing?: number;
}
interface Heading extends Place {
  readonly size?: number;
  readonly colour?: Colour;
  readonly fill?: Colour;
  readonly icon?: string;
  readonly iconColour?: Colour;
  /** Of a slanted piece at the left end, under the icon. */
  readonly tab?: Colour;
}
export type RecapBoxes = ReturnType<typeof recapBoxes>;

const radius = mm(1.8);

export function recapBoxes({ regular, bold }: RecapFonts) {
  // Width and height come after the options, so no option can override the size of the place.
  const placed = ({ left, top, width, height }: Place, options: BoxOptions, content?: Node): Node =>
    at({ left: mm(left), top: mm(top) }, box({ ...options, w: mm(width), h: mm(height) }, content));

  const textBox = (content: string, given: TextBox): Node => {
    const { size = 8.5, colour, fill, align = [0, 0], wrap, spacing = 0 } = given;
    // recapContent gives its colours without `#`: 'B5300B' becomes '#B5300B', while black or no
    // colour becomes the softer text colour.
    const look = { face: given.bold ? bold : regular, size, colour: drawn(colour), spacing };
    const options = { wrap, shrink: true, lineHeight: 1.25, align: align[0] < 0 ? 'left' : 'center' } as const;
    const border = given.border ?? { width: 0.5, colour: colours.line };
    // An empty string still gives a box with its fill and border, which separator bands and lines
    // without a pupil need. The padding of 1 mm on both sides matches the 2 mm that fitLine takes
    // off the column.
    return placed(
      given,
      { pad: [0, mm(1)], align, border, ...(fill && { fill }) },
      content ? text(content, look, options) : undefined,
    );
  };

  return {
    pdfTextBox: textBox,

    /** A long name gets smaller letters and, where these are not enough, narrower gaps between them. */
    pdfNameBox(name: string, given: Omit<TextBox, 'spacing' | 'align'>): Node {
      const { size, widthScale } = fitLine(name, given.width, given.size);
      // The letters themselves are not narrowed here: the width that the scale would save is taken
      // from the gaps. A name of 30 letters and 70 mm in a column of 66 has 64 mm of room, so the
      // scale is 91, the excess 6.3 mm, and each of the 29 gaps loses 0.217 mm. A single letter
      // has no gap to divide by.
      const excess = estimateTextWidth(name, size) * (1 - widthScale / 100);
      const spacing = excess && name.length > 1 ? -excess / pointsToMm / (name.length - 1) : 0;
      return textBox(name, { ...given, size, spacing, align: [-1, 0] });
    },

    pdfSectionHeading(title: string, given: Heading): Node {
      const { size = 11, colour = '#FFFFFF', fill = colours.dark, icon, iconColour = colour, tab, height } = given;
      const label = text(title, { face: bold, size, colour }, { align: 'center', lineHeight: 1.25 });
      // In the same unit as the results of mm(), so half the difference to the height centres the
      // icon.
      const iconSize = 1.9 * size;
      // The tab comes before the icon so that it lies underneath. With an icon the label begins 11
      // mm in and is centred in the room that remains.
      return placed(
        given,
        { fill, radius: [radius, radius, 0, 0], clip: true },
        stack([
          ...(tab ? [at({ left: 0, top: 0 }, slantedTab(tab, mm(height)))] : []),
          ...(icon
            ? [at({ left: mm(2.5), top: (mm(height) - iconSize) / 2 }, pdfIconFromSvgPath(icon, iconColour, iconSize))]
            : []),
          row([flex(1, box({ h: mm(height), pad: [0, mm(2), 0, mm(icon ? 11 : 2)], align: [0, 0] }, label))]),
        ]),
      );
    },

    /** Drawn after what it surrounds. */
    pdfFrame: ({ colour = colours.dark, ...place }: Place & { colour?: Colour }): Node =>
      placed(place, { radius, border: { width: 0.9, colour } }),
  };
}

/** Black is softer on the screen's PDF than on Word's page. */
const drawn = (colour = '000000'): Colour =>
  colour === '000000' ? colours.text : colour.startsWith('#') ? colour : `#${colour}`;

/**
 * The piece is 15 mm wide at the top and 11 at the bottom, with y counted upwards. It rounds its
 * top left corner by the same radius as the heading.
 */
const slantedTab = (colour: Colour, height: number): Node =>
  canvas(mm(15), height, (surface, width) =>
    surface.path(
      [
        ...['M', 0, 0, 'L', 0, height - radius, 'C', 0, height, 0, height, radius, height],
        ...['L', width, height, 'L', mm(11), 0, 'Z'],
      ],
      colour,
    ),
  );
