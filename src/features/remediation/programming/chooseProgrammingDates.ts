import type { App } from '../../../app';
import type { Day } from '../../../core/clock';
import { pickDate } from '../../../ui/dates/pickers';
import { schoolCalendar } from '../../calendar';
import { editRecords, type ModuleContext } from '../module/moduleContext';
import { loadClassConfig, saveClassConfig } from '../records/classConfiguration';
import { loadTimetableContext, returnOfYear } from '../weeks/loadTimetableContext';
import { followDates } from './placedSessions';

/** Asks from which day the class is programmed, and when it came back to school; answers the first of them once kept. */
export async function chooseProgrammingDates(app: App, context: ModuleContext): Promise<Day | undefined> {
  const { navigator, platform } = app;
  const { date_debut, date_rentree } = (await loadClassConfig(context))?.donnees ?? {};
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
  const start = await ask('Date de début de la programmation', date_debut ?? today);
  if (!start) return undefined;
  const schoolReturn = await ask(
    'Date de rentrée de la classe (facultatif : sert au numéro de semaine du journal)',
    returnOfYear(context, date_rentree ?? undefined) ??
      app.service(schoolCalendar).ofYear(context.schoolYear)?.rentree ??
      start,
  );
  const slots = { ...(await loadTimetableContext(app, context)), schoolReturn };
  await editRecords(context, async (editing) => {
    await saveClassConfig(editing, { start, schoolReturn });
    await followDates(editing, slots, start);
  });
  return start;
}
