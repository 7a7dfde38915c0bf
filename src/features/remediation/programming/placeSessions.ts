import type { App } from '../../../app';
import { isPutBack } from '../../../data/surelyPast';
import { keptCorrections } from '../../sheets';
import { guideSessions } from '../guides/guideSessions';
import type { ModuleRecord } from '../module/contents';
import {
  editRecords,
  isCpSupport,
  listRecords,
  updateRecord,
  type ModuleContext,
  type ModuleEditing,
} from '../module/moduleContext';
import { disciplinesOfPath } from '../module/paths';
import { loadClassConfig, organisationIn, programmingDates } from '../records/classConfiguration';
import { createSession, findSheetOf, listSessions, sheetStatusOf, type SessionRecord } from '../records/sessions';
import { moveSheet } from '../sessions/openSlotSheet';
import { loadLessons, returnOfYear } from '../weeks/loadTimetableContext';
import { placeOf, planPlaces, type Places, type Placing } from './planPlaces';

interface Placed {
  readonly created: readonly SessionRecord[];
  /** How many sessions took another place in the guide, or gave theirs back. */
  readonly moved: number;
}

/**
 * Puts the sessions of a class where they belong by its timetable, calendar, dates and organisation as they are now, and by
 * what was held: to be called whenever one of these may have changed, or with the `change` itself. Where nothing has, it
 * does nothing.
 */
export async function placeSessions(
  app: App,
  context: ModuleContext,
  wanted: Pick<Placing, 'fills' | 'given' | 'since'> = {},
  change?: (editing: ModuleEditing) => Promise<unknown>,
): Promise<Placed> {
  const lessons = await loadLessons(app, context); // before the transaction, which waits for nothing
  const now = app.platform.clock.now();
  // A phone that has lost its date would take the whole year for still to come, and begin it again.
  const isDateLost = isPutBack(app.platform) || !returnOfYear(context, app.platform.clock.today());
  const find = async (reading: ModuleContext): Promise<Places> => {
    const places = await findPlaces(app, reading, lessons, { ...wanted, now });
    return isDateLost ? { changes: [], missing: wanted.given ? places.missing : [] } : places;
  };
  if (!change && (await withOwnSheets(context)).length === 0) {
    const { changes, missing } = await find(context);
    if (changes.length + missing.length === 0) return { created: [], moved: 0 };
  }
  return editRecords(context, async (editing) => {
    await change?.(editing);
    for (const { id, donnees } of await withOwnSheets(editing)) await updateRecord<'seance'>(editing, id, donnees);
    return keepPlaces(editing, await find(editing));
  });
}

/**
 * The sessions that were moved on while another phone corrected their sheet: they are again those for which it was made, and
 * the others follow.
 */
async function withOwnSheets(context: ModuleContext): Promise<readonly Pick<SessionRecord, 'id' | 'donnees'>[]> {
  const found: Pick<SessionRecord, 'id' | 'donnees'>[] = [];
  for (const session of await listSessions(context)) {
    const { discipline = '', source, statut, fiche_id } = session.donnees;
    // one that keeps its place names its sheet
    if (source?.type !== 'bibliotheque' || statut !== 'prevue' || fiche_id) continue;
    const sheet = await findSheetOf(context, session);
    const madeFor = sheetStatusOf(sheet) === 'retouchee' && sheet!.donnees.contenu?.pnapas;
    if (!madeFor || madeFor.ressource_id === source.id) continue;
    const own = guideSessions(context.guide, discipline, source.groupe_niveau).find(
      ({ id }) => id === madeFor.ressource_id,
    );
    if (own)
      found.push({
        id: session.id,
        donnees: { ...session.donnees, source: { ...source, id: own.id, ordre: own.ordre } },
      });
  }
  return found;
}

async function findPlaces(
  { platform }: App,
  context: ModuleContext,
  lessons: Awaited<ReturnType<typeof loadLessons>>,
  wanted: Omit<Placing, 'slots' | 'start'>,
): Promise<Places> {
  const config = await loadClassConfig(context);
  const { start, schoolReturn } = programmingDates(config);
  // without any timetable nobody knows which lessons are gone
  if (!start || lessons.timetable.isEmpty) return { changes: [], missing: [] };
  const placing = { ...wanted, start, slots: { ...lessons, schoolReturn: returnOfYear(context, schoolReturn) } };
  const sessions = await listSessions(context);
  const disciplines = isCpSupport(context) ? [] : disciplinesOfPath[context.path];
  const courses = disciplines.map((discipline) => ({
    discipline,
    levelGroup: organisationIn(context, config, discipline),
  }));
  // Sheets are large: only those are read whose session would move.
  const corrected = new Set<string>();
  for (;;) {
    const places = planPlaces(context.guide, { sessions, courses }, placing, corrected);
    const known = corrected.size;
    for (const { session, moves } of places.changes) {
      const sheet = moves && (await findSheetOf(context, session));
      // also by what was typed when the phone ended the application
      if (sheet && (sheetStatusOf(sheet) === 'retouchee' || keptCorrections(platform, sheet.id).read()))
        corrected.add(session.id);
    }
    if (corrected.size === known) return places;
  }
}

async function keepPlaces(editing: ModuleEditing, { changes, missing }: Places): Promise<Placed> {
  /** By their session of the guide: a sheet that the teacher has corrected goes along with it. */
  const corrected = new Map<string | undefined, ModuleRecord<'fiche'>['donnees']>();
  for (const { session, becomes, moves } of changes) {
    const sheet = moves && (await findSheetOf(editing, session));
    if (sheet) await updateRecord<'fiche'>(editing, sheet.id, sheet.donnees, true); // made again when it is opened
    if (sheet && sheetStatusOf(sheet) === 'retouchee') corrected.set(placeOf(session.donnees), sheet.donnees);
    await updateRecord<'seance'>(editing, session.id, becomes ?? session.donnees, !becomes);
  }
  const created: SessionRecord[] = [];
  for (const session of missing) created.push(await createSession(editing, session));
  const taken = corrected.size > 0 ? await listRecords(editing, 'seance') : [];
  for (const { id, donnees } of taken) {
    const sheet = donnees.statut === 'prevue' && corrected.get(placeOf(donnees));
    if (sheet) await moveSheet(editing, id, sheet);
  }
  return { created, moved: changes.filter(({ moves }) => moves).length };
}
