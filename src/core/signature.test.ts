/*
 * Checks what is kept of a stored signature and how a stroke becomes an SVG path.
 */
import { expect, test } from 'vitest';
import { readMemberSignature, signaturePath, signatureToJson } from './signature';

test('a signature is kept as lists of numbers, and what is none of it is skipped', () => {
  // A point needs exactly two numbers, so [0.3] goes while its stroke stays.
  expect(readMemberSignature([[[0.1, 0.2], [0.3]], 'texte'])).toEqual({ strokes: [[[0.1, 0.2]]] });
  expect(signatureToJson({ strokes: [[[1 / 3, 1]]] })).toEqual([[[0.33333333, 1]]]);
  // points outside of its place would sign beside another name
  for (const blank of [
    [],
    [[]],
    undefined,
    'texte',
    [[['a', 1]]],
    [
      [
        [0.5, 9.5],
        [-1, 0],
        [0, 1e300],
      ],
    ],
  ])
    expect(readMemberSignature(blank)).toBeUndefined();
});

test('a line keeps its shape in any box, and a single point is a dot', () => {
  const line = [
    [0, 0.5],
    [1, 1],
  ] as const;
  // Shares are multiplied by the box: 0.5 of a height of 100 gives 50.0.
  expect(signaturePath(line, 260, 100)).toBe('M0.0 50.0L260.0 100.0');
  // h0 adds a line of no length, without which nothing would be drawn.
  expect(signaturePath([[0.5, 0.5]], 260, 100)).toBe('M130.0 50.0h0');
});
