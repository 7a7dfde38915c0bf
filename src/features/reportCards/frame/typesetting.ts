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
  return (content, size, { colour = palette.text, ...options } = {}) =>
    text(content, { face: faceOf(options), size, colour }, { ...options, lineHeight: 1.28 });
}
