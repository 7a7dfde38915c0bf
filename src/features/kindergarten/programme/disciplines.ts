import { valueAt } from '../../../core/valueAt';

/** In the order of every choice of a discipline. */
const disciplines = {
  FR: 'Français',
  MATH: 'Mathématiques',
  AEM: 'Éveil au milieu',
  AEC: 'Expression et création',
  EDHC: 'EDHC',
  EPS: 'EPS',
} satisfies Readonly<Record<string, string>>;
/** One that is not in the list comes first. */
export const disciplinePlace = (code: string): number => Object.keys(disciplines).indexOf(code);
export const disciplineLabel = (code: string): string => valueAt(disciplines, code) ?? code;
