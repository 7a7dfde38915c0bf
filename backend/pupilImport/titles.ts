/*
 * Reports how the columns of one class list were understood. The heading that stands above the
 * list's first line gives the titles, each is paired by its place with the column recognised
 * there, and the pairs are split into those read and those ignored.
 */
import type { ClassList } from './classLists';
import { columns, type Column } from './columns';
import type { Habits } from './habits';

/** What became of the columns of a list, by their titles. */
export interface ReadTitles {
  readonly taken: readonly { readonly title: string; readonly as: string }[];
  /**
   * A column with neither a title nor a known meaning appears in neither list.
   */
  readonly leftOut: readonly string[];
}

export function titlesOf({ heads, lines }: ClassList, { exchangedDays }: Habits): ReadTitles {
  const first = lines[0]!.number;
  const head = heads.findLast(({ end }) => end < first) ?? heads[0]!;
  const titles = head.titles.map((title, place) => ({ title: title ?? '', column: head.lists[0]!.columns[place] }));
  const labelOf = (column: Column): string =>
    exchangedDays && column === 'date_naissance'
      ? 'Date de naissance, jour et mois remis en ordre'
      : (others[column] ?? columns.find(({ field }) => field === column)!.title.replace(/ \(.*/, ''));
  return {
    taken: titles.flatMap(({ title, column }) =>
      // It is a part of the name beside it.
      column && column !== 'suite_du_nom' ? [{ title: title || 'colonne sans titre', as: labelOf(column) }] : [],
    ),
    leftOut: titles.flatMap(({ title, column }) => (column || !title ? [] : [title])),
  };
}

/**
 * These labels win over the titles in `columns`; a column missing from both would make `labelOf`
 * throw.
 */
const others: Partial<Record<Column, string>> = {
  nom_et_prenoms: 'Nom et prénoms',
  prenoms_et_nom: 'Nom et prénoms',
  prenoms_parent: 'Nom du parent',
  parent_et_contact: 'Nom et contact du parent',
  jour: 'Date de naissance',
  mois: 'Date de naissance',
  annee: 'Date de naissance',
  garcon: 'Genre',
  fille: 'Genre',
  redoublant: 'Redoublant',
  classe: 'Classe',
};
