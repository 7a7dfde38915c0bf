import type { FontName } from './pdf/fonts';
import type { Face, Layout } from './pdf/layout';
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
  const made = await builder(data, workshop);
  return made instanceof Uint8Array ? made : writePdf(made.layouts, made.info);
}
