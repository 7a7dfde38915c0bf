/*
 * Shows a tip cut to a few lines, and opens the rest on a tap. The text goes through a hook that
 * tries shorter and shorter versions in a hidden element until one is low enough, then gives back
 * what to show and whether it was cut. That answer, together with what else the tip holds, decides
 * whether the card can be tapped.
 */
import { Lightbulb } from 'lucide';
import { useLayoutEffect, useRef, useState } from 'react';
import { useApp } from '../../app';
import { HomeCard } from '../../ui/cards/HomeCard';
import { AppIcon } from '../../ui/icons/AppIcon';
import { ChevronIcon } from '../../ui/icons/ChevronIcon';
import { useTextEnlarged } from '../../ui/useAppearance';
import { fitTipText } from './fitTipText';
import { openTip } from './openTip';
import css from './TipCard.module.css';
import type { TipEntry } from './tipsFile';
import { tipCategoryLabel, tipDisplayText, tipHasMore } from './tipTexts';

/** The tip of the day in a few lines; a tap shows the rest. */
export function TipCard({ tip }: { tip: TipEntry }) {
  const app = useApp();
  const text = tipDisplayText(tip);
  const lines = useTextEnlarged() ? 6 : 3;
  const { shown, cut, ruler } = useFittedText(text, lines);
  // A short tip with nothing behind it gets neither the tap nor « Voir plus »; a cut one gets
  // both, or its end could not be read.
  const more = tipHasMore(tip) || cut;
  return (
    <HomeCard testId="carte_bon_a_savoir" {...(more && { onTap: () => openTip(app, tip) })}>
      <span className={css.card}>
        <span className={css.bulb}>
          <AppIcon icon={Lightbulb} size={25} />
        </span>
        <span className={css.texts}>
          <span className={css.head}>
            <span className={css.category}>BON À SAVOIR · {tipCategoryLabel(tip.category)}</span>
            {more && (
              <span className={css.more}>
                Voir plus
                <ChevronIcon size={16} colour="currentColor" />
              </span>
            )}
          </span>
          <span className={css.text}>
            {shown}
            <span ref={ruler} className={css.ruler} aria-hidden />
          </span>
        </span>
      </span>
    </HomeCard>
  );
}

/** Measures in `ruler`, a hidden element as wide as the text; again with another width or other letters. */
function useFittedText(text: string, lines: number) {
  const ruler = useRef<HTMLSpanElement>(null);
  const [fitted, setFitted] = useState({ shown: text, cut: false });
  // A layout effect, so that the cut is made before the browser paints and the whole text doesn't
  // flash first.
  useLayoutEffect(() => {
    const element = ruler.current!;
    const fit = () => {
      // Half a line of tolerance absorbs rounding: with lines of 20 px and 3 allowed, the limit is
      // 70 px, so 60 px fit and 80 px don't.
      const tallest = parseFloat(getComputedStyle(element).lineHeight) * (lines + 0.5);
      // The negated comparison is also true for NaN, which parseFloat gives for a line height of
      // "normal": the text then stays whole.
      const next = fitTipText(text, (tried) => {
        element.textContent = tried;
        return !(element.offsetHeight > tallest);
      });
      element.textContent = '';
      // Giving back the same object lets React skip the render when a new measure changes nothing.
      setFitted((before) => (before.shown === next.shown && before.cut === next.cut ? before : next));
    };
    fit();
    const observer = new ResizeObserver(fit);
    // Two levels up from the ruler is the column of texts, so moving the ruler in the markup
    // changes what is observed.
    observer.observe(element.parentElement!.parentElement!);
    // Letters of another font change the widths; the fonts may come after the card has gone, hence
    // the check.
    void document.fonts?.ready.then(() => element.isConnected && fit());
    return () => observer.disconnect();
  }, [text, lines]);
  return { ...fitted, ruler };
}
