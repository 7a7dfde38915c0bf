/*
 * Joins the class's plan to the sheet being prepared: the plan is built once the timetable is
 * there, and the next session and the sheet's place are both read from it.
 */
import { useMemo } from 'react';
import { dayOf } from '../../../core/clock';
import type { TabProps } from '../home/tabs';
import { weekNumber } from '../planning/plannedSessions';
import { useClassWeeks } from '../planning/useClassWeeks';
import { nextSession, placeOfSheet, planOfDiscipline, type SheetPlace } from './sheetPlace';

interface SheetPlan {
  /** The session that the plan has next. */
  readonly next: string | undefined;
  readonly place: SheetPlace;
}

/** What the plan of the class has to say to the sheet that is being prepared. */
export function useSheetPlan({ home, state }: TabProps): SheetPlan {
  const { programme, section, discipline, records } = state;
  const { app, today } = home;
  const { timetable, calendar, schoolYear } = useClassWeeks({ home, state });
  // The dependencies are single fields, so another choice on the sheet doesn't plan the whole year
  // again.
  const plan = useMemo(() => {
    const planned = { programme, section, discipline, records, schoolYear };
    return timetable && planOfDiscipline(planned, timetable, calendar, today);
  }, [programme, section, discipline, records, schoolYear, timetable, calendar, today]);
  const now = app.platform.clock.now();
  const place = plan && timetable && placeOfSheet(state, plan, timetable, now);
  // Until the timetable is there, the sheet has its own date or today, without lessons or minutes.
  const { date, served, minutes } = place ?? { date: state.sheet.date ?? today, served: [], minutes: '' };
  const week = String(weekNumber(calendar[schoolYear], date) ?? '');
  return { next: plan && nextSession(state, plan, dayOf(now)), place: { date, served, minutes, week } };
}
