/*
 * Builds the sheet of a reading session for a whole class: one common activity, then a step for
 * each level that is taught. The groups decide which levels are taken and under which name, while
 * the teacher's edits are matched separately, by the level ids in their keys. The levels left
 * after both feed the steps and the skills, so a level taken out disappears from both, together
 * with the material the teacher wrote for it.
 */
import { findGuideActivity, findReadingSupport } from '../guides/activities';
import type { ReadingSession } from '../guides/guide';
import { findAserLevel } from '../guides/lookups';
import { addedMaterials, teacherAddedRows } from './addedRows';
import type { LineEdit, PlanEdits } from './planEdits';
import {
  assembleSheetContent,
  namesOfGroups,
  type PnapasSheetContent,
  type SheetRequest,
  type SheetStep,
} from './sheetContent';
import {
  closingStep,
  dayOfHeader,
  differentiatedHeading,
  documentReferencesText,
  joinMaterials,
  materialText,
  provenanceMentions,
} from './sheetTexts';

/** For a whole class: an activity together, then what the pupils of each of its levels do. */
export function buildReadingSheet(request: SheetRequest<ReadingSession>): PnapasSheetContent {
  const { guide, discipline, level, header, groups, edits, session } = request;
  const { activite_commune: common, objectif_commun: objective, provenance } = session;
  // Without any group, or with groups that name no level, the set is empty and the filter below
  // lets every level of the session through, rather than none.
  const taught = new Set(groups.flatMap(({ niveaux_ids }) => niveaux_ids));
  // One edit can serve several levels: the key `LEC-GT1:LEC-LETTRE+LEC-SYLLABE` is cut at the
  // colon, then at the plus, so both levels get the same edit. The key `commun` has no colon and
  // matches no level.
  const courses = session.parcours
    .filter(({ niveau_id }) => taught.size === 0 || taught.has(niveau_id))
    .map((course) => ({ course, edit: findLevelLineEdit(edits, course.niveau_id) ?? {} }));
  const kept = courses.filter(({ edit }) => !edit.retiree);
  const titleOf = (activityId: string) => findGuideActivity(guide, activityId)?.intitule ?? '';
  const levelName = (levelId: string) => findAserLevel(guide, levelId)?.nom ?? levelId;
  const week = guide.lecture.progression.semaines.find(({ id }) => id === session.semaine_id);
  const support = findReadingSupport(guide, common.support_id);
  const own = edits.lignes['commun'] ?? {};

  // The heading of the differentiated part and the closing step stay even when the common activity
  // is taken out. In a level's step, `edit.objectif` replaces both the level's objective and the
  // indicators of its stages.
  const steps: SheetStep[] = [
    ...(own.retiree
      ? []
      : [
          {
            phase: `I - Présentation : Étape 1 : Activité commune (${own.duree ?? common.duree_minutes} min) - Je fais`,
            consigne: own.activites ?? `${titleOf(common.activite_id)}\n${common.consigne ?? ''}`.trim(),
            modalite: own.organisation ?? 'Collectif',
            production:
              own.objectif === undefined
                ? 'Tous les élèves participent ; observer les réponses.'
                : `Objectif : ${own.objectif}`,
          },
        ]),
    differentiatedHeading,
    ...kept.map(({ course: { niveau_id, objectif, etapes }, edit }) => ({
      phase: `II - Développement : ${groups.find(({ niveaux_ids }) => niveaux_ids.includes(niveau_id))?.nom ?? 'Groupe'} · ${levelName(niveau_id)}`,
      consigne:
        edit.activites ??
        etapes
          .map((step) => `${titleOf(step.activite_id)} (${step.duree_minutes} min) : ${step.consigne ?? ''}`)
          .join('\n'),
      modalite: edit.organisation ?? 'Petits groupes',
      production: edit.objectif ?? [objectif, ...etapes.map(({ indicateur }) => indicateur)].filter(Boolean).join('\n'),
    })),
    ...teacherAddedRows({ guide, discipline, edits, groups }),
    closingStep(session.bilan ?? 'Noter les activités réellement réalisées, les adaptations et les observations.'),
  ];
  // The guide's material for the common activity stays listed even when the teacher takes that
  // activity out, but the teacher's own material for it goes. The set keeps an edit shared by two
  // levels from listing its material twice.
  const materials = [
    materialText(common.materiel),
    ...new Set([own.retiree ? undefined : own.materiel, ...kept.map(({ edit }) => edit.materiel)]),
    ...addedMaterials(edits),
  ];
  return assembleSheetContent({
    ...{ level, steps },
    title: `REMÉDIATION PNAPAS – LECTURE ${level}`,
    header: {
      Theme: week?.theme ?? '',
      Position: 'Remédiation PNAPAS – Lecture',
      Seance: `${session.ordre}/108 : ${objective}`,
      Support: support ? `${support.titre} (texte original du Marelune)` : '',
      Materiels: joinMaterials(materials),
      Documents: documentReferencesText(session.references),
      Duree: '45 min',
      ...dayOfHeader(header),
    },
    skills: [
      { habilete: 'Objectif commun', contenu: objective },
      ...kept.map(({ course }) => ({ habilete: levelName(course.niveau_id), contenu: course.objectif ?? '' })),
    ],
    origin: {
      ...{ parcours: 'remediation_ce_cm', discipline, ressource_id: session.id, ressource_version: guide.version },
      ...{ provenance, groupes: namesOfGroups(groups), mentions: provenanceMentions(provenance) },
    },
  });
}

/** A line of the plan may stand for several levels: `LEC-GT1:LEC-LETTRE+LEC-SYLLABE`. */
const findLevelLineEdit = ({ lignes }: PlanEdits, levelId: string): LineEdit | undefined =>
  Object.entries(lignes).find(([key]) => key.split(':')[1]?.split('+').includes(levelId))?.[1];
