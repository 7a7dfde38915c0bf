/*
 * Gives each committee the icon and tint by which screens show it.
 */
import { Drama, HandCoins, HeartHandshake, Soup, Sprout, Volleyball } from 'lucide';
import type { CommitteeKind } from '../../../core/committees';
import type { Tint } from '../../../ui/tints';
import type { Icon } from '../../../ui/icons/AppIcon';

/**
 * The `Record` type makes a kind without a look, or a look without a kind, a type error.
 */
export const committeeLooks: Readonly<Record<CommitteeKind, { readonly icon: Icon; readonly tint: Tint }>> = {
  cooperative: { icon: HandCoins, tint: 'miel' },
  cantine: { icon: Soup, tint: 'vert' },
  sport: { icon: Volleyball, tint: 'bleu' },
  meres_filles: { icon: HeartHandshake, tint: 'rose' },
  environnement: { icon: Sprout, tint: 'vert' },
  culture: { icon: Drama, tint: 'lavande' },
};
