import { searchFor } from '../../core/searchText';
import * as v from 'valibot';
import type { Platform } from '../../platform/platform';

const pictures = import.meta.glob<string>('../../../assets/schemas_sciences/*.svg', {
  query: '?url',
  import: 'default',
  eager: true,
});
const integer = v.pipe(v.number(), v.integer());

const scienceDiagram = v.object({
  id: v.string(),
  numero: integer,
  /** It may end with a complement in brackets. */
  titre: v.string(),
  theme: v.string(),
  fichier: v.string(),
  discipline: v.nullish(v.string()),
  niveaux: v.nullish(v.array(v.unknown())),
});
export type ScienceDiagram = Pick<v.InferOutput<typeof scienceDiagram>, 'numero' | 'titre' | 'theme' | 'fichier'>;

export async function loadDiagramCatalogue(platform: Platform): Promise<readonly ScienceDiagram[]> {
  const file: unknown = JSON.parse(await platform.readAsset('schemas_sciences/catalogue_schemas_sciences.json'));
  return v.parse(v.array(scienceDiagram), file).toSorted((one, other) => one.numero - other.numero);
}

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
