import type { Day } from '../../../core/clock';
import { weekday, weekdayNames } from '../../../core/days';
import { findGuideSession, rankOfSlot, weekOfMost, type GuideSession } from '../guides/guideSessions';
import { guideNotice } from '../guides/lookups';
import { readingWeekTheme, weeklyGroupObjectives, type GroupObjectives } from '../guides/weekObjectives';
import type { ModuleContext } from '../module/moduleContext';
import type { CeCmDiscipline } from '../module/paths';
import { loadOrganisation, loadSessionPlan } from '../records/classConfiguration';
import { loadLibrarySessionsOfWeek, type SheetPlanStatus } from '../records/sessions';
import { readPlanEdits } from '../sessions/planEdits';
import { splitMaterials, type PlanRow } from './planRow';
import { planRows } from './planRows';

/** The sessions of a class in one week, in one discipline, with the teacher's changes. */
export interface WeeklySessionPlan {
  readonly discipline: CeCmDiscipline;
  /** Of the year's plans, from 1 to 27. */
  readonly week: number;
  /** Empty where the week has none. */
  readonly theme: string;
  readonly hasEvaluation: boolean;
  /** The pupils who are ready for the next group are noted on Friday. */
  readonly hasControl: boolean;
  readonly objectives: readonly GroupObjectives[];
  readonly days: readonly PlanDay[];
  readonly materials: readonly string[];
  /** What the plans are worth. */
  readonly notice: string;
  /** Of the school, where the class follows one; else it is taught in two groups. */
  readonly levelGroup: string | undefined;
  /** The same, but for a week in which that changes: it is laid out for two groups, with what the new group aims at. */
  readonly followed: string | undefined;
}
export interface PlanDay {
  readonly sessionId: string;
  readonly name: string;
  readonly date: Day;
  readonly sheet: SheetPlanStatus;
  readonly rows: readonly PlanRow[];
}

/** Nothing for a week without sessions of the guide. */
export async function loadWeekPlan(
  context: ModuleContext,
  discipline: CeCmDiscipline,
  monday: Day,
): Promise<WeeklySessionPlan | undefined> {
  const { guide } = context;
  const sessions = await loadLibrarySessionsOfWeek(context, discipline, monday);
  const [first] = sessions;
  if (!first) return undefined;
  const planned = sessions.map((session) => ({
    ...session,
    ofGuide: findGuideSession(guide, discipline, session.ordre, session.levelGroup),
  }));
  const week = weekOfMost(sessions.map(({ ordre }) => ordre));
  const saved = await loadSessionPlan(context, { discipline, week, monday });
  // after a change of organisation, days whose sheet was made already stay as they were planned
  const isMixed = sessions.some((session) => session.levelGroup !== first.levelGroup);
  const levelGroup = isMixed ? undefined : first.levelGroup;
  const followed = isMixed ? await loadOrganisation(context, discipline) : levelGroup;
  const days = planned.map(({ id, date, sheet, plan, ofGuide }) => ({
    ...{ sessionId: id, name: weekdayNames[weekday(date) - 1]!, date, sheet },
    rows: planRows(guide, discipline, ofGuide, readPlanEdits(plan)),
  }));
  const evaluated = (session: GuideSession) =>
    'evaluation' in session
      ? session.evaluation
      : discipline === 'lecture'
        ? rankOfSlot(session.ordre) === 27
        : guide.mathematiques.plans.liste.some(
            ({ rang, evaluation }) => evaluation && rang === rankOfSlot(session.ordre),
          );
  return {
    ...{ discipline, week, days, levelGroup, followed },
    theme: readingWeekTheme(guide, discipline, week) ?? '',
    hasEvaluation: planned.some(({ ofGuide }) => evaluated(ofGuide)),
    hasControl: planned.some(({ ofGuide }) => 'controle' in ofGuide && ofGuide.controle),
    objectives: weeklyGroupObjectives(guide, discipline, week, saved, followed),
    materials: distinctMaterials(days),
    notice: guideNotice(guide, discipline, levelGroup),
  };
}

/** Each thing once, for the lines that are still in the plan. */
const distinctMaterials = (days: readonly PlanDay[]): readonly string[] => {
  const kept = days.flatMap(({ rows }) => rows).filter(({ removed }) => !removed);
  const items = splitMaterials(...kept.map(({ materiel }) => materiel));
  return [...new Set(items)].filter((item) => item.toLowerCase() !== 'aucun');
};
