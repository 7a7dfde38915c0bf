/*
 * Lays the tools out in tiles, with columns and letters chosen from the measured width of their
 * names. A first pass renders with width 0; the layout effect then measures the grid, and
 * `chooseToolColumns` decides again. Later changes of width, font or text size come through the
 * observer and the notifiers, and each new render measures the names afresh.
 */
import { useLayoutEffect, useRef, useState } from 'react';
import { useApp } from '../../app';
import { tintAt } from '../../ui/tints';
import { AppIcon } from '../../ui/icons/AppIcon';
import { useNotifier } from '../../ui/navigator';
import { useAppearance } from '../../ui/useAppearance';
import { openHomeToolsChooser } from './chooser';
import { chooseToolColumns, labelFitsTile, splitLabelInTwoLines, type Measure } from './columns';
import css from './HomeToolsGrid.module.css';
import type { HomeTool } from './homeToolTiles';

/** As many columns as the names leave room for; each tile's corner leads to the choice of tools. */
export function HomeToolsGrid({ tools }: { tools: readonly HomeTool[] }) {
  const app = useApp();
  const { navigator } = app;
  const grid = useRef<HTMLDivElement>(null);
  const [width, setWidth] = useState(0);
  // The value itself is not used: storing another size is what brings a new render, in which
  // `textMeasure` reads it again.
  const [, setTextSize] = useState('');
  // Other letters or sizes need other columns.
  useNotifier(useAppearance().bodyFont);
  // Called for the render that a change brings; the result is not needed.
  useNotifier(useAppearance().textScale);
  useLayoutEffect(() => {
    const observer = new ResizeObserver(() => {
      setWidth(grid.current?.clientWidth ?? 0);
      setTextSize(getComputedStyle(document.documentElement).fontSize); // the phone's own may change meanwhile
    });
    observer.observe(grid.current!);
    // Measured within the layout effect, so the real width is known before the browser paints.
    setWidth(grid.current!.clientWidth);
    // React skips a state that stays equal, so the width is changed by a hair: 360 becomes 360.01.
    void document.fonts?.ready.then(() => setWidth((now) => now + 0.01)); // measures again in the right letters
    return () => observer.disconnect();
  }, []);
  const { measure, textScale } = textMeasure();
  const chosen = chooseToolColumns(
    tools.map(({ title }) => title),
    width,
    textScale,
    measure,
  );
  // The size is given in rem to match what was measured. With a root of 20 pixels `textScale` is
  // 1.25: a size of 14 is measured at 17.5 pixels and drawn at 0.875rem, which is 17.5 as well.
  return (
    <div
      ref={grid}
      className={css.grid}
      style={{ '--columns': chosen.columns, '--tool-text': `${chosen.textSize / 16}rem` }}
    >
      {tools.map(({ key, title, icon, to }, position) => (
        <div
          key={key}
          className={css.tile}
          style={{ '--tint': `var(--${tintAt(position)})`, '--pale': `var(--${tintAt(position)}-pale)` }}
        >
          <button type="button" className={css.open} aria-label={title} onClick={() => void navigator.open(to)}>
            <AppIcon icon={icon} size={28} />
            <span className={css.label}>
              {labelFitsTile(title, chosen, measure, 1) ? title : splitLabelInTwoLines(title)}
            </span>
          </button>
          <button
            type="button"
            className={css.corner}
            data-even={position % 2 === 0 || undefined}
            aria-label="Personnaliser les outils de l'accueil"
            // All corners do the same: who listens meets it once.
            {...(position > 0 && { 'aria-hidden': true, tabIndex: -1 })}
            data-testid={`coin_outil_${key}`}
            onClick={() => openHomeToolsChooser(app)}
          />
        </div>
      ))}
    </div>
  );
}

/** How wide the screen draws a text. */
function textMeasure(): { measure: Measure; textScale: number } {
  // A size that can't be parsed counts as 16 pixels, which makes the scale 1.
  const textScale = (parseFloat(getComputedStyle(document.documentElement).fontSize) || 16) / 16;
  const context = document.createElement('canvas').getContext('2d');
  const family = getComputedStyle(document.body).fontFamily;
  return {
    textScale,
    measure(text, size) {
      // Without a canvas each name counts as having no width.
      if (!context) return 0;
      // The font has to be set before measuring, and a canvas knows nothing of the page's own:
      // size and family are handed over here.
      context.font = `500 ${size * textScale}px ${family}`;
      return context.measureText(text).width;
    },
  };
}
