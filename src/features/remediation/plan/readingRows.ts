/*
 * Lays out a reading session as one common line followed by the lines of each group. `coursesOf`
 * first gathers the levels of a group whose activities are the same, and each gathering becomes
 * one row, so a group has as many rows as it has different courses.
 */
import { findGuideActivity } from '../guides/activities';
import type { ReadingSession, PnapasGuide } from '../guides/guide';
import { findAserLevel, guideGroups } from '../guides/lookups';
import { materialItems, withoutNumber, type PlanRow } from './planRow';

/** An activity together, then one line for the levels of a group that do the same. */
export function readingRows(guide: PnapasGuide, session: ReadingSession): readonly PlanRow[] {
  const titleOf = (activityId: string) => withoutNumber(findGuideActivity(guide, activityId)?.intitule ?? '');
  const { activite_commune: together, objectif_commun } = session;
  const common: PlanRow = {
    ...{ key: 'commun', label: 'Les deux groupes', common: true, organisation: 'Grand groupe' },
    objectif: objectif_commun ?? '',
    activites: titleOf(together.activite_id),
    materiel: materialItems(together.materiel).join(' ; '),
    duree: together.duree_minutes ?? 15,
  };
  const ofGroups = guideGroups(guide, 'lecture').flatMap(({ id, libelle }) => {
    const courses = coursesOf(session, id);
    // Each gathering holds at least one course, since its activities were read from the group's
    // own courses; hence `alike[0]!`. Steps and organisation come from that first course.
    return courses.map((alike): PlanRow => {
      const { etapes, organisation } = alike[0]!;
      const levels = alike.map(({ niveau_id }) => niveau_id);
      // The key joins group and levels, as in `g:a+b`, so it changes if the levels are gathered
      // differently. Steps without an indicator or title leave no stray separator, and only the
      // organisation's text before the first `;` is kept.
      return {
        ...{ key: `${id}:${levels.join('+')}`, label: libelle, duree: 30 },
        ...(courses.length > 1 && { levels: levels.map((level) => findAserLevel(guide, level)?.nom ?? '').join(', ') }),
        objectif: etapes.flatMap(({ indicateur }) => indicateur || []).join(' Puis : '),
        activites: etapes.flatMap(({ activite_id }) => titleOf(activite_id) || []).join(', puis '),
        organisation: (organisation ?? '').split(';')[0]!.trim(),
        materiel: [...new Set(materialItems(...etapes.map(({ materiel }) => materiel)))].join(' ; '),
      };
    });
  });
  return [common, ...ofGroups];
}

/** What the levels of a group do, those together that have the same activities. */
function coursesOf({ parcours }: ReadingSession, groupId: string): readonly ReadingSession['parcours'][] {
  // Order counts: courses with steps `a+b` and `b+a` stay apart.
  const activitiesOf = ({ etapes }: ReadingSession['parcours'][number]) =>
    etapes.map(({ activite_id }) => activite_id).join('+');
  const own = parcours.filter(({ groupe_id }) => groupe_id === groupId);
  return [...new Set(own.map(activitiesOf))].map((activities) =>
    own.filter((course) => activitiesOf(course) === activities),
  );
}
