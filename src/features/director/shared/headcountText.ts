import { counted } from '../../../core/numbers';

interface Headcount {
  readonly effectif?: number;
  readonly filles?: number;
  readonly garcons?: number;
}

/** `38 élèves`: a line breaks before the count, never behind its number. */
export const heldCount = (count: number, words: string): string => counted(count, words).replace(' ', '\u00A0');

/** `38 élèves (20 F, 18 G)` */
export const headcountText = ({ effectif = 0, filles = 0, garcons = 0 }: Headcount): string =>
  `${heldCount(effectif, 'élève')} (${filles}\u00A0F, ${garcons}\u00A0G)`;
