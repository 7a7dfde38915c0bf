/*
 * Joins the pupils of a class with what each has received, and derives from it the counts, the
 * exported rows and the file name. `entriesOf` builds the entries from stored data, and the others
 * look them up through `entryOf` or take one directly. `pupilKey` ties both sides together, so
 * writing and reading must go through it.
 */
import type { PupilRecord } from '../../data/records';
import { fieldText, pupilDisplayName } from '../pupils';
import { readDistributionEntry, type DistributionEntry, type DistributionMode, type Manual } from './distributionEntry';

/** The entries of a class by `pupilKey`. */
export type DistributionEntries = Readonly<Record<string, DistributionEntry>>;

/**
 * Pupils without an id go by their display name, which must then be unique in the class. Another
 * rule here would no longer find the entries already stored.
 */
export const pupilKey = (pupil: PupilRecord): string => pupil.student_id || pupilDisplayName(pupil);

export const entryOf = (entries: DistributionEntries, pupil: PupilRecord): DistributionEntry =>
  entries[pupilKey(pupil)] ?? nothingReceived;
/**
 * One object shared by all pupils without an entry: change a copy, as `withReceived` does, never
 * this one.
 */
const nothingReceived = readDistributionEntry({});

/** `stored` completed by what the class knows of the parents. Whoever left the class keeps their entry. */
export function entriesOf(
  pupils: readonly PupilRecord[],
  stored: Readonly<Record<string, unknown>>,
): DistributionEntries {
  // Stored values have no known shape, hence the reading of each. The loop then fills only blanks:
  // a name or contact already in the entry wins over the pupil's record.
  const entries = Object.entries(stored).map(([key, value]) => [key, readDistributionEntry(value)] as const);
  const known = new Map(entries);
  for (const pupil of pupils) {
    const entry = known.get(pupilKey(pupil)) ?? nothingReceived;
    known.set(pupilKey(pupil), {
      ...entry,
      nom_parent: entry.nom_parent.trim() ? entry.nom_parent : fieldText(pupil.nom_parent),
      contact: entry.contact.trim() ? entry.contact : fieldText(pupil.contacts),
    });
  }
  return Object.fromEntries(known);
}

/** Older records hold « Garçon » and « Fille » too. */
export function sexLetter({ sexe }: PupilRecord): 'F' | 'M' | '' {
  // `Garçon` gives `G`, hence `M`; `fille` gives `F`. An empty text has no first letter and ends
  // as an empty string.
  const first = fieldText(sexe).toUpperCase()[0];
  return first === 'F' ? 'F' : first === 'M' || first === 'G' ? 'M' : '';
}

/** What the mode hands out: the kit, or the manual that is shown. */
export const hasReceived = (entry: DistributionEntry, manual: Manual | undefined): boolean =>
  manual ? entry.manuels[manual].recu : entry.recu;

/**
 * With a manual, only its own `recu` changes and the kit's stays as it was. Each level on the way
 * is copied, so the entry passed in is left intact.
 */
export const withReceived = (entry: DistributionEntry, manual: Manual | undefined, recu: boolean): DistributionEntry =>
  manual
    ? { ...entry, manuels: { ...entry.manuels, [manual]: { ...entry.manuels[manual], recu } } }
    : { ...entry, recu };

export function receivedCounts(
  pupils: readonly PupilRecord[],
  entries: DistributionEntries,
  manual: Manual | undefined,
) {
  const served = pupils.filter((pupil) => hasReceived(entryOf(entries, pupil), manual));
  // A pupil whose sex is not known counts in `received` alone: 10 served with one unknown may give
  // 5 boys and 4 girls.
  const count = (letter: string) => served.filter((pupil) => sexLetter(pupil) === letter).length;
  return { received: served.length, boys: count('M'), girls: count('F') };
}

/** As the backend prints a pupil. */
export const exportedPupil = (
  mode: DistributionMode,
  { nom, prenoms, sexe, matricule }: PupilRecord,
  { contact, recu, nom_parent, manuels }: DistributionEntry,
) => ({
  ...{ nom: fieldText(nom), prenoms: fieldText(prenoms), sexe: fieldText(sexe), matricule: fieldText(matricule) },
  contacts: contact,
  ...(mode === 'kits' ? { recu, nom_parent } : { manuels }),
});

/** `distribution_kits_CE2_A.pdf` */
export const distributionFileName = (kind: string, className: string, extension: string): string =>
  `${kind}_${className.replace(/[^A-Za-z0-9]+/g, '_')}.${extension}`;
