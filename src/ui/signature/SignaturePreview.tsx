/*
 * Shows a finished signature at a given width, with thinner lines than the pad, as one labelled
 * image.
 */
import type { Signature } from '../../core/signature';
import { SignaturePainter } from './SignaturePainter';

export const SignaturePreview = ({ signature, width }: { signature: Signature; width: number }) => (
  <span role="img" aria-label="Signature">
    <SignaturePainter strokes={signature.strokes} width={width} thickness={1.6} />
  </span>
);
