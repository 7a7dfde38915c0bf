/*
 * Sets the text scale with a slider and holds that slider in place while the page grows or shrinks
 * around it. A change first notes where the row stands, then asks for the new scale; when that
 * scale has been rendered, a layout effect corrects the scroll before the browser paints.
 */
import { useLayoutEffect, useRef } from 'react';
import { largestTextScale, smallestTextScale } from '../../ui/appearance';
import { Slider } from '../../ui/fields/Slider';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { useAppearance } from '../../ui/useAppearance';
import { useNotifier } from '../../ui/useNotifier';
import { Card } from './Card';
import css from './TextScaleCard.module.css';

export function TextScaleCard() {
  const appearance = useAppearance();
  const scale = useNotifier(appearance.textScale);
  const card = useRef<HTMLDivElement>(null);
  // Top of the row before a change, in viewport pixels. Undefined means that no change is waiting,
  // so the effect leaves the scroll alone on mount.
  const before = useRef<number>(undefined);
  const topOf = () => card.current!.getBoundingClientRect().top;
  const change = (next: number) => {
    before.current = topOf();
    void appearance.setTextScale(next);
  };
  // What stands above grows with the text: the slider stays under the finger.
  useLayoutEffect(() => {
    if (before.current === undefined) return;
    // A row that stood at 300 and now stands at 340 scrolls the page by 40 more. The parent of the
    // main element must be the one that scrolls.
    card.current!.closest('main')!.parentElement!.scrollTop += topOf() - before.current;
    before.current = undefined;
  }, [scale]);
  // Rounding removes the float remainder: 1.15 * 100 gives 114.99999999999999, shown as 115.
  const percentage = Math.round(scale * 100);
  return (
    <Card title="Taille du texte">
      <div ref={card} className={css.row}>
        <span className={css.small} aria-hidden>
          A
        </span>
        <Slider
          label="Taille du texte"
          min={smallestTextScale}
          max={largestTextScale}
          step={0.05}
          value={scale}
          onChange={change}
          spoken={`Taille du texte ${percentage} pour cent`}
          shown={`${percentage} %`}
        />
        <span className={css.large} aria-hidden>
          A
        </span>
      </div>
      <p className={css.current}>{frenchSpaces(`Taille actuelle : ${percentage} %`)}</p>
    </Card>
  );
}
