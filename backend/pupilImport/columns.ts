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
  { field: 'ordre', title: 'N°', width: 5, also: ['no', 'num', 'numero', 'ordre', 'numero d ordre'] },
  { field: 'nom', title: 'Nom', width: 20, also: ['noms', 'nom de l eleve', 'nom de famille'] },
  { field: 'prenoms', title: 'Prénoms', width: 28, also: ['prenom', 'prenoms de l eleve'] },
  { field: 'sexe', title: 'Genre (F ou M)', width: 10, also: ['sexe'] },
  { field: 'matricule', title: 'Matricule', width: 13, also: ['n matricule', 'numero matricule'] },
  {
    field: 'date_naissance',
    title: 'Date de naissance (JJ/MM/AAAA)',
    width: 17,
    also: ['date naissance', 'date de naiss', 'ne le', 'nee le', 'ne e le'],
  },
  { field: 'lieu_naissance', title: 'Lieu de naissance', width: 18, also: ['lieu naissance', 'lieu de naiss'] },
  { field: 'nationalite', title: 'Nationalité (IV ou ET)', width: 12 },
  { field: 'sans_extrait', title: 'Sans extrait de naissance (OUI ou NON)', width: 16, also: ['sans extrait'] },
  { field: 'scolarite_classe', title: 'Années dans cette classe', width: 12, also: ['scolarite en classe'] },
  { field: 'scolarite_totale', title: 'Années de scolarité en tout', width: 12, also: ['scolarite totale'] },
  { field: 'nom_parent', title: 'Nom du parent', width: 24, also: ['parent', 'tuteur', 'parent ou tuteur'] },
  {
    field: 'contacts',
    title: 'Contact du parent',
    width: 17,
    also: ['contact', 'contacts', 'contacts des parents', 'telephone', 'tel', 'telephone du parent'],
  },
  { field: 'groupe_eps', title: "Groupe d'EPS", width: 12 },
  { field: 'conduite', title: 'Conduite', width: 14 },
];

const plain = (title: string): string =>
  normaliseSearchText(title.replace(/\(.*?\)/g, ' '))
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();

const byTitle = new Map<string, Column>([
  ...columns.flatMap(({ field, title, also = [] }) => [title, ...also].map((name) => [plain(name), field] as const)),
  ...['nom et prenoms', 'nom et prenom', 'noms et prenoms', 'nom prenoms', 'nom prenom', 'eleve', 'eleves'].map(
    (name) => [name, 'nom_et_prenoms'] as const,
  ),
]);

/** What a column holds, by its title; nothing where the application keeps no such thing. */
export const columnOf = (title: string): Column | undefined => byTitle.get(plain(title));
