/*
 * Turns one session planned for a level group into the content of its lesson sheet. The guide's
 * lines are first paired with the teacher's edits, and lines taken out disappear there, so steps,
 * minutes and materials all work from the same remaining lines. Each line then becomes a step
 * through a stage, which gives its heading, its actor and a duration to fall back on. For
 * mathematics the step texts pass through an object that also collects the corrections applied,
 * and the origin of the sheet reads that list at the end.
 */
import { sumOf } from '../../../core/numbers';
import { findGuideActivity, findReadingVersion } from '../guides/activities';
import type { LevelGroupSession } from '../guides/guideSessions';
import { levelGroupLabel } from '../guides/lookups';
import { disciplineLabel } from '../module/paths';
import { addedMaterials, teacherAddedRows } from './addedRows';
import { MendedActivities, plannedLines, type PlannedLine } from './plannedLines';
import { assembleSheetContent, type PnapasSheetContent, type SheetRequest, type SheetStep } from './sheetContent';
import { closingStep, dayOfHeader, joinMaterials, provenanceMentions } from './sheetTexts';

/** For pupils of one level, who come from several classes of the school. */
export function buildLevelGroupSheet(request: Omit<SheetRequest<LevelGroupSession>, 'groups'>): PnapasSheetContent {
  const { guide, discipline, level, header, edits, session } = request;
  const isMathematics = discipline === 'mathematiques';
  const levelGroup = session.groupe_niveau;
  const label = levelGroupLabel(guide, discipline, levelGroup);
  const lines = plannedLines(session.lignes, edits);
  const activities = new MendedActivities(guide);
  // Mathematics takes the activity's steps, corrected on the way; reading takes the full text of
  // the activity's first version, or an empty string where there is none, which `stepOf` then
  // drops.
  const textOf = (activityId: string) => {
    if (isMathematics) return activities.stepsOf(activityId);
    const version = findGuideActivity(guide, activityId)?.versions_ids?.[0];
    return findReadingVersion(guide, version)?.texte_integral.trim() ?? '';
  };
  // Undefined once the teacher has taken the main activity out: its step is then missing and
  // `Seance` ends after the colon, as in `13/108 : `.
  const main = lines.find(({ line }) => line.role === 'principale');
  // Must be built before `origin` below, because the calls to `textOf` made here fill
  // `activities.applied`. Roles set the order: at most one opening, the main activity, the roles
  // that begin with `entrainement`, the teacher's own rows, then the closing step.
  const steps = [
    ...lines
      .filter(({ line }) => line.role === 'mise_en_route')
      .slice(0, 1)
      .map(stepOf(opening, textOf)),
    ...(main ? [stepOf(mainActivity, textOf)(main)] : []),
    ...lines.filter(({ line }) => line.role.startsWith('entrainement')).map(stepOf(practice, textOf)),
    ...teacherAddedRows({ guide, discipline, edits, levelGroup }),
    closingStep(session.controle && session.jour === 'vendredi' ? monthlyCheck : usualCheck),
  ];
  // A line taken out no longer counts, an edited duration replaces the guide's, and an added row
  // without one counts 0: 20 + 15 + 5 + 0 gives `40 min`.
  const minutes = [
    ...lines.map(({ line, edit }) => edit.duree ?? line.duree_minutes ?? 0),
    ...edits.ajouts.map(({ duree = 0 }) => duree),
  ];
  const { objectif_mois: ofMonth = '', objectif_semaine: ofWeek = '', provenance } = session;
  const week = guide.lecture.progression.semaines.find(({ numero }) => numero === session.semaine);
  return assembleSheetContent({
    ...{ level, steps },
    title: `REMÉDIATION PNAPAS – ${isMathematics ? 'MATHÉMATIQUES' : 'LECTURE'} · ${label.toUpperCase()}`,
    header: {
      Theme: isMathematics ? ofMonth : (week?.theme ?? ''),
      Position: `Remédiation PNAPAS – ${disciplineLabel(discipline)} · ${label}`,
      Seance: `${session.ordre}/108 : ${main?.line.objectif ?? ''}`,
      Support: '',
      Materiels: joinMaterials(
        [
          ...lines.map(({ line }) => line.materiel),
          ...lines.map(({ edit }) => edit.materiel),
          ...addedMaterials(edits),
        ],
        ['Aucun', 'Aucun matériel'],
      ),
      Documents: `Plan de session du groupe de niveau (${session.plan_id}), ${isMathematics ? 'guide CE-CM' : 'guides de lecture (GL, FC)'}`,
      Duree: `${sumOf(minutes)} min`,
      ...dayOfHeader(header),
    },
    skills: [
      { habilete: 'Objectif du mois', contenu: ofMonth },
      { habilete: 'Objectif de la semaine', contenu: ofWeek },
    ],
    origin: {
      ...{ parcours: 'remediation_ce_cm', discipline, groupe_niveau: levelGroup },
      ...{ ressource_id: session.id, ressource_version: guide.version, provenance },
      groupes: [{ id: levelGroup, nom: label, adaptation: false }],
      corrections: activities.applied.map(({ id }) => id),
      mentions: [
        ...provenanceMentions(provenance, activities.applied),
        "Organisation : groupe de niveau constitué à l'échelle de l'école (élèves de plusieurs classes).",
      ],
    },
  });
}

const monthlyCheck =
  "Point de contrôle du mois : noter pour chaque élève la réussite à l'ardoise ; signaler ceux qui pourraient passer dans le groupe suivant.";
const usualCheck =
  'Vérifier individuellement la réussite ; noter les élèves en difficulté et ceux qui sont prêts pour le groupe suivant.';

/** Where a line stands in the lesson; `minutes` where the guide gives none. */
interface Stage {
  readonly name: string;
  readonly minutes: number;
  readonly actor: string;
}
const opening: Stage = { name: 'I - Présentation : Étape 1 : Mise en route', minutes: 15, actor: 'Je fais' };
const mainActivity: Stage = {
  name: 'II - Développement : Étape 2 : Activité principale',
  ...{ minutes: 30, actor: 'Nous faisons' },
};
const practice: Stage = { name: 'II - Développement : Étape 3 : Entraînement', minutes: 30, actor: 'Tu fais' };

const stepOf =
  ({ name, minutes, actor }: Stage, textOf: (activityId: string) => string) =>
  ({ line, edit }: PlannedLine): SheetStep => {
    // A blank adaptation trims to an empty string, which the filter below drops like a missing
    // one, so its label never stands alone.
    const adaptation = line.adaptation?.trim();
    // The teacher's value comes first, then the guide's. Since `??` passes over only null and
    // undefined, an edited 0 or empty text still counts. Text in `activites` replaces the whole
    // instruction, adaptation included, and `textOf` is then not called, so no correction is
    // recorded for that line.
    return {
      phase: `${name} (${edit.duree ?? line.duree_minutes ?? minutes} min) - ${actor}`,
      consigne:
        edit.activites ??
        [line.intitule, textOf(line.activite_id), adaptation && `Pour ce groupe (guide) : ${adaptation}`]
          .filter(Boolean)
          .join('\n'),
      modalite: edit.organisation ?? line.strategies ?? '',
      production: `Objectif : ${edit.objectif ?? line.objectif}\nMatériel : ${edit.materiel ?? line.materiel}`,
    };
  };
