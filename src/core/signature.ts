/** A point of a signature: its place divided by the width and by the height of the area, so that it fits any size. */
export type SignaturePoint = readonly [x: number, y: number];

/** What a finger drew between touching and leaving the area. */
export type SignatureStroke = readonly SignaturePoint[];

export interface Signature {
  readonly strokes: readonly SignatureStroke[];
}

/** Width divided by height, of the pad as of every preview. */
export const signatureRatio = 2.6;

export const isBlankSignature = ({ strokes }: Signature): boolean => strokes.every((stroke) => stroke.length === 0);

/** Lists of numbers, as they are kept in JSON. */
export const signatureToJson = ({ strokes }: Signature, decimals = 8): number[][][] =>
  strokes.map((stroke) => stroke.map((point) => point.map((part) => Number(part.toFixed(decimals)))));

/** Skips what is no stroke and no point; nothing where no point is left. */
export function readMemberSignature(stored: unknown): Signature | undefined {
  if (!Array.isArray(stored)) return undefined;
  const strokes = stored
    .filter((stroke): stroke is unknown[] => Array.isArray(stroke))
    .map((stroke) => stroke.filter(isPoint));
  const signature = { strokes };
  return isBlankSignature(signature) ? undefined : signature;
}

/** Others would be drawn outside of the signature's place, above another name. */
const isPoint = (value: unknown): value is SignaturePoint =>
  Array.isArray(value) &&
  value.length === 2 &&
  value.every((part) => typeof part === 'number' && part >= 0 && part <= 1);

/** An SVG path in a box of this size. A single point is a dot, as its ends are drawn round. */
export const signaturePath = (stroke: SignatureStroke, width: number, height: number): string =>
  stroke
    .map(([x, y], index) => `${index === 0 ? 'M' : 'L'}${(x * width).toFixed(1)} ${(y * height).toFixed(1)}`)
    .join('') + (stroke.length === 1 ? 'h0' : '');
