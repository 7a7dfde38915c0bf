import type { TutorialStep } from './catalogue';
import { pictureOf } from './pictures';
import css from './TutorialStepCapture.module.css';

interface StepCaptureProps {
  step: TutorialStep;
  /** Stands beside what the finger touches. */
  number?: number;
  /** In lists and cards: the picture alone. */
  compact?: boolean;
}

/** The screen of the phone at one step. A step without its picture takes no room: its text is enough. */
export function TutorialStepCapture({ step: { capture, zone }, number, compact }: StepCaptureProps) {
  const picture = pictureOf(capture);
  if (!picture) return null;
  return (
    <span className={css.frame} data-compact={compact || undefined}>
      <img className={css.picture} src={picture} alt="" />
      {zone && !compact && (
        <span className={css.over}>
          <span
            className={css.zone}
            style={{
              left: percent(zone.left),
              top: percent(zone.top),
              width: percent(zone.right - zone.left),
              height: percent(zone.bottom - zone.top),
            }}
          />
          {number && (
            <span className={css.number} style={{ '--x': percent(zone.right), '--y': percent(zone.top) }}>
              {number}
            </span>
          )}
        </span>
      )}
    </span>
  );
}

const percent = (part: number) => `${part * 100}%`;
