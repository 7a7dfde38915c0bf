import type { App } from '../../../app';
import type { Day } from '../../../core/clock';
import { formatShortDate, localMomentText } from '../../../core/days';
import { counted } from '../../../core/numbers';
import { plannedDays } from '../../../core/schoolYears';
import { confirm } from '../../../ui/ConfirmDialog';
import { pickDate } from '../../../ui/dates/pickers';
import { schoolCalendar } from '../../calendar';
import { updateRecord, type ModuleContext } from '../module/moduleContext';
import { loadClassConfig, programmingDates, saveClassConfig } from '../records/classConfiguration';
import { listSessions, startOf, type SessionRecord } from '../records/sessions';
import { returnOfYear } from '../weeks/loadTimetableContext';
import { placeSessions } from './placeSessions';

/** Asks from which day the class is programmed, and when it came back to school; answers the first of them once kept. */
export async function chooseProgrammingDates(app: App, context: ModuleContext): Promise<Day | undefined> {
  const { navigator, platform } = app;
  const known = programmingDates(await loadClassConfig(context));
  const today = platform.clock.today();
  const ask = (help: string, initial: Day) =>
    pickDate(navigator, { ...plannedDays(today, initial), help, today, initial });
  const start = await ask('Date de début de la programmation', known.start ?? today);
  if (!start) return undefined;
  const over = await sessionsOver(app, context, start);
  const wereHeld = over.length > 0 && !(await confirmRemoval(app, over.length, start));
  const calendar = app.service(schoolCalendar).ofYear(context.schoolYear);
  const knownReturn = returnOfYear(context, known.schoolReturn);
  // Until the year has a calendar nothing can be proposed, and a day that is only accepted would miscount all its weeks.
  const schoolReturn = calendar
    ? await ask(
        'Date de rentrée de la classe (facultatif : sert au numéro de semaine du journal)',
        knownReturn ?? calendar.rentree,
      )
    : knownReturn;
  await placeSessions(app, context, { since: start === known.start ? undefined : start }, async (editing) => {
    if (wereHeld)
      for (const { id, donnees } of over)
        await updateRecord<'seance'>(editing, id, { ...donnees, statut: 'effectuee' });
    await saveClassConfig(editing, { start, schoolReturn });
  });
  return start;
}

/** What lies before a first day gives its place back: but a teacher who marks no session has held those that are over. */
async function sessionsOver(app: App, context: ModuleContext, start: Day): Promise<readonly SessionRecord[]> {
  const now = localMomentText(app.platform.clock.now());
  return (await listSessions(context)).filter((session) => {
    const { source, statut, date = '' } = session.donnees;
    return source?.type === 'bibliotheque' && statut === 'prevue' && date < start && startOf(session) < now;
  });
}

const confirmRemoval = ({ navigator }: App, count: number, start: Day): Promise<boolean> =>
  confirm(navigator, {
    title: 'Retirer les séances déjà passées ?',
    text: `${counted(count, 'séance prévue', 'séances prévues')} avant le ${formatShortDate(start)} sans être ${count > 1 ? 'marquées' : 'marquée'} « Effectuée ». Si la classe les a faites, gardez-les : elle continue à la suite.`,
    ...{ yes: 'Retirer', no: 'Garder', danger: true },
  });
