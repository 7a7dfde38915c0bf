/*
 * Draws a dot in a group's colour and marks very pale and very dark ones for the stylesheet.
 */
import css from './ColourDot.module.css';

/** `colour`: a 32-bit ARGB number, as groups keep it. */
export const ColourDot = ({ colour, size }: { colour: number; size: number }) => (
  <span
    className={css.dot}
    data-pale={luminance(colour) > 0.8 || undefined}
    data-dark={luminance(colour) < 0.05 || undefined}
    style={{ width: size, height: size, background: cssColour(colour) }}
  />
);

/**
 * Red, green and blue, without the alpha byte: 0xFF336699 gives 51, 102 and 153.
 */
const channels = (colour: number) => [(colour >>> 16) & 255, (colour >>> 8) & 255, colour & 255] as const;

/**
 * The top byte becomes the opacity, from 0 to 1.
 */
export const cssColour = (colour: number): string =>
  `rgb(${channels(colour).join(' ')} / ${((colour >>> 24) & 255) / 255})`;

/** Relative luminance, from 0 (black) to 1 (white). */
export function luminance(colour: number): number {
  // Each channel is made linear before it is weighted: 128 counts as about 0.22, not 0.5.
  const [red, green, blue] = channels(colour).map((channel) => {
    const share = channel / 255;
    return share <= 0.03928 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  }) as [number, number, number];
  // The weights add up to 1, so white gives 1.
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}
