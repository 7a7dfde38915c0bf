/** `Né(e) le` is `Née le` of a girl and `Né le` of a boy; it stays where nobody has noted which. */
export const agreeing = (text: string, sex: string | null | undefined): string =>
  sex === 'F' || sex === 'M' ? text.replaceAll('(e)', sex === 'F' ? 'e' : '') : text;

/** `Masculin : 5`, `Féminin : 6`, and `Genre non précisé : 1` where there are such pupils. */
export const countsBySex = (boys: number, girls: number, unknown: number): readonly string[] => [
  `Masculin : ${boys}`,
  `Féminin : ${girls}`,
  ...(unknown > 0 ? [`Genre non précisé : ${unknown}`] : []),
];
