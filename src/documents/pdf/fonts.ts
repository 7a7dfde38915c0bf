import { Face } from './layout';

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

/** Reads each font once: a face remembers the widths of the words that it has measured. */
export function fontReader(read: (name: FontName) => Promise<Uint8Array>): (name: FontName) => Promise<Face> {
  const faces = new Map<FontName, Promise<Face>>();
  return (name) => {
    let face = faces.get(name);
    if (!face) {
      face = read(name).then((bytes) => new Face(name, bytes));
      faces.set(name, face);
      face.catch(() => faces.delete(name));
    }
    return face;
  };
}
