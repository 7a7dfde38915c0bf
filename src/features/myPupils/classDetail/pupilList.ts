import { capitaliseAllCapsName } from '../../../core/names';
import { extractPhoneNumbers } from '../../../core/phoneNumbers';
import { searchFor } from '../../../core/searchText';
import type { PupilRecord } from '../../../data/records';
import { sortPupilsByName } from '../../../data/pupilOrder';
import { fieldText, pupilFullName, sexOf, sexWords } from '../../pupils';

export interface ListedPupil {
  readonly pupil: PupilRecord;
  /** In the alphabetical list of the whole class, from 1. */
  readonly rank: number;
}

export const rankedPupils = (pupils: readonly PupilRecord[]): ListedPupil[] =>
  sortPupilsByName(pupils).map((pupil, index) => ({ pupil, rank: index + 1 }));

/** By name or registration number; blanks only find everyone. */
export function findPupils(listed: readonly ListedPupil[], search: string): readonly ListedPupil[] {
  const isFound = searchFor(search);
  return listed.filter(({ pupil }) => isFound(`${pupilFullName(pupil)} ${fieldText(pupil.matricule)}`));
}

/** `KOFFI Aya Marie` */
export const listedName = ({ nom, prenoms }: PupilRecord): string =>
  `${fieldText(nom).toUpperCase()} ${capitaliseAllCapsName(fieldText(prenoms))}`.trim();

/** The small line below the name; `details`: with what concerns the parents; `apart`: what tells it from a namesake. */
export function listedLine(pupil: PupilRecord, details: boolean, apart?: string): string {
  const sex = sexOf(pupil);
  const [contacts, conduct] = [fieldText(pupil.contacts), fieldText(pupil.conduite)];
  const isUnreachable = extractPhoneNumbers(pupil.contacts).length === 0;
  return [
    sex && sexWords[sex],
    apart,
    details && contacts,
    details && isUnreachable && 'sans numéro valide',
    details && conduct && `Conduite : ${conduct}`,
  ]
    .filter(Boolean)
    .join(' · ');
}

/** `KA`; nothing where the pupil has no name. */
export const initialsOf = ({ nom, prenoms }: PupilRecord): string =>
  [nom, prenoms].map((name) => Array.from(fieldText(name))[0]?.toUpperCase() ?? '').join('');
