/*
 * Turns what a user does with a group's teams into questions and edits: each action asks in a
 * sheet or dialog, and only an answer leads to a call of `change`. An edit is applied to the
 * `current` group that `change` hands in, and finds its team there by id, as the `team` held by
 * the caller may be older.
 */
import type { Navigator } from '../../ui/navigator';
import { CaptainSheet } from './CaptainSheet';
import { askNameAndColour, confirmDeletion } from './GroupDialog';
import { chooseTeamMembers, placesOf } from './membership';
import type { OpenedPeGroups } from './openPeGroups';
import { freeColour, newGroupId, type PeGroup, type PeTeam } from './peGroup';
import { pickPupils } from './PupilPicker';

export type TeamActions = ReturnType<typeof teamActions>;

/** What is done with the teams of a group, each asked for, shown and written. */
export function teamActions(
  navigator: Navigator,
  opened: OpenedPeGroups,
  groupId: string,
  change: (edit: (group: PeGroup) => PeGroup) => Promise<void>,
) {
  const label = "Nom de l'équipe";
  // Read again at each call, so that later actions see the groups as they are then; the group must
  // still exist.
  const group = () => opened.groups.value.find(({ id }) => id === groupId)!;
  // A key present with the value undefined overwrites too, which is how a captain is taken away.
  const changeTeam = (team: PeTeam, changes: Partial<PeTeam>) =>
    change((current) => ({
      ...current,
      teams: current.teams.map((other) => (other.id === team.id ? { ...other, ...changes } : other)),
    }));

  const chooseMembers = async (team: PeTeam): Promise<void> => {
    const { members, teams } = group();
    // Only the group's own pupils can be picked, and `places` leaves out this team. Picking y and
    // z for a team of x and y gives y, z, and takes z out of its former team.
    const chosen = await pickPupils(navigator, {
      title: `Membres de « ${team.name} »`,
      candidates: opened.pupils.filter(({ student_id }) => members.includes(student_id)),
      nameOf: opened.nameOf,
      chosen: team.members,
      places: placesOf(teams.filter(({ id }) => id !== team.id)),
    });
    if (chosen) await change((current) => chooseTeamMembers(current, team.id, chosen));
  };

  return {
    chooseMembers,
    create: async (): Promise<void> => {
      const { teams } = group();
      const initial = { name: `Équipe ${teams.length + 1}`, colour: freeColour(teams) };
      const chosen = await askNameAndColour(navigator, { title: 'Nouvelle équipe', label, initial });
      if (!chosen) return;
      const team: PeTeam = { id: newGroupId(opened.now(), teams), ...chosen, members: [] };
      // Written before the members are asked for, because `chooseTeamMembers` fills a team only if
      // the group already has its id.
      await change((current) => ({ ...current, teams: [...current.teams, team] }));
      await chooseMembers(team);
    },
    chooseCaptain: async (team: PeTeam): Promise<void> => {
      const members = opened.membersOf(team).map((pupil) => ({ value: pupil, label: opened.nameOf(pupil) }));
      const chosen = await navigator.show<string>(<CaptainSheet team={team} members={members} />);
      // An empty answer means no captain and is stored as undefined; undefined itself means no
      // answer and changes nothing.
      if (chosen !== undefined) await changeTeam(team, { captain: chosen || undefined });
    },
    edit: async (team: PeTeam): Promise<void> => {
      const chosen = await askNameAndColour(navigator, { title: "Modifier l'équipe", label, initial: team });
      if (chosen) await changeTeam(team, chosen);
    },
    remove: async (team: PeTeam): Promise<void> => {
      if (await confirmDeletion(navigator, team, 'Ses membres restent dans le groupe.'))
        await change((current) => ({ ...current, teams: current.teams.filter(({ id }) => id !== team.id) }));
    },
  };
}
