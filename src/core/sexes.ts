import { counted } from './numbers';

/** `Masculin : 5`, `Féminin : 6`, and `Genre non précisé : 1` where there are such pupils; a figure stays with its name. */
export const countsBySex = (boys: number, girls: number, unknown: number): readonly string[] => [
  `Masculin :\u00A0${boys}`,
  `Féminin :\u00A0${girls}`,
  ...ofUnknownSex(unknown),
];

/** Nothing where there are none. */
export const ofUnknownSex = (pupils: number): readonly string[] =>
  pupils > 0 ? [`Genre non précisé :\u00A0${pupils}`] : [];

/** `11 élèves (Masculin : 5 · Féminin : 6)` */
export const headcountBySex = (pupils: number, boys: number, girls: number): string =>
  `${counted(pupils, 'élève')} (${countsBySex(boys, girls, pupils - boys - girls).join(' · ')})`;
