import type { App } from '../../../app';
import {
  editRecords,
  isCpSupport,
  updateRecord,
  type ModuleContext,
  type ModuleEditing,
} from '../module/moduleContext';
import { disciplinesOfPath } from '../module/paths';
import { loadClassConfig, loadOrganisation, programmingDates } from '../records/classConfiguration';
import { createSession, findSheetOf, listSessions, sheetStatusOf, type SessionRecord } from '../records/sessions';
import { loadTimetableContext } from '../weeks/loadTimetableContext';
import { planPlaces, type Places, type Placing } from './planPlaces';

interface Placed {
  readonly created: readonly SessionRecord[];
  /** How many sessions took another place in the guide, or gave theirs back. */
  readonly moved: number;
}

/**
 * Puts the sessions of a class where they belong by its timetable, calendar, dates and organisation as they are now, and by
 * what was held: to be called whenever one of these may have changed. Where none has, it does nothing.
 */
export async function placeSessions(
  app: App,
  context: ModuleContext,
  wanted: Pick<Placing, 'fills' | 'given' | 'since'> = {},
): Promise<Placed> {
  const { start } = programmingDates(await loadClassConfig(context));
  if (!start) return { created: [], moved: 0 };
  const slots = await loadTimetableContext(app, context);
  const placing = { ...wanted, start, slots, now: app.platform.clock.now() };
  const { changes, missing } = await findPlaces(context, placing);
  if (changes.length + missing.length === 0) return { created: [], moved: 0 };
  return editRecords(context, async (editing) => keepPlaces(editing, await findPlaces(editing, placing)));
}

async function keepPlaces(editing: ModuleEditing, { changes, missing }: Places): Promise<Placed> {
  for (const { session, becomes, moves } of changes) {
    const sheet = moves && (await findSheetOf(editing, session));
    if (sheet) await updateRecord<'fiche'>(editing, sheet.id, sheet.donnees, true); // made again when it is opened
    await updateRecord<'seance'>(editing, session.id, becomes ?? session.donnees, !becomes);
  }
  const created: SessionRecord[] = [];
  for (const session of missing) created.push(await createSession(editing, session));
  return { created, moved: changes.filter(({ moves }) => moves).length };
}

async function findPlaces(context: ModuleContext, placing: Placing): Promise<Places> {
  const sessions = await listSessions(context);
  const disciplines = isCpSupport(context) ? [] : disciplinesOfPath[context.path];
  const courses = await Promise.all(
    disciplines.map(async (discipline) => ({ discipline, levelGroup: await loadOrganisation(context, discipline) })),
  );
  // Sheets are large: only those are read whose session would move.
  const corrected = new Set<string>();
  for (;;) {
    const places = planPlaces(context.guide, { sessions, courses }, placing, corrected);
    const known = corrected.size;
    for (const { session, moves } of places.changes)
      if (moves && sheetStatusOf(await findSheetOf(context, session)) === 'retouchee') corrected.add(session.id);
    if (corrected.size === known) return places;
  }
}
