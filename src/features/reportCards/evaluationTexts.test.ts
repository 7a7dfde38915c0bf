/*
 * Checks where subject headings break in narrow columns, counting letters, hyphen included,
 * instead of measuring: `Histoire-` just fits nine. `Anglais` stays whole even where only five
 * fit.
 */
import { expect, test } from 'vitest';
import { subjectHeading } from './evaluationTexts';

test.each([
  ['Mathematiques', 13, 'Mathématiques'],
  ['Mathematiques', 9, 'Mathéma-\ntiques'],
  ['Poesie/Chant', 7, 'Poésie/ Chant'],
  ['Éducation physique et sportive', 7, 'Éduca-\ntion physique et sportive'],
  ['Histoire-Geographie', 9, 'Histoire-\nGéogra-\nphie'],
  ['Anglais', 5, 'Anglais'],
])('%s over a column of %i letters', (subject, room, heading) =>
  expect(subjectHeading(subject, 10, (word) => word.length <= room)).toBe(`${heading}\n(/10)`),
);
