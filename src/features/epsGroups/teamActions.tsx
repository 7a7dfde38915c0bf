/*
 * Runs the dialogs that create, edit, fill and remove the teams of one group, and hands each
 * confirmed answer on as an edit function. The group is looked up afresh from the shared notifier
 * before a dialog needs it, while the edits work on the group that they are given when they are
 * applied. A dialog that is closed without an answer changes nothing.
 */
import type { Navigator } from '../../ui/navigator';
import { CaptainSheet } from './CaptainSheet';
import { showEpsGroupDialog, confirmDeletion } from './GroupDialog';
import { chooseTeamMembers, placesOf } from './membership';
import type { OpenedEpsGroups } from './openEpsGroups';
import { freeColour, newEpsGroupId, type EpsGroup, type EpsTeam } from './epsGroup';
import { showEpsPupilPicker } from './PupilPicker';

export type TeamActions = ReturnType<typeof teamActions>;

/** What is done with the teams of a group, each asked for, shown and written. */
export function teamActions(
  navigator: Navigator,
  opened: OpenedEpsGroups,
  groupId: string,
  change: (edit: (group: EpsGroup) => EpsGroup) => Promise<void>,
) {
  const label = "Nom de l'équipe";
  // Groups are replaced rather than altered, so a group kept from earlier would be out of date.
  // The group must still exist when this is called.
  const group = () => opened.groups.value.find(({ id }) => id === groupId)!;
  // Finds the team by its identifier in the current group, so what changed elsewhere in it while a
  // dialog was open is kept.
  const changeTeam = (team: EpsTeam, changes: Partial<EpsTeam>) =>
    change((current) => ({
      ...current,
      teams: current.teams.map((other) => (other.id === team.id ? { ...other, ...changes } : other)),
    }));

  const chooseEpsTeamMembers = async (team: EpsTeam): Promise<void> => {
    const { members, teams } = group();
    // Only members of the group can be chosen. The places leave out this team, so that its own
    // members do not count as being elsewhere.
    const chosen = await showEpsPupilPicker(navigator, {
      title: `Membres de « ${team.name} »`,
      of: team.id,
      begun: opened.begun,
      candidates: opened.pupils.filter(({ student_id }) => members.includes(student_id)),
      nameOf: opened.nameOf,
      chosen: team.members,
      places: placesOf(teams.filter(({ id }) => id !== team.id)),
    });
    // Whoever arrives from another team is taken out of it by chooseTeamMembers, and a captain who
    // is no longer chosen loses that role.
    if (chosen) await change((current) => chooseTeamMembers(current, team.id, chosen));
  };

  return {
    chooseEpsTeamMembers,
    createEpsTeam: async (): Promise<void> => {
      const { teams } = group();
      const initial = { name: `Équipe ${teams.length + 1}`, colour: freeColour(teams) };
      const chosen = await showEpsGroupDialog(navigator, { title: 'Nouvelle équipe', label, initial });
      if (!chosen) return;
      const team: EpsTeam = { id: newEpsGroupId(opened.now(), teams), ...chosen, members: [] };
      // The team has to be stored before its members are asked for, because chooseTeamMembers
      // looks it up by identifier. Closing the picker leaves a team without members.
      await change((current) => ({ ...current, teams: [...current.teams, team] }));
      await chooseEpsTeamMembers(team);
    },
    chooseEpsTeamCaptain: async (team: EpsTeam): Promise<void> => {
      const members = opened.membersOf(team).map((pupil) => ({ value: pupil, label: opened.nameOf(pupil) }));
      const chosen = await navigator.show<string>(<CaptainSheet team={team} members={members} />);
      // Two answers differ here: undefined means that the sheet was closed and the captain stays,
      // while an empty text removes the captain.
      if (chosen !== undefined) await changeTeam(team, { captain: chosen || undefined });
    },
    edit: async (team: EpsTeam): Promise<void> => {
      const chosen = await showEpsGroupDialog(navigator, { title: "Modifier l'équipe", label, initial: team });
      if (chosen) await changeTeam(team, chosen);
    },
    remove: async (team: EpsTeam): Promise<void> => {
      if (await confirmDeletion(navigator, team, 'Ses membres restent dans le groupe.'))
        await change((current) => ({ ...current, teams: current.teams.filter(({ id }) => id !== team.id) }));
    },
  };
}
