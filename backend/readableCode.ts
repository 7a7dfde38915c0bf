import { drawBelow, type Random } from '../src/core/random';

/** Without letters and digits that are taken for each other when they are read aloud or copied by hand. */
const letters = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789';

export const readableCode = (random: Random, length: number): string =>
  Array.from({ length }, () => letters[drawBelow(random, letters.length)]).join('');
