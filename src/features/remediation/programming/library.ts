import { guideSessions } from '../guides/guideSessions';
import type { SessionSource } from '../module/contents';
import type { ModuleContext } from '../module/moduleContext';
import type { SessionRecord } from '../records/sessions';

/** The places in the guide of the sessions that a class has held or planned: one that was not held comes again. */
export const takenPlaces = (sessions: readonly SessionRecord[], levelGroup: string | undefined): Set<number> =>
  new Set(
    sessions.flatMap(({ donnees: { source, statut } }) =>
      source?.type === 'bibliotheque' &&
      (source.groupe_niveau ?? undefined) === levelGroup &&
      (statut === 'effectuee' || statut === 'prevue')
        ? [source.ordre]
        : [],
    ),
  );

/** The first session of the guide whose place is free; nothing once the year's are all held or planned. */
export function nextLibrarySession(
  { guide }: ModuleContext,
  discipline: string,
  levelGroup: string | undefined,
  taken: ReadonlySet<number>,
): Extract<SessionSource, { type: 'bibliotheque' }> | undefined {
  const next = guideSessions(guide, discipline, levelGroup).find((_, index) => !taken.has(index + 1));
  return (
    next && { type: 'bibliotheque', ordre: next.ordre, id: next.id, ...(levelGroup && { groupe_niveau: levelGroup }) }
  );
}
