/*
 * Counts the groups that a class has and, when records are joined, carries the groups of one class
 * over to another or puts new pupil identifiers into them. Both methods start from the stored
 * text, read through readEpsGroups, where an unreadable or missing text counts as no groups. What
 * passOn returns is a function that undoes its own write.
 */
import type { ClassWork } from '../../classWork';
import { counted } from '../../core/numbers';
import { replaceText } from '../../data/keptObject';
import { epsGroupsKey, readEpsGroups, writeEpsGroups, type EpsTeam } from './epsGroup';
import { placesOf } from './membership';

export const groupsOfClass: ClassWork = {
  async noted({ platform: { preferences } }, { record }) {
    const groups = readEpsGroups(preferences.getText(epsGroupsKey(record.classroom_id)) ?? '') ?? [];
    return groups.length > 0 ? counted(groups.length, "groupe d'EPS", "groupes d'EPS") : undefined;
  },
  /** Who stays takes the other's place in the groups and teams. A class keeps the groups that it has. */
  async passOn({ platform: { preferences } }, from, to, pairs) {
    const [fromClass, toClass] = [from.record.classroom_id, to.record.classroom_id];
    const key = epsGroupsKey(toClass);
    const before = preferences.getText(key);
    const groups = readEpsGroups(preferences.getText(epsGroupsKey(fromClass)) ?? '');
    // Within one class the check of the target is skipped, since the groups found there are the
    // very ones to rewrite.
    if (!groups?.length || (fromClass !== toClass && readEpsGroups(before ?? '')?.length)) return undefined;
    const places = placesOf(groups);
    // With the pair a to b, a becomes b only while b is in no group. If b already has a place, a
    // stays as it is, so b never lands in two groups.
    const nowOf = (id: string): string => {
      const kept = pairs.get(id);
      return kept && !places.has(kept) ? kept : id;
    };
    const withOthers = <Team extends EpsTeam>(team: Team): Team => ({
      ...team,
      captain: team.captain && nowOf(team.captain),
      members: [...new Set(team.members.map(nowOf))],
    });
    const text = writeEpsGroups(groups.map((group) => ({ ...withOthers(group), teams: group.teams.map(withOthers) })));
    await replaceText(preferences, key, text, readEpsGroups);
    return async () => {
      // Undoes only while the stored text is still the one written here, so that later changes are
      // not lost.
      if (preferences.getText(key) === text) await preferences.setText(key, before ?? writeEpsGroups([]));
    };
  },
};
