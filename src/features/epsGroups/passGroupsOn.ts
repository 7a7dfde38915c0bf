import { replaceText } from '../../data/keptObject';
import type { Preferences } from '../../platform/platform';
import { epsGroupsKey, readEpsGroups, writeEpsGroups, type EpsTeam } from './epsGroup';
import { placesOf } from './membership';

/**
 * A child was entered twice, or a class made twice: who stays takes the other's place in the groups and teams. A class keeps
 * the groups that it has. Answers what takes that back; nothing where there is none.
 */
export async function passGroupsOn(
  preferences: Preferences,
  fromClass: string,
  toClass: string,
  pairs: ReadonlyMap<string, string>,
) {
  const key = epsGroupsKey(toClass);
  const before = preferences.getText(key);
  const groups = readEpsGroups(preferences.getText(epsGroupsKey(fromClass)) ?? '');
  if (!groups?.length || (fromClass !== toClass && readEpsGroups(before ?? '')?.length)) return undefined;
  const places = placesOf(groups);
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
    if (preferences.getText(key) === text) await preferences.setText(key, before ?? writeEpsGroups([]));
  };
}
