/*
 * Turns the lines that a teacher added to the weekly plan into steps of a lesson sheet, and lists
 * the materials they call for. Both functions read the same 'ajouts' and keep their order.
 */
import type { PnapasGuide } from '../guides/guide';
import { guideGroups, levelGroupLabel } from '../guides/lookups';
import type { PlanEdits } from './planEdits';
import type { SheetGroup, SheetStep } from './sheetContent';

interface AddedRows {
  readonly guide: PnapasGuide;
  readonly discipline: string;
  readonly edits: PlanEdits;
  /** Of the class; none where it follows a level group. */
  readonly groups?: readonly SheetGroup[];
  readonly levelGroup?: string;
}

/** The teacher's own lines, as steps of the sheet. */
export function teacherAddedRows({ guide, discipline, edits, groups = [], levelGroup }: AddedRows): SheetStep[] {
  // The class's own name for a group comes before the guide's, and the raw id is the last resort.
  // 'commun' means one group or two, depending on whether a level group is given.
  const nameOf = (groupId: string) => {
    if (groupId === 'commun') return levelGroup ? 'Tout le groupe' : 'Les deux groupes';
    const own = groups.find(({ code }) => code === groupId)?.nom;
    if (own !== undefined) return own;
    if (groupId === levelGroup) return levelGroupLabel(guide, discipline, groupId);
    return guideGroups(guide, discipline).find(({ id }) => id === groupId)?.libelle ?? groupId;
  };
  // A duration of 15 adds ' (15 min)' to the phase; without one, nothing is added.
  return edits.ajouts.map(
    ({ groupe_id = 'commun', objectif, activites = '', organisation = '', materiel, duree }): SheetStep => ({
      phase: `II - Développement : ${nameOf(groupe_id)}${duree === undefined ? '' : ` (${duree} min)`} (ajout de l'enseignant)`,
      consigne: activites,
      modalite: organisation,
      production: [objectif && `Objectif : ${objectif}`, materiel && `Matériel : ${materiel}`]
        .filter(Boolean)
        .join('\n'),
    }),
  );
}

/** What those lines need. */
export const addedMaterials = ({ ajouts }: PlanEdits): string[] =>
  ajouts.map(({ materiel = '' }) => materiel.trim()).filter(Boolean);
