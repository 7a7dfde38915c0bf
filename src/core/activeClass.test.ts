/*
 * Checks that the level joins the label only where the name lacks it in any case: `cm1 bleu`
 * already tells CM1.
 */
import { expect, test } from 'vitest';
import { activeClassLabel } from './activeClass';

test.each([
  ['Ma classe', 'CE2', 'Ma classe (CE2)'],
  ['cm1 bleu', 'CM1', 'cm1 bleu'],
  ['Ma classe', undefined, 'Ma classe'],
] as const)('%s at %s', (name, level, label) => expect(activeClassLabel({ name, level })).toBe(label));
