/*
 * Lets a person draw a signature with one finger and closes the screen with the strokes as its
 * answer. A pointer that goes down is captured and its place kept aside; the moves that follow
 * turn it into a stroke and lengthen it, until the capture is lost and another finger may begin.
 * Points are kept as shares of the frame, so the strokes don't depend on its size in pixels.
 */
import { Check, Eraser } from 'lucide';
import { useEffect, useRef, useState, type PointerEvent } from 'react';
import { isBlankSignature, type SignaturePoint, type SignatureStroke } from '../../core/signature';
import { BigButton } from '../BigButton';
import { askToLeave } from '../askToLeave';
import { useLeaveGuard, useRoute } from '../navigator';
import { ScreenHeader } from '../pages/ScreenHeader';
import { SignaturePainter } from './SignaturePainter';
import css from './SignaturePad.module.css';

/** A whole screen. It answers the new signature, or nothing where the person leaves by the arrow. */
export default function SignaturePad({ title }: { title: string }) {
  const { close, navigator } = useRoute();
  const [strokes, setStrokes] = useState<readonly SignatureStroke[]>([]);
  // `Effacer` empties the list, so after it there is nothing left to ask about.
  useLeaveGuard(strokes.length > 0, () => askToLeave(navigator));
  // A touch becomes a line once the finger moves.
  const start = useRef<SignaturePoint>(undefined);
  /** The one that draws: another may rest on the screen. */
  const finger = useRef<number>(undefined);
  const [area, width] = useWidth();
  const blank = isBlankSignature({ strokes });

  const begin = (event: PointerEvent<HTMLDivElement>) => {
    if (finger.current !== undefined) return;
    finger.current = event.pointerId;
    // With the capture, moves keep coming when the finger leaves the frame, and `draw` can tell
    // the drawing pointer from others.
    event.currentTarget.setPointerCapture(event.pointerId);
    start.current = pointIn(event.currentTarget, event);
  };
  const draw = (event: PointerEvent<HTMLDivElement>) => {
    // Drops a second finger, and a mouse that moves with no button pressed.
    if (!event.currentTarget.hasPointerCapture(event.pointerId)) return;
    // The browser may bundle several moves into one event; taking each of them keeps a fast curve
    // from turning angular. Where there is no such list, or an empty one, the event itself is the
    // only point.
    const between = event.nativeEvent.getCoalescedEvents?.() ?? [];
    const moves = between.length > 0 ? between : [event];
    const points = moves.map((move) => pointIn(event.currentTarget, move));
    // Read and cleared before `setStrokes`, because React may run the updater later, when the ref
    // is already empty.
    const first = start.current;
    start.current = undefined;
    // The first move after a touch adds a stroke of its start and the new points; later moves
    // replace the last stroke by a longer copy. The other strokes keep their identity, on which
    // the memo in `SignaturePainter` relies. If the list was emptied in mid-stroke, the next
    // points begin a new stroke.
    setStrokes((before) =>
      first ? [...before, [first, ...points]] : [...before.slice(0, -1), [...(before.at(-1) ?? []), ...points]],
    );
  };

  return (
    <main className={css.screen}>
      <ScreenHeader title="Signature" />
      <div className={css.texts}>
        <h2 className="title">{title}</h2>
        <p className="body-text">Signez dans le cadre avec le doigt.</p>
      </div>
      <div className={css.frame}>
        <div
          ref={area}
          className={css.area}
          role="img"
          aria-label={blank ? 'Cadre de signature vide' : 'Signature dessinée'}
          data-testid="pave_signature"
          onPointerDown={begin}
          onPointerMove={draw}
          onLostPointerCapture={() => (finger.current = undefined)}
        >
          {width > 0 && <SignaturePainter strokes={strokes} width={width} thickness={2.6} />}
        </div>
      </div>
      <div className={css.buttons}>
        <BigButton
          secondary
          icon={Eraser}
          label="Effacer"
          unavailable={blank && unsigned}
          onTap={() => setStrokes([])}
        />
        <BigButton icon={Check} label="Valider" unavailable={blank && unsigned} onTap={() => close({ strokes })} />
      </div>
    </main>
  );
}

const unsigned = "Signez d'abord dans le cadre.";

/** A finger that leaves the frame draws along its edge. */
function pointIn(area: HTMLElement, at: { clientX: number; clientY: number }): SignaturePoint {
  const { left, top, width, height } = area.getBoundingClientRect();
  // For a frame 300 wide, 150 from its left edge gives 0.5, 330 gives 1 and -20 gives 0.
  const share = (length: number, whole: number) => Math.min(1, Math.max(0, length / whole));
  return [share(at.clientX - left, width), share(at.clientY - top, height)];
}

function useWidth() {
  const element = useRef<HTMLDivElement>(null);
  // 0 until the observer has measured the frame; the painter is not drawn before that.
  const [width, setWidth] = useState(0);
  useEffect(() => {
    const observer = new ResizeObserver(([change]) => setWidth(change!.contentRect.width));
    observer.observe(element.current!);
    return () => observer.disconnect();
  }, []);
  return [element, width] as const;
}
