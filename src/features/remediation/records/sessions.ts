import { compareTexts } from '../../../core/compareTexts';
import type { Day } from '../../../core/clock';
import { addDays } from '../../../core/days';
import { RuleError } from '../../../core/errors';
import { valueAt } from '../../../core/valueAt';
import type { JsonMap } from '../../../data/json';
import type { ModuleRecord, Session, SessionSource } from '../module/contents';
import { createRecord, listRecords, type ModuleContext, type ModuleEditing } from '../module/moduleContext';
import { disciplinesOfPath } from '../module/paths';
import { hasEdits } from '../sessions/planEdits';
import { momentOf } from '../weeks/momentOf';
import { ofDiscipline } from './history';

export type SessionRecord = ModuleRecord<'seance'>;

/** The sessions of the class in the order in which they are held; without a day they come last. */
export async function listSessions(context: ModuleContext, discipline?: string): Promise<readonly SessionRecord[]> {
  return ofDiscipline(oneInEachSlot(await listRecords(context, 'seance')), discipline).toSorted((one, other) =>
    compareTexts(startOf(one), startOf(other)),
  );
}

export const startOf = ({ donnees: { date = '~', debut = '' } }: Pick<SessionRecord, 'donnees'>): string =>
  momentOf(date, debut);

/**
 * Two phones that were offline may both have filled a slot of a class: the session that the teacher has worked with
 * holds, else the oldest.
 */
export function oneInEachSlot(sessions: readonly SessionRecord[]): readonly SessionRecord[] {
  const rank = ({ donnees: { statut, fiche_id, plan }, cree_le, id }: SessionRecord) =>
    `${statut !== 'prevue' ? 0 : hasEdits(plan) ? 1 : fiche_id ? 2 : 3}${cree_le}${id}`;
  const holding = new Map<string, SessionRecord>();
  for (const session of sessions) {
    const slot = `${session.classroom_id}|${session.donnees.cle_creneau ?? session.id}`;
    const other = holding.get(slot);
    if (!other || rank(session) < rank(other)) holding.set(slot, session);
  }
  return [...holding.values()];
}

/** Inside the transaction that is to change it. */
export async function findSession({ records }: ModuleEditing, id: string): Promise<SessionRecord> {
  const record = await records.getRecord(id);
  if (record?.type !== 'seance' || record.supprime) throw new RuleError('séance inconnue');
  return record as SessionRecord;
}

const statusLabels: Readonly<Record<Session['statut'], string>> = {
  prevue: 'prévue',
  effectuee: 'effectuée',
  non_realisee: 'non réalisée',
  reportee: 'reportée',
};
export const slotStatusLabel = (status: string | undefined = ''): string => valueAt(statusLabels, status) ?? status;

export interface NewSession {
  readonly discipline: string;
  readonly slotKey: string;
  readonly date: Day;
  readonly start: string;
  readonly end: string;
  /** In the slot of a Friday that reading and mathematics share. */
  readonly sharedFriday: boolean;
  readonly schoolWeek: number | undefined;
  readonly source: SessionSource;
  readonly plan?: JsonMap;
}

/** A slot takes one session, whatever its discipline. */
export async function createSession(context: ModuleEditing, given: NewSession): Promise<SessionRecord> {
  const { discipline, slotKey, date, start, end, sharedFriday, schoolWeek, source, plan } = given;
  if (!(disciplinesOfPath[context.path] as readonly string[]).includes(discipline))
    throw new RuleError('discipline hors parcours');
  const taken = (await listRecords(context, 'seance')).some(({ donnees }) => donnees.cle_creneau === slotKey);
  if (taken) throw new RuleError('ce créneau est déjà programmé');
  return createRecord(context, {
    type: 'seance',
    donnees: {
      ...{ discipline, date, debut: start, fin: end, cle_creneau: slotKey, vendredi_partage: sharedFriday, source },
      statut: 'prevue',
      groupes_ids: [],
      semaine_scolaire: schoolWeek ?? null,
      semaine_scolaire_confirmee: schoolWeek === undefined ? null : false,
      fiche_id: null,
      observations: null,
      ...(plan && { plan }),
    },
  });
}

/** A session of the guide, as the plan of its week shows it. */
export interface LibrarySessionEntry {
  readonly id: string;
  readonly ordre: number;
  readonly date: Day;
  readonly levelGroup: string | undefined;
  /** The teacher's changes to what the guide plans. */
  readonly plan: JsonMap;
  readonly sheet: SheetPlanStatus;
}
/** Whether the sheet of a session must still be made, is as the guide gives it, or was changed by the teacher. */
export type SheetPlanStatus = 'aCreer' | 'aJour' | 'retouchee';

export async function loadLibrarySessionsOfWeek(
  context: ModuleContext,
  discipline: string,
  monday: Day,
): Promise<readonly LibrarySessionEntry[]> {
  const end = addDays(monday, 7);
  const sessions = (await listSessions(context, discipline)).flatMap((session) => {
    const { source, date, plan = {} } = session.donnees;
    if (source?.type !== 'bibliotheque' || !date || date < monday || date >= end) return [];
    return [{ session, entry: { id: session.id, ordre: source.ordre, date, levelGroup: source.groupe_niveau, plan } }];
  });
  return Promise.all(
    sessions.map(async ({ session, entry }) => ({
      ...entry,
      sheet: sheetStatusOf(await findSheetOf(context, session)),
    })),
  );
}

export function sheetStatusOf(sheet: ModuleRecord<'fiche'> | undefined): SheetPlanStatus {
  if (!sheet) return 'aCreer';
  return Object.keys(sheet.donnees.modifications ?? {}).length > 0 ? 'retouchee' : 'aJour';
}

/** There is one sheet for a session, whichever phone makes it. */
export const sheetName = (sessionId: string): string => `fiche:${sessionId}`;

export async function findSheetOf(
  { records, store }: ModuleContext,
  { id, donnees }: SessionRecord,
): Promise<ModuleRecord<'fiche'> | undefined> {
  // a session that took the content of another phone may no longer name its sheet
  for (const sheetId of [donnees.fiche_id, await store.idOf(sheetName(id))]) {
    const sheet = sheetId ? await records.getRecord(sheetId) : undefined;
    if (sheet && !sheet.supprime) return sheet as ModuleRecord<'fiche'>;
  }
  return undefined;
}
