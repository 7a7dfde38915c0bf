import type { PupilRecord } from '../../data/records';
import { inFileName } from '../../documents/fileNames';
import { fieldText, pupilDisplayName } from '../pupils';
import {
  readPupilDistributionEntry,
  type PupilDistributionEntry,
  type DistributionMode,
  type Manual,
} from './distributionEntry';

/** The entries of a class by `pupilKey`. */
export type DistributionEntries = Readonly<Record<string, PupilDistributionEntry>>;

export const pupilKey = (pupil: PupilRecord): string => pupil.student_id || pupilDisplayName(pupil);

export const entryOf = (entries: DistributionEntries, pupil: PupilRecord): PupilDistributionEntry =>
  entries[pupilKey(pupil)] ?? nothingReceived;
const nothingReceived = readPupilDistributionEntry({});

/** Whoever left the class keeps their entry. */
export const entriesOf = (stored: Readonly<Record<string, unknown>>): DistributionEntries =>
  Object.fromEntries(Object.entries(stored).map(([key, value]) => [key, readPupilDistributionEntry(value)]));

export type Parent = Pick<PupilDistributionEntry, 'nom_parent' | 'contact'>;
const parentInRecord = ({ nom_parent, contacts }: PupilRecord): Parent => ({
  nom_parent: fieldText(nom_parent),
  contact: fieldText(contacts),
});

/** The teacher took out here what the pupil's record says. */
const emptied = ' ';

/** As the teacher entered them here, else as the pupil's record has them. */
export function parentOf(entry: PupilDistributionEntry, pupil: PupilRecord): Parent {
  const known = parentInRecord(pupil);
  return {
    nom_parent: (entry.nom_parent || known.nom_parent).trim(),
    contact: (entry.contact || known.contact).trim(),
  };
}

/** What the pupil's record says too is not copied: the copy would hide, and later undo, what is corrected there. */
export function withParent(entry: PupilDistributionEntry, pupil: PupilRecord, parent: Parent): PupilDistributionEntry {
  const known = parentInRecord(pupil);
  return {
    ...entry,
    nom_parent: parent.nom_parent === known.nom_parent ? '' : parent.nom_parent || emptied,
    contact: parent.contact === known.contact ? '' : parent.contact || emptied,
  };
}

/** Older records hold « Garçon » and « Fille » too. */
export function sexLetter({ sexe }: PupilRecord): 'F' | 'M' | '' {
  const first = fieldText(sexe).toUpperCase()[0];
  return first === 'F' ? 'F' : first === 'M' || first === 'G' ? 'M' : '';
}

/** What the mode hands out: the kit, or the manual that is shown. */
export const hasReceived = (entry: PupilDistributionEntry, manual: Manual | undefined): boolean =>
  manual ? entry.manuels[manual].recu : entry.recu;

export const withReceived = (
  entry: PupilDistributionEntry,
  manual: Manual | undefined,
  recu: boolean,
): PupilDistributionEntry =>
  manual
    ? { ...entry, manuels: { ...entry.manuels, [manual]: { ...entry.manuels[manual], recu } } }
    : { ...entry, recu };

export function receivedCounts(
  pupils: readonly PupilRecord[],
  entries: DistributionEntries,
  manual: Manual | undefined,
) {
  const served = pupils.filter((pupil) => hasReceived(entryOf(entries, pupil), manual));
  const count = (letter: string) => served.filter((pupil) => sexLetter(pupil) === letter).length;
  return { received: served.length, boys: count('M'), girls: count('F'), others: count('') };
}

/** As the backend prints a pupil. */
export function exportedPupil(mode: DistributionMode, pupil: PupilRecord, entry: PupilDistributionEntry) {
  const { nom, prenoms, sexe, matricule } = pupil;
  const { nom_parent, contact } = parentOf(entry, pupil);
  return {
    ...{ nom: fieldText(nom), prenoms: fieldText(prenoms), sexe: fieldText(sexe), matricule: fieldText(matricule) },
    contacts: contact,
    ...(mode === 'kits' ? { recu: entry.recu, nom_parent } : { manuels: entry.manuels }),
  };
}

/** `distribution_kits_CE2_A.pdf` */
export const distributionFileName = (kind: string, className: string, extension: string): string =>
  `${kind}_${inFileName(className)}.${extension}`;
