/*
 * Turns the loaded faces and a discipline into the colours, lines and text helpers that the page
 * layouts share. Spacing and default letters are settled here, so the layouts name only what
 * differs.
 */
import { box, text, type Face, type Node } from '../../../../documents/pdf';
import { frenchSpaces } from '../../../../ui/texts/frenchSpaces';

interface Faces {
  readonly regular: Face;
  readonly medium: Face;
  readonly italic: Face;
}
interface Words {
  readonly face?: keyof Faces;
  readonly size?: number;
  readonly colour?: string;
  readonly align?: 'center';
  /** Made smaller where it is too long. */
  readonly oneLine?: boolean;
}
export interface PlanStyle {
  /** Under column titles. */
  readonly strong: string;
  /** Under lines that stand out. */
  readonly light: string;
  readonly grey: string;
  readonly line: { readonly width: number; readonly colour: string };
  readonly frame: { readonly width: number; readonly colour: string };
  readonly words: (content: string, options?: Words) => Node;
  readonly cell: (content: string, options?: Words) => Node;
}

export function planStyle(faces: Faces, discipline: string): PlanStyle {
  // Text wraps unless `oneLine` is set. Options left out keep their defaults: { size: 9 } still
  // gives regular black letters.
  const words = (
    content: string,
    { face = 'regular', size = 8.5, colour = '#000000', align, oneLine = false }: Words = {},
  ) => text(frenchSpaces(content), { face: faces[face], size, colour }, { wrap: !oneLine, ...(align && { align }) });
  // Blue for mathematics; whatever else comes in gets the yellow pair.
  return {
    ...(discipline === 'mathematiques'
      ? { strong: '#9DC3E6', light: '#E7F0F9' }
      : { strong: '#FFF2CC', light: '#FFFBEF' }),
    grey: '#616161',
    line: { width: 0.5, colour: '#9E9E9E' },
    frame: { width: 0.8, colour: '#616161' },
    words,
    // The same text as `words`, with padding on all sides for use in tables.
    cell: (content, options) => box({ pad: 3 }, words(content, options)),
  };
}
