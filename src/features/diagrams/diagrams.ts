import catalogue from '../../../assets/schemas_sciences/catalogue_schemas_sciences.json';
import { searchFor } from '../../core/searchText';

const pictures = import.meta.glob<string>('../../../assets/schemas_sciences/*.svg', {
  query: '?url',
  import: 'default',
  eager: true,
});
/** `titre` may end with a complement in brackets. */
export type ScienceDiagram = Pick<(typeof catalogue)[number], 'numero' | 'titre' | 'theme' | 'fichier'>;

export const scienceDiagrams: readonly ScienceDiagram[] = catalogue.toSorted((one, other) => one.numero - other.numero);

/** Where its picture lies. */
export const pictureOf = ({ fichier }: ScienceDiagram): string | undefined =>
  pictures[`../../../assets/schemas_sciences/${fichier}`];

/** Those whose title or theme contains the text, by theme in the order of the catalogue. */
export function findDiagrams(
  diagrams: readonly ScienceDiagram[],
  search: string,
): { theme: string; diagrams: readonly ScienceDiagram[] }[] {
  const isFound = searchFor(search);
  const found = diagrams.filter(({ titre, theme }) => isFound(`${titre} ${theme}`));
  return [...new Set(found.map(({ theme }) => theme))].map((theme) => ({
    theme,
    diagrams: found.filter((diagram) => diagram.theme === theme),
  }));
}

/** `Le squelette (les principaux os)` in its two parts. */
export function splitDiagramTitle(title: string): [main: string, complement?: string] {
  const whole = title.trim();
  const bracket = whole.indexOf('(');
  return bracket > 0 && whole.endsWith(')') ? [whole.slice(0, bracket).trim(), whole.slice(bracket)] : [whole];
}
