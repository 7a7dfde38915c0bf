/*
 * Selects what the catalogue lists in two stages: `activitiesFor` takes the activities meant for
 * the class and the discipline, then `filteredActivities` keeps those that pass the level, game
 * and search filters together.
 */
import { searchFor } from '../../../core/searchText';
import type { Activity } from '../guides/guide';
import { guideOfDiscipline } from '../guides/lookups';
import { isCpSupport, type ModuleContext } from '../module/moduleContext';

export interface ActivityFilter {
  readonly search: string;
  /** From CE1 to CM2; nothing for all levels. */
  readonly levelId: string | undefined;
  /** In CP. */
  readonly gamesOnly: boolean;
  /** In CP: also those that wait for approval. */
  readonly showReserve: boolean;
}

export function filteredActivities(
  context: ModuleContext,
  discipline: string,
  { search, levelId, gamesOnly, showReserve }: ActivityFilter,
): readonly Activity[] {
  const isFound = searchFor(search);
  // An activity without levels is listed as long as no level is chosen, and drops out once one is.
  return activitiesFor(context, discipline, showReserve).filter(
    ({ intitule, niveaux_ids = [], nature_ludique = '' }) =>
      (levelId === undefined || niveaux_ids.includes(levelId)) &&
      (!gamesOnly || nature_ludique.includes('jeu')) &&
      isFound(intitule),
  );
}

function activitiesFor(context: ModuleContext, discipline: string, showReserve: boolean): readonly Activity[] {
  const { guide, level } = context;
  if (!isCpSupport(context)) return guideOfDiscipline(guide, discipline).activites;
  // CP2 gets no mathematics, whatever the guide holds.
  if (level === 'CP2' && discipline === 'mathematiques') return [];
  // The reserve is sorted out here alone: outside CP support, `showReserve` changes nothing.
  return guide.soutien.activites.filter(
    ({ niveaux = [], disciplines = [], en_reserve }) =>
      niveaux.includes(level) && disciplines.includes(discipline) && (showReserve || !en_reserve),
  );
}
