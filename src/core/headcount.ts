import { counted } from './numbers';

interface Unknown {
  readonly sans_genre?: number | undefined;
  readonly sans_scolarite?: number | undefined;
}

/** Why a count of pupils is missing: `2 élèves sans genre`. Nothing where it is known of everybody. */
export const uncountedTexts = ({ sans_genre = 0, sans_scolarite = 0 }: Unknown): string[] => [
  ...(sans_genre > 0 ? [`${counted(sans_genre, 'élève')} sans genre`] : []),
  ...(sans_scolarite > 0 ? [`années dans la classe non indiquées pour ${counted(sans_scolarite, 'élève')}`] : []),
];
