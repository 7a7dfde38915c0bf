import type { App } from '../../../app';
import { AppError } from '../../../core/errors';
import type { Measures } from './kinds';

export interface SheetPicture extends Measures {
  readonly address: string;
}

/** The pictures of lesson sheets: each is fetched once, however many sheets show it. */
export const sheetPictures = ({ requests }: App) => {
  const fetched = new Map<string, Promise<Uint8Array<ArrayBuffer>>>();
  const fetchBytes = async (file: string) => {
    const answer = await requests.sendForBytes('GET', picturePath(file), undefined, 20);
    if (answer.status === 200) return answer.bytes;
    throw new AppError("L'image n'a pas pu être chargée. Vérifiez votre connexion, puis réessayez.");
  };
  return {
    fetch(file: string): Promise<Uint8Array<ArrayBuffer>> {
      const known = fetched.get(file);
      if (known) return known;
      const bytes = fetchBytes(file);
      fetched.set(file, bytes);
      bytes.catch(() => fetched.delete(file));
      return bytes;
    },
    /** What came is no picture, such as the page of a captive portal: the next screen asks again. */
    forget: (file: string) => void fetched.delete(file),
  };
};

/** The pictures of one screen, each decoded once; one that failed stays so until the sheet is opened again. */
export class ScreenPictures {
  readonly #loaded = new Map<string, Promise<SheetPicture>>();
  readonly #addresses: string[] = [];
  constructor(private readonly app: App) {}

  load(file: string): Promise<SheetPicture> {
    const known = this.#loaded.get(file) ?? this.#decode(file);
    this.#loaded.set(file, known);
    return known;
  }

  release(): void {
    for (const address of this.#addresses.splice(0)) URL.revokeObjectURL(address);
    this.#loaded.clear();
  }

  async #decode(file: string): Promise<SheetPicture> {
    const pictures = this.app.service(sheetPictures);
    const address = URL.createObjectURL(new Blob([await pictures.fetch(file)]));
    this.#addresses.push(address);
    const image = new Image();
    image.src = address;
    try {
      await image.decode();
    } catch (failure) {
      pictures.forget(file);
      throw failure;
    }
    return { address, width: image.naturalWidth, height: image.naturalHeight };
  }
}

/** The folders of a picture stay folders. */
export function picturePath(file: string): string {
  const pieces = file.split('/');
  // An address swallows these: the request would leave the pictures' folder
  if (!file || pieces.some((piece) => piece === '.' || piece === '..')) throw new AppError('Image sans fichier.');
  const encode = (piece: string) =>
    encodeURIComponent(piece).replace(/[!'()*]/g, (sign) => `%${sign.charCodeAt(0).toString(16).toUpperCase()}`);
  return `/images-fiches/${pieces.map(encode).join('/')}`;
}
