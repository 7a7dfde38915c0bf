import { Face } from './face';

const files = import.meta.glob<string>('../../../assets/fonts/*.ttf', {
  query: '?url',
  import: 'default',
  eager: true,
});

export type FontName =
  | 'DejaVuSans-Etudes'
  | `LiberationSans-${'Regular' | 'Bold' | 'Italic'}`
  | `LiberationSerif-${'Regular' | 'Bold'}`
  | `Lora-${'Regular' | 'Medium' | 'Italic'}`
  | `Poppins-${'Regular' | 'Medium' | 'Bold' | 'Italic'}`;

/** Where each font of `assets/fonts` lies. */
export const fontUrls = Object.fromEntries(
  Object.entries(files).map(([path, url]) => [path.slice(path.lastIndexOf('/') + 1, -'.ttf'.length), url]),
) as Record<FontName, string>;

/** Draws the letters and signs that another face lacks. */
const substitute: FontName = 'DejaVuSans-Etudes';

/** Reads each font once: a face remembers the words that it has measured. */
export function fontReader(read: (name: FontName) => Promise<Uint8Array>): (name: FontName) => Promise<Face> {
  const faces = new Map<FontName, Promise<Face>>();
  const open = async (name: FontName): Promise<Face> =>
    name === substitute ? new Face(name, await read(name)) : new Face(name, await read(name), await face(substitute));
  const face = (name: FontName): Promise<Face> => {
    let known = faces.get(name);
    if (!known) {
      faces.set(name, (known = open(name)));
      known.catch(() => faces.delete(name));
    }
    return known;
  };
  return face;
}

export interface PdfFontSet {
  regular: Face;
  bold: Face;
  italic: Face;
}
/** The sans-serif set of the official forms. */
export async function loadPdfFonts(face: (name: FontName) => Promise<Face>): Promise<PdfFontSet> {
  const [regular, bold, italic] = await Promise.all([
    face('LiberationSans-Regular'),
    face('LiberationSans-Bold'),
    face('LiberationSans-Italic'),
  ]);
  return { regular, bold, italic };
}
