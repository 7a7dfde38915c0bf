/** `Masculin : 5`, `Féminin : 6`, and `Genre non précisé : 1` where there are such pupils. */
export const countsBySex = (boys: number, girls: number, unknown: number): readonly string[] => [
  `Masculin : ${boys}`,
  `Féminin : ${girls}`,
  ...(unknown > 0 ? [`Genre non précisé : ${unknown}`] : []),
];
