/*
 * Works out what each group of a class aims for in a week and its month, laying the teacher's
 * saved texts over those of the guide. The discipline and the optional level group choose one of
 * three lookups. Each lookup finds its week at once and returns a function that gives the texts of
 * one group. A missing week therefore throws before any group's texts are read, while a group
 * without texts in the guide gets empty strings.
 */
import type { CeCmDiscipline } from '../module/paths';
import type { ReadingWeek, PnapasGuide } from './guide';
import { guideGroups, guideOfDiscipline, levelGroupLabel } from './lookups';

/** What a group works towards, as the guide says or as the teacher has written instead. */
export interface GroupObjectives {
  readonly groupId: string;
  readonly groupLabel: string;
  readonly monthObjective: string;
  readonly weekObjective: string;
  /** One of them is the teacher's own. */
  readonly edited: boolean;
}
/** The teacher's own texts, by group. */
export type SavedObjectives = Readonly<
  Record<string, { readonly mois?: unknown; readonly semaine?: unknown } | undefined>
>;

interface Objectives {
  readonly month?: string | undefined;
  readonly week?: string | undefined;
}

/** Fails for a week that the guide does not have. */
export function weeklyGroupObjectives(
  guide: PnapasGuide,
  discipline: CeCmDiscipline,
  week: number,
  saved: SavedObjectives = {},
  levelGroup?: string,
): readonly GroupObjectives[] {
  // With a level group the result has one entry, and that group's id is also the key under which
  // the teacher's texts are sought.
  const groups = levelGroup
    ? [{ id: levelGroup, libelle: levelGroupLabel(guide, discipline, levelGroup) }]
    : guideGroups(guide, discipline);
  const given = levelGroup
    ? ofLevelGroup(guide, discipline, week, levelGroup)
    : discipline === 'lecture'
      ? ofReading(guide, week)
      : ofMathematics(guide, week);
  return groups.map(({ id, libelle }) => {
    // Only the type is checked, so an empty text still counts as the teacher's: `{ mois: '' }`
    // gives an empty month objective and `edited: true`, while the week keeps the guide's text. A
    // null or a number is ignored.
    const { mois, semaine } = saved[id] ?? {};
    const { month = '', week: ofWeek = '' } = given(id);
    return {
      groupId: id,
      groupLabel: libelle,
      monthObjective: typeof mois === 'string' ? mois : month,
      weekObjective: typeof semaine === 'string' ? semaine : ofWeek,
      edited: typeof mois === 'string' || typeof semaine === 'string',
    };
  });
}

/** The theme of a week of reading; mathematics has none. */
export const readingWeekTheme = (guide: PnapasGuide, discipline: string, week: number): string | undefined =>
  discipline === 'lecture' ? (readingWeek(guide, week).theme ?? '') : undefined;

type ObjectivesOfGroup = (groupId: string) => Objectives;

function ofLevelGroup(guide: PnapasGuide, discipline: string, week: number, group: string): ObjectivesOfGroup {
  // A discipline without level plans gives an empty list, which then fails like a missing week.
  const plans = guideOfDiscipline(guide, discipline).plans_groupes_niveau?.liste ?? [];
  const plan = found(
    plans.find(({ groupe_id, rang }) => groupe_id === group && rang === week),
    week,
  );
  // The plan was already picked by group and week, so the group id passed in is not needed.
  return () => ({ month: plan.objectif_mois, week: plan.objectif_semaine });
}

function ofMathematics({ mathematiques }: PnapasGuide, week: number): ObjectivesOfGroup {
  const { objectifs } = found(
    mathematiques.plans.liste.find(({ rang }) => rang === week),
    week,
  );
  return (groupId) => {
    const own = objectifs.find(({ groupe_id }) => groupe_id === groupId);
    return { month: own?.objectif_mois, week: own?.objectif_semaine };
  };
}

function ofReading(guide: PnapasGuide, week: number): ObjectivesOfGroup {
  const ofWeek = readingWeek(guide, week);
  // The month is reached through the week's `mois_id`; if no month has that id, the error names
  // the week.
  const ofMonth = found(
    guide.lecture.progression.mois.find(({ id }) => id === ofWeek.mois_id),
    week,
  );
  const textOf = ({ objectifs_groupes }: Pick<ReadingWeek, 'objectifs_groupes'>, groupId: string) =>
    objectifs_groupes.find(({ groupe_id }) => groupe_id === groupId)?.texte;
  return (groupId) => ({ month: textOf(ofMonth, groupId), week: textOf(ofWeek, groupId) });
}

const readingWeek = ({ lecture }: PnapasGuide, week: number): ReadingWeek =>
  found(
    lecture.progression.semaines.find(({ numero }) => numero === week),
    week,
  );

function found<T>(plan: T | undefined, week: number): T {
  if (!plan) throw new Error(`le guide n'a pas de semaine ${week}`);
  return plan;
}
