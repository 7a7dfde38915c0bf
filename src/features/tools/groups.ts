import { normaliseSearchText } from '../../core/searchText';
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

/** The groups that have a tool whose name contains the text, which is given as `normaliseSearchText` leaves it. */
export const findTools = (
  text: string,
  tools: readonly HomeTool[] = homeToolTiles,
): { title: string; tools: readonly HomeTool[] }[] =>
  groups
    .map(({ title, labels }) => ({
      title,
      tools: labels.flatMap(
        (label) => tools.find((tool) => tool.label === label && normaliseSearchText(label).includes(text)) ?? [],
      ),
    }))
    .filter((group) => group.tools.length > 0);
