import { RuleError } from '../../../core/errors';
import type { LevelGroupPlan, MathematicsPlan, GuideRow, ReadingSession, PnapasGuide } from './guide';
import { guideOfDiscipline } from './lookups';

/** A session of a weekly plan, with its place in the year. */
interface PlannedDay {
  readonly id: string;
  /** From 1. */
  readonly ordre: number;
  readonly plan_id: string;
  readonly jour: string;
  readonly lignes: readonly GuideRow[];
  readonly provenance: string;
  /** No plan replaces the teacher's own judgment. */
  readonly validation_humaine_requise: true;
}
export interface MathematicsSession extends PlannedDay {
  readonly objectifs: MathematicsPlan['objectifs'];
}
export interface LevelGroupSession
  extends PlannedDay, Pick<LevelGroupPlan, 'objectif_mois' | 'objectif_semaine' | 'evaluation' | 'controle'> {
  readonly groupe_niveau: string;
  readonly semaine: number;
}
export type GuideSession = ReadingSession | MathematicsSession | LevelGroupSession;

const readingSessions = ({ lecture }: PnapasGuide): readonly ReadingSession[] =>
  lecture.seances.toSorted((one, other) => one.ordre - other.ordre);

export const mathematicsSessions = ({ mathematiques }: PnapasGuide): readonly MathematicsSession[] =>
  sessionsOf(mathematiques.plans.liste, ({ objectifs }) => ({ objectifs }));

export function levelGroupSessions(
  guide: PnapasGuide,
  discipline: string,
  levelGroup: string,
): readonly LevelGroupSession[] {
  const plans = guideOfDiscipline(guide, discipline).plans_groupes_niveau?.liste ?? [];
  const own = plans.filter(({ groupe_id }) => groupe_id === levelGroup);
  if (own.length === 0) throw new Error(`groupe de niveau inconnu : ${levelGroup}`);
  return sessionsOf(own, ({ rang, objectif_mois, objectif_semaine, evaluation, controle }) => ({
    ...{ groupe_niveau: levelGroup, semaine: rang, objectif_mois, objectif_semaine, evaluation, controle },
  }));
}

/** The sessions of the year in their order: for the class of its own teacher, or for a level group of the school. */
export function guideSessions(guide: PnapasGuide, discipline: string, levelGroup?: string): readonly GuideSession[] {
  if (levelGroup) return levelGroupSessions(guide, discipline, levelGroup);
  guideOfDiscipline(guide, discipline);
  return discipline === 'lecture' ? readingSessions(guide) : mathematicsSessions(guide);
}

/** By its place in the year, from 1. */
export function findGuideSession(
  guide: PnapasGuide,
  discipline: string,
  place: number,
  levelGroup?: string,
): GuideSession {
  const session = guideSessions(guide, discipline, levelGroup)[place - 1];
  if (!session) throw new RuleError("Cette séance n'est pas dans le guide.");
  return session;
}

/** The week of the year's plans (1 to 27) that a session belongs to, by its place from 1. */
export const rankOfSlot = (place: number): number => Math.min(Math.max(Math.ceil(place / 4), 1), 27);

/** The one to which most of these sessions belong; that of the first where they are equal. */
export function weekOfMost(places: readonly number[]): number {
  const weeks = places.toSorted((one, other) => one - other).map(rankOfSlot);
  const count = (week: number) => weeks.filter((each) => each === week).length;
  return weeks.reduce((most, week) => (count(week) > count(most) ? week : most));
}

function sessionsOf<Plan extends MathematicsPlan | LevelGroupPlan, Own>(
  plans: readonly Plan[],
  own: (plan: Plan) => Own,
): readonly (PlannedDay & Own)[] {
  return plans
    .toSorted((one, other) => one.rang - other.rang)
    .flatMap((plan) => (plan.jours ?? []).map((day) => ({ plan, day })))
    .map(({ plan, day: { jour, lignes } }, index) => ({
      ...{ id: `${plan.id}-${jour.toUpperCase()}`, ordre: index + 1, plan_id: plan.id, jour, lignes },
      ...{ provenance: plan.provenance, validation_humaine_requise: true, ...own(plan) },
    }));
}
