import { getDocumentProxy } from 'unpdf';

/** PDF.js: `OPS.paintImageXObject`. */
const paintImage = 85;

export interface PdfText {
  text: string;
  font: string;
  size: number;
  x: number;
  /** From the top edge of the page to the text's baseline. */
  y: number;
  width: number;
}
export interface PdfPage {
  width: number;
  height: number;
  /** Everything written on the page, in the order of drawing. */
  texts: PdfText[];
  /** The same, with one blank between them. */
  text: string;
  images: { width: number; height: number }[];
}

/** Reads a finished PDF back: what a test sees is what a reader shows. */
export async function readPdf(bytes: Uint8Array): Promise<{
  pages: PdfPage[];
  info: Record<string, unknown>;
}> {
  const pdf = await getDocumentProxy(bytes.slice(), { verbosity: 0 });
  const info = (await pdf.getMetadata()).info as Record<string, unknown>;
  const pages: PdfPage[] = [];
  for (let number = 1; number <= pdf.numPages; number++) {
    const page = await pdf.getPage(number);
    const [, , width, height] = page.view as [number, number, number, number];
    const operators = await page.getOperatorList(); // loads the fonts too
    const { items } = await page.getTextContent();
    const texts = items.flatMap((item) => {
      if (!('str' in item) || !item.str) return [];
      const [, , c, d, x, y] = item.transform as [number, number, number, number, number, number];
      const font = page.commonObjs.get(item.fontName) as { name: string };
      return {
        text: item.str,
        font: font.name.replace(/^[A-Z]{6}\+/, ''),
        size: Math.hypot(c, d),
        x,
        y: height - y,
        width: item.width,
      };
    });
    const images = operators.fnArray.flatMap((operator, index) => {
      if (operator !== paintImage) return [];
      const [, width, height] = operators.argsArray[index] as [string, number, number];
      return [{ width, height }];
    });
    pages.push({
      width,
      height,
      texts,
      text: texts
        .map(({ text }) => text)
        .join(' ')
        .replace(/ +/g, ' '),
      images,
    });
  }
  await pdf.destroy();
  return { pages, info };
}
