/*
 * Sorts the tools into titled groups and narrows them by a search text. The order on show is the
 * one written in `groups`, not that of the tool list, and a tool whose key stands in no group is
 * never found.
 */
import { searchFor } from '../../core/searchText';
import { homeToolTiles, type HomeTool } from './homeToolTiles';

/**
 * Keys are compared with `HomeTool.key`, not with the title; one that matches no tool is dropped
 * without an error.
 */
const groups: readonly { title: string; keys: readonly string[] }[] = [
  {
    title: 'Planification & Classe',
    keys: [
      'Emploi du temps',
      'Programme',
      'Répartition mensuelle',
      "Registre d'appel",
      'Journal de classe',
      'Mes documents',
    ],
  },
  {
    title: 'Ressources & Contenus',
    keys: [
      'Banque de poèmes',
      'Textes de dictée',
      'Proposition de sujets',
      'Exercices',
      'Schéma de sciences',
      'Bon à savoir',
      'Formation continue',
    ],
  },
  { title: 'Aide & Références', keys: ['Dictionnaire', 'Conjugueur', 'Conversions', 'Études surveillées'] },
];

/** The groups that have a tool of such a name. */
export const findTools = (
  search: string,
  tools: readonly HomeTool[] = homeToolTiles,
): { title: string; tools: readonly HomeTool[] }[] => {
  // Title and keywords are searched as one text.
  const isFound = searchFor(search);
  return groups
    .map(({ title, keys }) => ({
      title,
      tools: keys
        .flatMap((key) => tools.find((tool) => tool.key === key) ?? [])
        .filter((tool) => isFound(`${tool.title} ${tool.keywords}`)),
    }))
    .filter((group) => group.tools.length > 0);
};
