/** In the order in which they are handed out by position. `var(--vert)` is the strong colour, `var(--vert-pale)` the pale one. */
export const tints = ['vert', 'bleu', 'peche', 'lavande', 'rose', 'miel'] as const;
export type Tint = (typeof tints)[number];
export const tintAt = (position: number): Tint => tints[position % tints.length]!;
export const tintStrongColor = (tint: Tint): string => `var(--${tint})`;
export const tintPaleColor = (tint: Tint): string => `var(--${tint}-pale)`;
