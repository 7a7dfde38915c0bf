import { normaliseSearchText } from '../../src/core/searchText';
import type { PupilFields } from '../data/model';

export type Column = keyof PupilFields | 'nom_et_prenoms';

/** The columns of the template, in its order; other lists name them in other ways. */
export const columns: readonly {
  readonly field: keyof PupilFields;
  readonly title: string;
  readonly width: number;
  readonly also?: readonly string[];
}[] = [
  { field: 'ordre', title: 'N°', width: 5, also: ['no', 'num', 'numero', 'ordre', 'numero ordre', 'n ordre'] },
  { field: 'nom', title: 'Nom', width: 20, also: ['nom eleve', 'nom famille'] },
  { field: 'prenoms', title: 'Prénoms', width: 28, also: ['prenom eleve'] },
  { field: 'sexe', title: 'Genre (F ou M)', width: 10, also: ['sexe'] },
  {
    field: 'matricule',
    title: 'Matricule',
    width: 13,
    also: ['n matricule', 'numero matricule', 'matr', 'mle', 'n mle'],
  },
  {
    field: 'date_naissance',
    title: 'Date de naissance (JJ/MM/AAAA)',
    width: 17,
    also: ['date naiss', 'ne le', 'nee le'],
  },
  { field: 'lieu_naissance', title: 'Lieu de naissance', width: 18, also: ['lieu naiss'] },
  { field: 'nationalite', title: 'Nationalité (IV ou ET)', width: 12 },
  { field: 'sans_extrait', title: 'Sans extrait de naissance (OUI ou NON)', width: 16, also: ['sans extrait'] },
  { field: 'scolarite_classe', title: 'Années dans cette classe', width: 12, also: ['scolarite en classe'] },
  { field: 'scolarite_totale', title: 'Années de scolarité en tout', width: 12, also: ['scolarite totale'] },
  { field: 'nom_parent', title: 'Nom du parent', width: 24, also: ['parent', 'tuteur', 'parent ou tuteur'] },
  {
    field: 'contacts',
    title: 'Contact du parent',
    width: 17,
    also: [
      'contact',
      'telephone',
      'tel',
      'telephone parent',
      'tel parent',
      'numero telephone',
      'numero parent',
      'contact tuteur',
      'cel',
      'whatsapp',
    ],
  },
  { field: 'groupe_eps', title: "Groupe d'EPS", width: 12 },
  { field: 'conduite', title: 'Conduite', width: 14 },
];

/** « Contacts des parents » and « Contact parent » are the same title, « Né(e) le » and « Né le » too. */
const plain = (title: string): string =>
  normaliseSearchText(title.replace(/\(.*?\)/g, ' '))
    .split(/[^a-z0-9]+/)
    .filter((word) => !/^(de|du|des|d|le|la|les|l|et|)$/.test(word))
    .map((word) => word.replace(/(?<=..)s$/, ''))
    .join(' ');

const names: readonly (readonly [string, Column])[] = [
  ...columns.flatMap(({ field, title, also = [] }) => [title, ...also].map((name) => [name, field] as const)),
  ...['nom et prenom', 'nom et prenom eleve', 'eleve'].map((name) => [name, 'nom_et_prenoms'] as const),
];
const byTitle = new Map(names.map(([name, column]) => [plain(name), column]));

/** What a column holds, by its title; nothing where the application keeps no such thing. */
export const columnOf = (title: string): Column | undefined => byTitle.get(plain(title));
