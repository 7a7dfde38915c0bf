import { counted } from '../../../core/numbers';

interface Headcount {
  readonly effectif?: number;
  readonly filles?: number;
  readonly garcons?: number;
}

/** `38 élèves`: a line breaks before the count, never behind its number. */
export const heldCount = (count: number, words: string): string => counted(count, words).replace(' ', '\u00A0');

/** Girls and boys don't add up where the sex of some pupils was never noted. */
export const unknownSex = ({ effectif = 0, filles = 0, garcons = 0 }: Headcount): string[] =>
  effectif > filles + garcons ? [`${effectif - filles - garcons}\u00A0sans genre`] : [];

/** `38 élèves (20 F, 18 G)` */
export const headcountText = (count: Headcount): string => {
  const { effectif = 0, filles = 0, garcons = 0 } = count;
  const parts = [`${filles}\u00A0F`, `${garcons}\u00A0G`, ...unknownSex(count)];
  return `${heldCount(effectif, 'élève')} (${parts.join(', ')})`;
};
