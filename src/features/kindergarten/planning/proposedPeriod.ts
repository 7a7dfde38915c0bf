import type { Day } from '../../../core/clock';
import { addDays, mondayOf } from '../../../core/days';
import { mondayOfClassWeek, schoolYearEnd, type SchoolCalendar } from '../../calendar';
import { firstYear } from '../report/observationReport';
import type { ProposalPeriod } from './editPlanning';

/** How many class weeks the programme of the kindergarten has. */
const weeks = 34;

/** The weeks of the programme from the return to school on; usual dates where the calendar of the year is not published. */
export function proposedPeriod(schoolYear: string, today: Day, calendar: SchoolCalendar): ProposalPeriod {
  const year = firstYear(schoolYear, today);
  const published = calendar[`${year}-${year + 1}`];
  const last = published && mondayOfClassWeek(published, weeks);
  const end = last ? addDays(last, 4) : published ? schoolYearEnd(published) : `${year + 1}-06-15`;
  return { start: published?.rentree ?? mondayOf(`${year}-09-14`), end };
}
