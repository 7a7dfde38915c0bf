import type { Workshop } from '../../../documents/builder';
import { text, type Colour, type Face, type Node } from '../../../documents/pdf';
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
  const [regular, bold, italic] = await Promise.all([
    face('Poppins-Regular'),
    face('Poppins-Bold'),
    face('Poppins-Italic'),
  ]);
  const faceOf = (options: TypeOptions): Face => (options.bold ? bold : options.italic ? italic : regular);
  const known = new Map<string, Node>(); // marks, ranks and labels come back on every page
  return (content, size, options = {}) => {
    const key = `${size}|${Object.entries(options).flat().join('|')}|${content}`;
    let node = known.get(key);
    if (!node) {
      const { colour = palette.text, ...rest } = options;
      node = text(content, { face: faceOf(options), size, colour }, { ...rest, lineHeight: 1.28 });
      known.set(key, node);
    }
    return node;
  };
}
