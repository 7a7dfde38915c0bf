/*
 * Gives a section the icon of the first pattern found in its lower-cased name, or the sprout where
 * none fits.
 */
import {
  Calculator,
  FlaskConical,
  Globe,
  HeartHandshake,
  Landmark,
  Languages,
  PenLine,
  Sprout,
  type LucideIcon,
} from 'lucide-react';

/**
 * The order decides: `histoire-géographie` fits two patterns and gets `Landmark`, which stands
 * first.
 */
const icons: readonly (readonly [RegExp, LucideIcon])[] = [
  [/fran/, Languages],
  [/math/, Calculator],
  [/[ée]veil|milieu/, Sprout],
  [/science/, FlaskConical],
  [/histoire/, Landmark],
  [/g[ée]o/, Globe],
  [/edhc/, HeartHandshake],
  [/dict/, PenLine],
];

export const sectionIcon = (section: string): LucideIcon =>
  icons.find(([pattern]) => pattern.test(section.toLowerCase()))?.[1] ?? Sprout;
