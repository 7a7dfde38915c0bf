import { normaliseSearchText } from '../../src/core/searchText';
import type { PupilFields } from '../data/model';

/** What a column of somebody's list holds: a pupil's field, or what one is made from. */
export type Column =
  | keyof PupilFields
  | 'nom_et_prenoms'
  | 'prenoms_et_nom'
  | 'suite_du_nom'
  | 'prenoms_parent'
  | 'parent_et_contact'
  | 'jour'
  | 'mois'
  | 'annee'
  | 'garcon'
  | 'fille'
  | 'redoublant'
  | 'classe';

/** The columns of the template, in its order. */
export const columns: readonly {
  readonly field: keyof PupilFields;
  readonly title: string;
  readonly width: number;
}[] = [
  { field: 'ordre', title: 'N°', width: 5 },
  { field: 'nom', title: 'Nom', width: 20 },
  { field: 'prenoms', title: 'Prénoms', width: 28 },
  { field: 'sexe', title: 'Genre (F ou M)', width: 10 },
  { field: 'matricule', title: 'Matricule', width: 13 },
  { field: 'date_naissance', title: 'Date de naissance (JJ/MM/AAAA)', width: 17 },
  { field: 'lieu_naissance', title: 'Lieu de naissance', width: 18 },
  { field: 'nationalite', title: 'Nationalité (IV ou ET)', width: 12 },
  { field: 'sans_extrait', title: 'Sans extrait de naissance (OUI ou NON)', width: 16 },
  { field: 'scolarite_classe', title: 'Années dans cette classe', width: 12 },
  { field: 'scolarite_totale', title: 'Années de scolarité en tout', width: 12 },
  { field: 'nom_parent', title: 'Nom du parent', width: 24 },
  { field: 'contacts', title: 'Contact du parent', width: 17 },
  { field: 'groupe_eps', title: "Groupe d'EPS", width: 12 },
  { field: 'conduite', title: 'Conduite', width: 14 },
];

/** « Contacts des parents » and « Contact parent » have the same words, « Prénom 1 » and « Prénom 2 » too. */
export const titleWords = (title: string): string[] =>
  // No title is longer.
  title.length > 80
    ? []
    : // « SE-XE » may stand on two lines.
      normaliseSearchText(title.replace(/\([^()]*\)/g, ' ').replace(/-\s/g, ''))
        .split(/[^a-z0-9]+/)
        .filter((word) => !/^(de|du|des|d|la|les|l|et|ou|\d*)$/.test(word))
        .map(singular);
const singular = (word: string): string => word.replace(/(?<=..)s$/, '');

const number = 'n no nr num numero';
const pupil = 'eleve enfant apprenant ecolier';
const parent = 'parent pere mere tuteur tutrice responsable legal';
const phone = 'contact telephone telephonique tel cel cellulaire portable mobile whatsapp';

/**
 * A title is known when it has a word of each group and no other words than these and those of `also`. The first that fits
 * counts.
 */
const kinds: readonly (readonly [column: Column, groups: readonly string[], also?: string])[] = [
  ['ordre', [`${number} ordre ord`]],
  ['parent_et_contact', [phone, 'nom', parent], 'prenom'],
  ['contacts', [phone], `${number} ${parent} ${pupil}`],
  ['contacts', [number, parent]],
  ['prenoms_parent', ['prenom', parent]],
  ['nom_parent', [parent], 'nom prenom complet identite'],
  ['nom_et_prenoms', ['nom', 'prenom complet'], `${pupil} identite garcon fille`],
  ['nom_et_prenoms', [`${pupil} identite`]],
  ['nom', ['nom'], `${pupil} identite famille`],
  ['prenoms', ['prenom'], `${pupil} identite`],
  ['sexe', ['sexe genre s'], 'f m g h fille garcon feminin masculin'],
  ['sexe', ['f fille feminin', 'm g h garcon masculin']],
  ['matricule', ['matricule matr mle'], `${number} ${pupil} desp dsp national unique`],
  ['lieu_naissance', ['lieu'], 'naissance naiss nais'],
  ['lieu_naissance', ['ne nee', 'a']],
  ['date_naissance', ['naissance naiss nais ne nee'], 'date lieu le a jj mm aa aaaa'],
  ['nationalite', ['nationalite nation nat']],
  ['sans_extrait', ['sans'], 'extrait naissance'],
  ['redoublant', ['redoublant redoublante redoublement red doublant']],
  ['scolarite_classe', ['annee scolarite', 'classe'], 'dans cette en'],
  ['scolarite_totale', ['annee scolarite', 'tout totale'], 'en'],
  ['groupe_eps', ['groupe', 'eps']],
  ['conduite', ['conduite']],
  ['classe', ['classe niveau'], pupil],
];
const wordsOf = (words: string) => words.split(' ').map(singular);
const known = kinds.map(([column, groups, also = '']) => ({
  column,
  groups: groups.map(wordsOf),
  words: new Set([...groups, also].flatMap(wordsOf)),
}));

/** What a column holds, by its title; nothing where the application keeps no such thing. */
export function columnOf(title: string): Column | undefined {
  const words = titleWords(title);
  if (words.length === 0) return undefined;
  const column = known.find(
    (kind) =>
      words.every((word) => kind.words.has(word)) &&
      kind.groups.every((group) => group.some((word) => words.includes(word))),
  )?.column;
  const firstNamesFirst = words.includes('nom') && words.indexOf('prenom') < words.indexOf('nom');
  return column === 'nom_et_prenoms' && firstNamesFirst && words.includes('prenom') ? 'prenoms_et_nom' : column;
}
