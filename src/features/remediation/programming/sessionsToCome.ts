import type { JsonMap } from '../../../data/json';
import type { PnapasGuide } from '../guides/guide';
import { guideSessions } from '../guides/guideSessions';
import type { SessionSource } from '../module/contents';
import type { SessionRecord } from '../records/sessions';
import { hasEdits } from '../sessions/planEdits';

/** What a class follows in a discipline. */
export interface Course {
  readonly discipline: string;
  /** Of the school, where the class follows one. */
  readonly levelGroup: string | undefined;
}
export type GuideSource = Extract<SessionSource, { type: 'bibliotheque' }>;
export interface NextSession {
  readonly source: GuideSource;
  /** The teacher's changes, of a session that was prepared and then not held. */
  readonly plan: JsonMap | undefined;
}

/**
 * The sessions of the guide that these have neither held nor planned, in their order: what was not held comes again, and
 * so does what is planned for a day that is `off`.
 */
export function sessionsToCome(
  guide: PnapasGuide,
  { discipline, levelGroup }: Course,
  sessions: readonly SessionRecord[],
  off: ReadonlySet<SessionRecord>,
): readonly NextSession[] {
  const ofCourse = sessions.flatMap((session) => {
    const { source, statut, plan } = session.donnees;
    if (source?.type !== 'bibliotheque' || (source.groupe_niveau ?? undefined) !== levelGroup) return [];
    return [
      { place: source.ordre, plan, isTaken: statut === 'effectuee' || (statut === 'prevue' && !off.has(session)) },
    ];
  });
  const taken = new Set(ofCourse.filter(({ isTaken }) => isTaken).map(({ place }) => place));
  const prepared = new Map(ofCourse.filter(({ plan }) => hasEdits(plan)).map(({ place, plan }) => [place, plan]));
  return guideSessions(guide, discipline, levelGroup)
    .filter(({ ordre }) => !taken.has(ordre))
    .map(({ ordre, id }) => ({
      source: { type: 'bibliotheque', ordre, id, ...(levelGroup && { groupe_niveau: levelGroup }) },
      plan: prepared.get(ordre),
    }));
}
