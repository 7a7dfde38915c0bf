/*
 * Draws a made-up signature in the preview and places the signature pad below it in a box of fixed
 * height.
 */
import { SignaturePreview } from '../../src/ui/signature/SignaturePreview';
import SignaturePad from '../../src/ui/signature/SignaturePad';

/**
 * The first stroke is a fading wave: x runs from 0.1 to 0.802 while the swing shrinks from 0.22 to
 * about 0.05. The second is a single point.
 */
const signature = {
  strokes: [
    Array.from(
      { length: 40 },
      (_, at) => [0.1 + at * 0.018, 0.55 + Math.sin(at / 2.2) * 0.22 * (1 - at / 50)] as const,
    ),
    [[0.86, 0.62] as const],
  ],
};

export default () => (
  <>
    <SignaturePreview signature={signature} width={260} />
    <div style={{ height: 420 }}>
      <SignaturePad title="Présidente du comité : Awa Koné" />
    </div>
  </>
);
