/*
 * Defines the columns that can be added to a class list, and derives the type of their names, the
 * full list and the print order from that one table. A column added to it is at once part of all
 * three, at the place where it is written.
 */
import type { PupilFields } from '../../data/records';

/** The columns that a teacher may print, in the order of the sheet. The names are also how a choice is stored. */
export const printColumns = {
  matricule: { title: 'Matricule', key: 'matricule', width: 22, missing: 'sans matricule' },
  dateNaissance: {
    title: 'Date de naissance',
    short: 'Date de naiss.',
    key: 'date_naissance',
    width: 22,
    missing: 'sans date de naissance',
  },
  genre: { title: 'Genre', key: 'sexe', width: 12, missing: 'sans genre' },
  age: { title: 'Âge', key: 'date_naissance', width: 10, missing: 'sans âge' },
  scolariteClasse: {
    title: 'Scolarité en classe',
    short: 'Sco. en classe',
    key: 'scolarite_classe',
    width: 16,
    missing: 'sans scolarité en classe',
  },
  scolariteTotale: {
    title: 'Scolarité totale',
    short: 'Sco. totale',
    key: 'scolarite_totale',
    width: 16,
    missing: 'sans scolarité totale',
  },
  nationalite: { title: 'Nationalité', short: 'Nation.', key: 'nationalite', width: 18, missing: 'sans nationalité' },
  groupeEps: { title: "Groupe d'EPS", short: 'Gr. EPS', key: 'groupe_eps', width: 22, missing: "sans groupe d'EPS" },
  lieuNaissance: {
    title: 'Lieu de naissance',
    short: 'Lieu de naiss.',
    key: 'lieu_naissance',
    width: 30,
    missing: 'sans lieu de naissance',
  },
  sansExtrait: {
    title: 'Sans extrait',
    key: 'sans_extrait',
    width: 16,
    missing: "sans information sur l'extrait",
  },
} as const satisfies Record<
  string,
  { title: string; short?: string; key: keyof PupilFields; width: number; missing: string }
>;

/**
 * Follows the keys of the table, so a renamed key also changes what a stored choice has to say.
 */
export type PrintColumn = keyof typeof printColumns;
/**
 * Object.keys returns such names in the order they were written, and the print order rests on
 * that.
 */
export const allPrintColumns = Object.keys(printColumns) as PrintColumn[];
export const defaultPrintColumns: readonly PrintColumn[] = ['dateNaissance', 'genre'];

/**
 * The set drops repeats and the filter drops unknown names: genre, x, matricule, genre becomes
 * matricule, genre.
 */
export const inPrintOrder = (chosen: Iterable<string>): PrintColumn[] => {
  const names = new Set(chosen);
  return allPrintColumns.filter((column) => names.has(column));
};
