import { comparePupilsByName } from '../../src/data/pupilOrder';
import type { PupilFields, PupilRecord } from '../data/model';
import { alreadyThere } from '../../src/data/samePupils';
import { fullName, type ListedPupil, type PupilList, type Remark } from './readPupilList';

/** The pupils of a list who are not in the class yet, and the lines of the others. */
export function newPupils(listed: readonly ListedPupil[], inClass: readonly PupilRecord[]) {
  const lines = new Map<PupilFields, number>(listed.map(({ fields, line }) => [fields, line]));
  const known = alreadyThere([...lines.keys()], inClass);
  const repeated = listed.flatMap(({ line, fields }, index): Remark[] => {
    const other = known[index];
    const first = other && lines.get(other);
    const text = first === undefined ? 'déjà dans la classe' : `déjà à la ligne ${first}`;
    return other ? [{ line, name: fullName(fields), text, isLeftOut: true }] : [];
  });
  return { added: listed.map(({ fields }) => fields).filter((_, index) => !known[index]), repeated };
}

/** What the teacher reads before anything is written. */
export function previewOf({ lists, list }: PupilList, inClass: readonly PupilRecord[]) {
  const { added, repeated } = newPupils(list?.pupils ?? [], inClass);
  const counts = {
    nb_eleves_valides: added.length,
    nb_erreurs: list?.remarks.filter(({ isLeftOut }) => isLeftOut).length ?? 0,
    nb_doublons_potentiels: repeated.length,
  };
  const listes = lists.map(({ name, pupils }) => ({ nom: name, nb_eleves: pupils }));
  if (!list) return { ...counts, listes };
  // A pupil who is there already has nothing to be checked after the import.
  const remarks = list.remarks.filter(
    ({ line, name, isLeftOut }) => isLeftOut || !repeated.some((other) => other.line === line && other.name === name),
  );
  const sorted = added.toSorted(comparePupilsByName);
  return {
    ...counts,
    listes,
    liste: {
      nom: list.name,
      autre_classe: list.otherClass ?? null,
      nb_garcons: added.filter(({ sexe }) => sexe === 'M').length,
      nb_filles: added.filter(({ sexe }) => sexe === 'F').length,
      eleves: [sorted[0], sorted.at(-1)].flatMap((pupil) => (pupil ? [fullName(pupil)] : [])),
      colonnes: list.titles.taken.map(({ title, as }) => ({ titre: title, champ: as })),
      colonnes_ignorees: list.titles.leftOut,
      lignes: [...remarks, ...repeated]
        .toSorted((one, other) => one.line - other.line)
        .map(({ line, name, text, isLeftOut }) => ({ ligne: line, nom: name, remarque: text, importe: !isLeftOut })),
    },
  };
}
