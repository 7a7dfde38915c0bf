/*
 * Names the groups into which the dictionary sorts its words, with the label, icon and tint that
 * each has on screen.
 */
import { Ellipsis, Gauge, PersonStanding, SwatchBook, Tag } from 'lucide';
import type { Tint } from '../../ui/tints';
import type { Icon } from '../../ui/icons/AppIcon';

export type Nature = 'nom' | 'verbe' | 'adjectif' | 'adverbe' | 'autres';

/**
 * The order is that of the buttons and rows. A `value` must equal the nature's text before its
 * comma, as in « nom, masculin »; whatever matches none goes to `autres`.
 */
export const natures: readonly { value: Nature; label: string; icon: Icon; tint: Tint }[] = [
  { value: 'nom', label: 'Noms', icon: Tag, tint: 'vert' },
  { value: 'verbe', label: 'Verbes', icon: PersonStanding, tint: 'bleu' },
  { value: 'adjectif', label: 'Adjectifs', icon: SwatchBook, tint: 'peche' },
  { value: 'adverbe', label: 'Adverbes', icon: Gauge, tint: 'lavande' },
  { value: 'autres', label: 'Autres', icon: Ellipsis, tint: 'rose' },
];
