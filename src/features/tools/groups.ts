import { searchFor } from '../../core/searchText';
import { homeToolTiles, type HomeTool } from './homeToolTiles';

const groups: readonly { title: string; labels: readonly string[] }[] = [
  {
    title: 'Planification & Classe',
    labels: [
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
    labels: [
      'Banque de poèmes',
      'Textes de dictée',
      'Proposition de sujets',
      'Exercices',
      'Schéma de sciences',
      'Bon à savoir',
      'Formation continue',
    ],
  },
  { title: 'Aide & Références', labels: ['Dictionnaire', 'Conjugueur', 'Conversions', 'Études surveillées'] },
];

/** The groups that have a tool of such a name. */
export const findTools = (
  search: string,
  tools: readonly HomeTool[] = homeToolTiles,
): { title: string; tools: readonly HomeTool[] }[] => {
  const isFound = searchFor(search);
  return groups
    .map(({ title, labels }) => ({
      title,
      tools: labels.filter(isFound).flatMap((label) => tools.find((tool) => tool.label === label) ?? []),
    }))
    .filter((group) => group.tools.length > 0);
};
