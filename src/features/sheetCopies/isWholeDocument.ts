import type { SheetFormat } from '../../data/client/sheets';

const pdfStart = [0x25, 0x50, 0x44, 0x46, 0x2d]; // %PDF-
const pdfEnd = [0x25, 0x25, 0x45, 0x4f, 0x46]; // %%EOF
const zipStart = [0x50, 0x4b, 0x03, 0x04];
const zipEnd = [0x50, 0x4b, 0x05, 0x06];

/** Whether a received file begins and ends as its kind does: a cut download lacks the end, a portal's page both. */
export function isWholeDocument(format: SheetFormat, bytes: Uint8Array): boolean {
  const [start, end, room] = format === 'PDF' ? [pdfStart, pdfEnd, 2048] : [zipStart, zipEnd, 65_557];
  if (bytes.length < 16 || !start.every((byte, index) => bytes[index] === byte)) return false;
  const tail = bytes.subarray(-room);
  return tail.some((_, from) => end.every((byte, index) => tail[from + index] === byte));
}
