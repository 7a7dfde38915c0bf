import type { KindergartenLevel } from '../../../core/levels';
import type { KindergartenReferential, NamedSession } from './programme';
import { sourceTitle } from './sourceText';

/** The sessions of a lesson in the order in which they are taught; without a lesson, all those of the discipline. */
export function sessionsOfLesson(
  programme: KindergartenReferential,
  section: KindergartenLevel,
  discipline: string,
  lessonId?: string,
): readonly NamedSession[] {
  const named = programme.baseOfSectionDiscipline(section, discipline)?.seances_explicitement_nommees ?? [];
  if (lessonId === undefined) return named;
  const proposed = new Set(
    (programme.documents.propositions.fiches ?? [])
      .filter((sheet) => sheet.niveau === section && sheet.discipline === discipline && sheet.lecon_id === lessonId)
      .map((sheet) => sheet.seance_id),
  );
  return inTeachingOrder(
    named.filter(
      ({ id, lecon_id, candidat_lecon_id }) =>
        lecon_id === lessonId || candidat_lecon_id === lessonId || proposed.has(id),
    ),
  );
}

/** By their numbers, the evaluation last; as the programme lists them where the numbers don't tell. */
function inTeachingOrder(sessions: readonly NamedSession[]): readonly NamedSession[] {
  const evaluations: NamedSession[] = [];
  const numbered = new Map<number, NamedSession>();
  for (const session of sessions) {
    const label = sourceTitle(session.libelle_source).trim();
    if (/^(s[ée]ance d.)?[ée]valuation/i.test(label)) evaluations.push(session);
    else {
      const number = /^S(?:[ée]ance)?\s*(\d+)/i.exec(label)?.[1];
      if (number === undefined || numbered.has(Number(number))) return sessions;
      numbered.set(Number(number), session);
    }
  }
  if (evaluations.length > 1) return sessions;
  const inOrder = [...numbered].sort(([one], [other]) => one - other).map(([, session]) => session);
  return [...inOrder, ...evaluations];
}
