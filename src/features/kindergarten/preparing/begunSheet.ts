import type { Day } from '../../../core/clock';
import { mapIn, textOf, type JsonMap } from '../../../data/json';
import type { HomeState } from '../home/KindergartenHome';
import { emptySheet } from './sheetChoice';

type Prepared = Pick<HomeState, 'section' | 'discipline' | 'lessonId' | 'sheet'>;

/** What is kept of a preparation, in case the phone ends the application. */
export const begunSheet = ({ section, discipline, lessonId, sheet }: Prepared, today: Day) =>
  lessonId !== undefined && !sheet.proposed && { section, discipline, lessonId, sheet, today };

/** The same preparation again; begun on another day, it is for that day no more. */
export function resumedSheet(
  begun: JsonMap | undefined,
  section: string,
  discipline: string,
  today: Day,
): Pick<HomeState, 'lessonId' | 'sheet'> | undefined {
  if (begun?.['section'] !== section || begun['discipline'] !== discipline) return undefined;
  const sheet = { ...emptySheet, ...mapIn(begun['sheet']) };
  const ofToday = begun['today'] === today ? undefined : { date: undefined, week: undefined, number: undefined };
  return { lessonId: textOf(begun['lessonId']), sheet: { ...sheet, ...ofToday } };
}
