import type { App } from '../../../app';
import type { Day } from '../../../core/clock';
import { pickDate } from '../../../ui/dates/pickers';
import { schoolCalendar } from '../../calendar';
import type { ModuleContext } from '../module/moduleContext';
import { loadClassConfig, programmingDates, saveClassConfig } from '../records/classConfiguration';
import { returnOfYear } from '../weeks/loadTimetableContext';
import { placeSessions } from './placeSessions';

/** Asks from which day the class is programmed, and when it came back to school; answers the first of them once kept. */
export async function chooseProgrammingDates(app: App, context: ModuleContext): Promise<Day | undefined> {
  const { navigator, platform } = app;
  const known = programmingDates(await loadClassConfig(context));
  const today = platform.clock.today();
  const ask = (help: string, initial: Day) => {
    const year = Number(today.slice(0, 4));
    const [first, last] = [`${year - 1}-01-01`, `${year + 4}-01-01`];
    return pickDate(navigator, {
      ...{ help, today, initial },
      first: initial < first ? initial : first,
      last: initial > last ? initial : last,
    });
  };
  const start = await ask('Date de début de la programmation', known.start ?? today);
  if (!start) return undefined;
  const calendar = app.service(schoolCalendar).ofYear(context.schoolYear);
  const knownReturn = returnOfYear(context, known.schoolReturn);
  // Until the year has a calendar nothing can be proposed, and a day that is only accepted would miscount all its weeks.
  const schoolReturn = calendar
    ? await ask(
        'Date de rentrée de la classe (facultatif : sert au numéro de semaine du journal)',
        knownReturn ?? calendar.rentree,
      )
    : knownReturn;
  await placeSessions(app, context, { since: start === known.start ? undefined : start }, (editing) =>
    saveClassConfig(editing, { start, schoolReturn }),
  );
  return start;
}
