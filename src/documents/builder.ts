import type { FontName } from './pdf/fonts';
import type { Face } from './pdf/face';
import type { Layout } from './pdf/pages';
import { writePdf, type DocumentInfo } from './pdf/write';

/** What a builder may ask for while it works. */
export interface Workshop {
  /** A font of `assets/fonts`, read once. */
  face: (name: FontName) => Promise<Face>;
  /** Tells the teacher how far a long document is: `done` of `total` steps. */
  progress: (done: number, total: number) => void;
}

export interface PdfContent {
  /** One after the other; each counts its own pages. */
  layouts: readonly Layout[];
  info?: DocumentInfo;
}

/** From data to a PDF's layout, or to the finished bytes of any other kind of file. */
export type Builder<Data> = (
  data: Data,
  workshop: Workshop,
) => PdfContent | Uint8Array<ArrayBuffer> | Promise<PdfContent | Uint8Array<ArrayBuffer>>;

export async function makeDocument<Data>(
  builder: Builder<Data>,
  data: Data,
  workshop: Workshop,
): Promise<Uint8Array<ArrayBuffer>> {
  let told = false; // a builder that tells its own progress keeps the word
  const progress: Workshop['progress'] = (done, total) => {
    told = true;
    workshop.progress(done, total);
  };
  const made = await builder(data, { ...workshop, progress });
  if (made instanceof Uint8Array) return made;
  return writePdf(made.layouts, made.info, told ? undefined : workshop.progress);
}
