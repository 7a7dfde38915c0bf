/*
 * Gathers what the printed plan needs beyond the plan itself and hands it to the PDF builder. The
 * profile and the timetable fill the header; the pupils come by one of two ways, depending on
 * whether the class follows a level group. Either way the current ASER levels are compared with
 * the place of each pupil, and a mismatch becomes a sentence on paper, while the assignments stay
 * as they are.
 */
import { compareTexts } from '../../../../core/compareTexts';
import type { App } from '../../../../app';
import type { Day } from '../../../../core/clock';
import { teacherProfile } from '../../../../data/teacherProfile';
import { currentAserLevels } from '../../evaluations/evaluations';
import { currentAssignments, listClassGroupRecords } from '../../groups/groups';
import { documentedGroupOfLevel, findAserLevel, guideGroups, levelGroupLabel } from '../../guides/lookups';
import type { ModuleContext } from '../../module/moduleContext';
import { disciplineLabel } from '../../module/paths';
import { printPdf } from '../../module/printPdf';
import { pupilsToOrient } from '../../organisation/organisation';
import { loadTimetableContext } from '../../weeks/loadTimetableContext';
import { moduleWeekNumber } from '../../weeks/slots';
import type { WeeklySessionPlan } from '../weekPlan';
import type { GroupPupils, WeekPlanDocument } from './buildSessionPlanPdf';

/** With who is in each group, and who should change it after the last evaluations. */
export const printSessionPlan = (
  app: App,
  context: ModuleContext,
  plan: WeeklySessionPlan,
  monday: Day,
): Promise<void> =>
  printPdf(app, `Plan_de_session_${disciplineLabel(plan.discipline)}_${monday}`, async () =>
    app.documents.build('sessionPlanPdf', await weekPlanDocument(app, context, plan)),
  );

/**
 * The choice rests on `plan.followed`, not on `plan.levelGroup`, as the two can differ: a week of
 * mixed sessions has no levelGroup although the class follows one.
 */
export async function weekPlanDocument(
  app: App,
  context: ModuleContext,
  plan: WeeklySessionPlan,
): Promise<WeekPlanDocument> {
  const profile = app.service(teacherProfile).currentTeacherProfile.value;
  const { className, schoolYear, schoolName } = context;
  const [slots, pupils] = await Promise.all([
    loadTimetableContext(app, context),
    plan.followed ? ofLevelGroup(context, plan, plan.followed) : ofTwoGroups(context, plan),
  ]);
  const first = plan.days[0];
  // The school name uses `||`, so an empty one also falls back to the profile. Without a first day
  // the school week stays undefined and its number is not printed.
  return {
    ...{ plan, ...pupils },
    header: {
      ...{ school: schoolName || profile.school, iep: profile.iepp, className, schoolYear, teacher: profile.fullName },
      schoolWeek: first && moduleWeekNumber(slots, first.date),
    },
  };
}

interface PupilsOfPlan {
  readonly groups: readonly GroupPupils[];
  readonly changes: readonly string[];
}

/**
 * A pupil without an assignment stands in no list but can still get a sentence. A group without
 * pupils is kept and prints with (0).
 */
async function ofTwoGroups(context: ModuleContext, { discipline }: WeeklySessionPlan): Promise<PupilsOfPlan> {
  const { guide, pupils } = context;
  const [records, assignments, levels] = await Promise.all([
    listClassGroupRecords(context, discipline),
    currentAssignments(context, discipline),
    currentAserLevels(context, discipline),
  ]);
  // A group without a code is sorted by its name, among the codes of the others.
  const placeOf = ({ donnees: { code, nom } }: (typeof records)[number]) => code ?? nom ?? '';
  // Returns the very object held in `records`, which is why comparing with === works below.
  const groupOf = (pupilId: string) => records.find(({ id }) => id === assignments.get(pupilId)?.donnees.groupe_id);
  return {
    groups: records
      .toSorted((one, other) => compareTexts(placeOf(one), placeOf(other)))
      .map((group) => ({
        name: group.donnees.nom ?? '',
        pupils: pupils.filter(({ id }) => groupOf(id) === group).map(({ name }) => name),
      })),
    changes: pupils.flatMap(({ id, name }) => {
      const level = levels.get(id);
      const proposed = documentedGroupOfLevel(guide, discipline, level);
      const current = groupOf(id);
      // Nothing is said without a proposed group, or when the pupil's group already carries its
      // code.
      if (!proposed || current?.donnees.code === proposed.id) return [];
      // Undefined when the guide does not know the group's code; the sentence then says « son
      // groupe ».
      const former = guideGroups(guide, discipline).find((group) => group.id === current?.donnees.code)?.libelle;
      const move = current ? `passe de « ${former ?? 'son groupe'} »` : 'à placer';
      // A pupil of level Mot without a group reads: à placer au groupe « Groupe 2 : phrases et
      // textes » (niveau Mot).
      return [`${name} : ${move} au groupe « ${proposed.libelle} » (niveau ${findAserLevel(guide, level)?.nom ?? ''})`];
    }),
  };
}

/**
 * The whole class is listed under the one level group, whatever the levels; only `changes` tells
 * who belongs elsewhere.
 */
async function ofLevelGroup(
  context: ModuleContext,
  { discipline }: WeeklySessionPlan,
  levelGroup: string,
): Promise<PupilsOfPlan> {
  const { guide, pupils } = context;
  const levels = await currentAserLevels(context, discipline);
  // Gives the proposed level group by pupil id; a pupil it does not hold gets no sentence.
  const elsewhere = pupilsToOrient(context, discipline, levelGroup, levels);
  return {
    groups: [{ name: levelGroupLabel(guide, discipline, levelGroup), pupils: pupils.map(({ name }) => name) }],
    changes: pupils.flatMap(({ id, name }) => {
      const proposed = elsewhere.get(id);
      if (!proposed) return [];
      const level = findAserLevel(guide, levels.get(id))?.nom ?? '';
      return [`${name} : niveau ${level}, à orienter vers le ${levelGroupLabel(guide, discipline, proposed)}`];
    }),
  };
}
