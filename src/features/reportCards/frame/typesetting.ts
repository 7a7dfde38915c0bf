import { onceForEach } from '../../../core/onceForEach';
import type { Workshop } from '../../../documents/builder';
import { text, type Colour, type Node } from '../../../documents/pdf';
import { palette } from './palette';

export interface TypeOptions {
  bold?: boolean;
  italic?: boolean;
  colour?: Colour;
  align?: 'left' | 'center' | 'right';
  /** Takes more lines where it is too long; otherwise it gets smaller. */
  wrap?: boolean;
  maxLines?: number;
  /** With `wrap`: gets smaller rather than longer than `maxLines`. */
  shrink?: boolean;
}
/** Sets a text in the face of the documents of results. */
export type Typeset = (content: string, size: number, options?: TypeOptions) => Node;

export async function loadTypeset({ face }: Pick<Workshop, 'face'>): Promise<Typeset> {
  const [regular, bolder, slanted] = await Promise.all([
    face('Poppins-Regular'),
    face('Poppins-Bold'),
    face('Poppins-Italic'),
  ]);
  const known = onceForEach<Node>(); // marks, ranks and labels come back on every page
  return (content, size, options = {}) => {
    const { bold, italic, colour = palette.text, align, wrap, maxLines, shrink } = options;
    const key = `${size}|${bold}|${italic}|${colour}|${align}|${wrap}|${maxLines}|${shrink}|${content}`;
    return known(key, () => {
      const face = bold ? bolder : italic ? slanted : regular;
      return text(content, { face, size, colour }, { align, wrap, maxLines, shrink, lineHeight: 1.28 });
    });
  };
}
