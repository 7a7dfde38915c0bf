import { counted } from '../../../core/numbers';

interface Headcount {
  readonly effectif?: number;
  readonly filles?: number;
  readonly garcons?: number;
}

/** `38 élèves (20 F, 18 G)`; lines break at the words between, never within a count. */
export const headcountText = ({ effectif = 0, filles = 0, garcons = 0 }: Headcount): string =>
  `${counted(effectif, 'élève').replace(' ', '\u00A0')} (${filles}\u00A0F, ${garcons}\u00A0G)`;
