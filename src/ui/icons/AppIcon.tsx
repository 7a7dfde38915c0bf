import type { IconNode } from 'lucide';
import { createElement, type ReactNode } from 'react';

export type Icon = IconNode;

interface AppIconProps {
  icon: Icon;
  size?: number;
  colour?: string;
  /** Lucide's lines grow with the icon; here they stay about 1.7 px thick whatever its size. */
  thickness?: number;
  /** Read aloud, where no text beside the icon says the same. */
  label?: string;
  className?: string | undefined;
}

export const AppIcon = ({ icon, size = 24, colour, thickness, label, className }: AppIconProps) => (
  <svg
    className={className ? `icon ${className}` : 'icon'}
    viewBox="0 0 24 24"
    width={size}
    height={size}
    strokeWidth={thickness ?? Math.min(2, (1.7 * 24) / size)}
    style={colour ? { color: colour } : undefined}
    {...(label ? { role: 'img', 'aria-label': label } : { 'aria-hidden': true })}
  >
    {linesOf(icon)}
  </svg>
);

/** Made once: a screen has dozens of icons, and the same ones over and over. */
const drawn = new WeakMap<Icon, ReactNode>();
function linesOf(icon: Icon): ReactNode {
  let lines = drawn.get(icon);
  if (!lines) {
    lines = icon.map(([shape, place], key) => createElement(shape, { ...place, key }));
    drawn.set(icon, lines);
  }
  return lines;
}
