import type { LucideIcon } from 'lucide-react';

export type Icon = LucideIcon;

/** Lucide's lines grow with the icon; here they stay about 1.7 px thick whatever its size. */
export function AppIcon({ icon: Shape, size = 24, colour }: { icon: Icon; size?: number; colour?: string }) {
  return <Shape size={size} strokeWidth={Math.min(2, (1.7 * 24) / size)} color={colour} />;
}
