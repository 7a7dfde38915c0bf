/*
 * Builds the mathematics sheet of a session in which one teacher takes a common activity and then
 * two groups. Each planned line travels with the teacher's edit of it, and what the teacher wrote
 * wins over the plan, which wins over a default. The steps are built first, then the header,
 * skills and origin, and all of it goes to the assembler that gives sheets their common shape.
 */
import { findGuideActivity } from '../guides/activities';
import type { MathematicsSession } from '../guides/guideSessions';
import { guideGroups } from '../guides/lookups';
import { addedMaterials, teacherAddedRows } from './addedRows';
import { MendedActivities, plannedLines, type PlannedLine } from './plannedLines';
import { assembleSheetContent, namesOfGroups, type PnapasSheetContent, type SheetRequest } from './sheetContent';
import { closingStep, dayOfHeader, differentiatedHeading, joinMaterials, provenanceMentions } from './sheetTexts';

/** For a class that its own teacher takes in two groups. */
export function buildTwoGroupsMathSheet(request: SheetRequest<MathematicsSession>): PnapasSheetContent {
  const { guide, discipline, level, header, groups, edits, session } = request;
  const lines = plannedLines(session.lignes, edits);
  // One instance serves the whole sheet, because its applied corrections are read for the origin
  // at the end. They must be read after the steps are built, since building these is what asks for
  // the activities' texts.
  const activities = new MendedActivities(guide);
  // The teacher's text replaces title and steps together, even when it is empty, as `??` passes
  // over null and undefined alone. In that case the activity is not looked up, so it brings no
  // correction to the sheet.
  const textOf = ({ line, edit }: PlannedLine) =>
    edit.activites ??
    `${line.intitule ?? findGuideActivity(guide, line.activite_id)?.intitule ?? ''}\n${activities.stepsOf(line.activite_id)}`.trim();
  // Throws rather than print a sheet with an unnamed group. The steps call it only where the class
  // has no group of that code, but the skills call it for each objective of the session.
  const guideName = (groupId: string) => {
    const group = guideGroups(guide, discipline).find(({ id }) => id === groupId);
    if (!group) throw new Error(`the guide has no group ${groupId}`);
    return group.libelle;
  };
  const objectiveOf = ({ line, edit }: PlannedLine) => edit.objectif ?? line.objectif ?? '';
  const materialOf = ({ line, edit }: PlannedLine) => edit.materiel ?? line.materiel ?? '';

  // The first common line opens the sheet and gives the objective in the header. Without one, the
  // opening step is left out and that objective stays empty.
  const common = lines.find(({ line }) => line.role === 'commun');
  // The order is fixed whatever the order of the lines: common activity, heading, first group,
  // second group, the teacher's additions, closing step. A group with two lines gets two steps.
  // The common activity lasts as long as the edit says, else the line, else 15 minutes.
  const steps = [
    ...(common
      ? [
          {
            phase: `I - Présentation : Étape 1 : Activité commune (${common.edit.duree ?? common.line.duree_minutes ?? 15} min) - Je fais`,
            consigne: textOf(common),
            modalite: common.edit.organisation ?? common.line.strategies ?? 'Collectif',
            production: `Objectif : ${objectiveOf(common)}`,
          },
        ]
      : []),
    differentiatedHeading,
    ...['MAT-GT1', 'MAT-GT2'].flatMap((role) =>
      lines
        .filter(({ line }) => line.role === role)
        .map((planned) => ({
          phase: `II - Développement : ${groups.find(({ code }) => code === role)?.nom ?? guideName(role)}`,
          consigne: textOf(planned),
          modalite: planned.edit.organisation ?? planned.line.strategies ?? 'Petits groupes',
          production: `Objectif : ${objectiveOf(planned)}\nMatériel : ${materialOf(planned)}`,
        })),
    ),
    ...teacherAddedRows({ guide, discipline, edits, groups }),
    closingStep('Vérifier individuellement la réussite de chaque groupe ; noter les observations.'),
  ];
  return assembleSheetContent({
    ...{ level, steps },
    title: `REMÉDIATION PNAPAS – MATHÉMATIQUES ${level}`,
    header: {
      Theme: session.objectifs
        .map(({ objectif_mois }) => objectif_mois)
        .filter(Boolean)
        .join(' / '),
      Position: 'Remédiation PNAPAS – Mathématiques',
      Seance: `${session.ordre}/108 : ${common ? objectiveOf(common) : ''}`,
      Support: '',
      Materiels: joinMaterials([...lines.map(materialOf), ...addedMaterials(edits)]),
      Documents: `Plan de session du Marelune (${session.plan_id}), guide CE-CM`,
      Duree: '45 min',
      ...dayOfHeader(header),
    },
    skills: session.objectifs.map(({ groupe_id, objectif_semaine = '' }) => ({
      habilete: guideName(groupe_id),
      contenu: objectif_semaine,
    })),
    origin: {
      ...{ parcours: 'remediation_ce_cm', discipline, ressource_id: session.id, ressource_version: guide.version },
      ...{ provenance: session.provenance, groupes: namesOfGroups(groups) },
      corrections: activities.applied.map(({ id }) => id),
      mentions: provenanceMentions(session.provenance, activities.applied),
    },
  });
}
