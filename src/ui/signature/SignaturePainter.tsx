/*
 * Draws strokes as SVG paths at whatever width is asked for; the height follows from
 * `signatureRatio`, so the pad and the preview show the same shape.
 */
import { memo } from 'react';
import { signaturePath, signatureRatio, type SignatureStroke } from '../../core/signature';

export interface SignaturePainterProps {
  /**
   * A stroke that hasn't changed must stay the same array, or its path is computed again at each
   * move.
   */
  strokes: readonly SignatureStroke[];
  width: number;
  /** Of a line. */
  thickness: number;
}

export const SignaturePainter = ({ strokes, width, thickness }: SignaturePainterProps) => (
  <svg
    width={width}
    height={width / signatureRatio}
    fill="none"
    stroke="var(--text)"
    strokeWidth={thickness}
    strokeLinecap="round"
    strokeLinejoin="round"
  >
    {strokes.map((stroke, index) => (
      <Stroke key={index} stroke={stroke} width={width} />
    ))}
  </svg>
);

/** While a line is drawn, only that line is drawn again. */
const Stroke = memo(({ stroke, width }: { stroke: SignatureStroke; width: number }) => (
  <path d={signaturePath(stroke, width, width / signatureRatio)} />
));
