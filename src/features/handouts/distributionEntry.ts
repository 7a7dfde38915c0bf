import { mapIn, textOf } from '../../data/json';

/** What is handed out: the school kits, or the manuals of each subject. */
export type DistributionMode = 'kits' | 'manuels';

export const manualLabels = { francais: 'Français', mathematiques: 'Mathématiques' } as const;
export type Manual = keyof typeof manualLabels;
export const manuals = Object.keys(manualLabels) as readonly Manual[];

export const conditionLabels = { BON: 'Bon', MOINS_BON: 'Moins bon', MAUVAIS: 'Mauvais' } as const;
export const renewalLabels = { OUI: 'Oui', NON: 'Non' } as const;

export interface ManualEntry {
  readonly recu: boolean;
  /** A key of `conditionLabels`, or empty. */
  readonly etat: string;
  /** A key of `renewalLabels`, or empty. */
  readonly renouveler: string;
}
/** What a pupil received. Both modes keep all of it, each for itself. */
export interface PupilDistributionEntry {
  readonly recu: boolean;
  readonly nom_parent: string;
  readonly contact: string;
  readonly manuels: Readonly<Record<Manual, ManualEntry>>;
}

/** As it was stored; whatever is missing is not given. */
export function readPupilDistributionEntry(value: unknown): PupilDistributionEntry {
  const stored = mapIn(value);
  const books = mapIn(stored['manuels']);
  const readManual = (manual: Manual): ManualEntry => {
    const book = mapIn(books[manual]);
    return { recu: book['recu'] === true, etat: written(book['etat']), renouveler: written(book['renouveler']) };
  };
  return {
    recu: stored['recu'] === true,
    nom_parent: written(stored['nom_parent']),
    contact: written(stored['contact']),
    manuels: { francais: readManual('francais'), mathematiques: readManual('mathematiques') },
  };
}

const written = (value: unknown): string => textOf(value) ?? '';
