import { parseHexColor } from '../core/colours';

/** In the order in which they are handed out by position. `var(--vert)` is the strong colour, `var(--vert-pale)` the pale one. */
export const tints = ['vert', 'bleu', 'peche', 'lavande', 'rose', 'miel'] as const;
export type Tint = (typeof tints)[number];
export const tintAt = (position: number): Tint => tints[position % tints.length]!;
export const tintStrongColor = (tint: Tint): string => `var(--${tint})`;
export const tintPaleColor = (tint: Tint): string => `var(--${tint}-pale)`;

/**
 * The dark theme keeps greys and strong reds, which warn, and turns every other accent into the grey of its brightness.
 * Colours are written `#rrggbb` or, with their opacity, `#rrggbbaa`.
 */
export function adaptColorForDark(color: string): string {
  const { red: r, green: g, blue: b } = parseHexColor(color);
  const max = Math.max(r, g, b);
  const chroma = max - Math.min(r, g, b);
  if (chroma < 0.08) return color;
  const hue =
    60 * (max === r ? ((((g - b) / chroma) % 6) + 6) % 6 : max === g ? (b - r) / chroma + 2 : (r - g) / chroma + 4);
  if ((hue < 15 || hue > 345) && chroma / max > 0.45) return color;
  const grey = Math.round((0.2126 * r + 0.7152 * g + 0.0722 * b) * 255);
  return `#${grey.toString(16).padStart(2, '0').repeat(3)}${color.slice(7)}`;
}
