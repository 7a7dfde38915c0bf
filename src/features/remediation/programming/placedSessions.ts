import type { Day } from '../../../core/clock';
import type { SessionSource } from '../module/contents';
import { isCpSupport, updateRecord, type ModuleEditing } from '../module/moduleContext';
import { disciplinesOfPath } from '../module/paths';
import { loadOrganisation } from '../records/classConfiguration';
import { createSession, listSessions, type SessionRecord } from '../records/sessions';
import { moduleWeekNumber, type RemediationSlot, type TimetableContext } from '../weeks/slots';
import { sessionInSlot } from './fillFreeSlots';
import { nextLibrarySession, takenPlaces } from './library';

/** Still to come, and nothing prepared for it: the teacher chose its slot at most, never which session stands in it. */
const isUnprepared = ({ donnees: { source, statut, fiche_id, plan } }: SessionRecord): boolean =>
  source?.type === 'bibliotheque' && statut === 'prevue' && !fiche_id && !plan;

const isAutomatic = ({ donnees: { source } }: SessionRecord): boolean =>
  source?.type === 'bibliotheque' && source.automatique === true;

/** Programmed by itself, and the teacher has done nothing with it since: it may give its place back. */
export const isUntouched = (session: SessionRecord): boolean => isAutomatic(session) && isUnprepared(session);

/**
 * Gives a free slot the session that comes next in the guide. Those that come after it move on where nothing is
 * prepared for them, so that the class has them in order. False where the year's sessions are all held or programmed.
 */
export async function placeNextSession(
  context: ModuleEditing,
  discipline: string,
  slot: RemediationSlot,
): Promise<boolean> {
  const isLater = ({ donnees: { date = '', debut = '' } }: SessionRecord) =>
    date + debut > slot.date + slot.startTime && date >= slot.date;
  const order = await guideOrder(context, discipline, isLater);
  const source = order.next();
  if (!source) return false;
  await createSession(context, sessionInSlot(slot, discipline, source));
  await order.placeAgain();
  return true;
}

/**
 * After the teacher has corrected the dates of the class: what is not prepared before the first day gives its place
 * back, what follows moves up, and weeks that nobody has confirmed are counted anew.
 */
export async function followDates(context: ModuleEditing, slots: TimetableContext, start: Day): Promise<void> {
  for (const { id, donnees } of await listSessions(context)) {
    const { date = '', semaine_scolaire: known, semaine_scolaire_confirmee: confirmed } = donnees;
    const week = moduleWeekNumber(slots, date) ?? null;
    if (confirmed || week === known) continue;
    await updateRecord<'seance'>(context, id, {
      ...{ ...donnees, semaine_scolaire: week, semaine_scolaire_confirmee: week === null ? null : false },
    });
  }
  if (isCpSupport(context)) return;
  for (const session of await listSessions(context))
    if (isUnprepared(session) && (session.donnees.date ?? '') < start)
      await updateRecord<'seance'>(context, session.id, session.donnees, true);
  for (const discipline of disciplinesOfPath[context.path])
    await (await guideOrder(context, discipline, () => true)).placeAgain();
}

/** Hands out the sessions of the guide in order, also those that `movable` sessions hold now. */
async function guideOrder(context: ModuleEditing, discipline: string, movable: (session: SessionRecord) => boolean) {
  const levelGroup = await loadOrganisation(context, discipline);
  const sessions = await listSessions(context, discipline);
  const moving = sessions.filter(
    (session) => isUnprepared(session) && groupOf(session.donnees.source) === levelGroup && movable(session),
  );
  const taken = takenPlaces(
    sessions.filter((session) => !moving.includes(session)),
    levelGroup,
  );
  const next = () => {
    const source = nextLibrarySession(context, discipline, levelGroup, taken);
    if (source) taken.add(source.ordre);
    return source;
  };
  return {
    next,
    async placeAgain(): Promise<void> {
      for (const session of moving) {
        const { id, donnees } = session;
        const source = next();
        if (!source) await updateRecord<'seance'>(context, id, donnees, true);
        else if (placeOf(donnees.source) !== source.ordre)
          await updateRecord<'seance'>(context, id, {
            ...donnees,
            source: { ...source, ...(isAutomatic(session) && { automatique: true }) },
          });
      }
    },
  };
}
const groupOf = (source: SessionSource | undefined) =>
  source?.type === 'bibliotheque' ? (source.groupe_niveau ?? undefined) : undefined;
const placeOf = (source: SessionSource | undefined) => (source?.type === 'bibliotheque' ? source.ordre : undefined);
