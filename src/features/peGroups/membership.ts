import type { PeGroup, PeTeam } from './peGroup';

// A pupil is in one group at most, and there in one team at most: adding it somewhere takes it away from elsewhere.
// Groups never change; every function answers new ones.

const without = <Team extends PeTeam>(team: Team, pupil: string): Team => ({
  ...team,
  captain: team.captain === pupil ? undefined : team.captain,
  members: team.members.filter((member) => member !== pupil),
});

export const removePupil = (group: PeGroup, pupil: string): PeGroup => ({
  ...without(group, pupil),
  teams: group.teams.map((team) => without(team, pupil)),
});

/** Without those who have left the class. */
export const withCurrentPupils = (groups: readonly PeGroup[], isInClass: (pupil: string) => boolean): PeGroup[] =>
  groups.map((stored) => {
    const group = stored.members.filter((member) => !isInClass(member)).reduce(removePupil, stored);
    return {
      ...group,
      teams: group.teams.map((team) => {
        const members = team.members.filter((member) => group.members.includes(member));
        const { captain } = team;
        return { ...team, members, captain: captain && members.includes(captain) ? captain : undefined };
      }),
    };
  });

/** The members in the order in which they stay and come. */
const chosenMembers = (team: PeTeam, chosen: ReadonlySet<string>): string[] => [
  ...team.members.filter((member) => chosen.has(member)),
  ...[...chosen].filter((pupil) => !team.members.includes(pupil)),
];

export const chooseGroupMembers = (
  groups: readonly PeGroup[],
  groupId: string,
  chosen: ReadonlySet<string>,
): readonly PeGroup[] => {
  const arrivals = [...chosen].filter((pupil) => !groups.find(({ id }) => id === groupId)?.members.includes(pupil));
  return groups.map((group) => {
    if (group.id !== groupId) return arrivals.reduce(removePupil, group);
    const left = group.members.filter((member) => !chosen.has(member));
    return { ...left.reduce(removePupil, group), members: chosenMembers(group, chosen) };
  });
};

export const chooseTeamMembers = (group: PeGroup, teamId: string, chosen: ReadonlySet<string>): PeGroup => {
  const arrivals = [...chosen].filter((pupil) => !group.teams.find(({ id }) => id === teamId)?.members.includes(pupil));
  return {
    ...group,
    teams: group.teams.map((team) => {
      if (team.id !== teamId) return arrivals.reduce<PeTeam>(without, team);
      const { captain } = team;
      return {
        ...team,
        members: chosenMembers(team, chosen),
        captain: captain && chosen.has(captain) ? captain : undefined,
      };
    }),
  };
};

/** Where each pupil is already; the last place where there are several. */
export const placesOf = (teams: readonly PeTeam[]): ReadonlyMap<string, PeTeam> =>
  new Map(teams.flatMap((team) => team.members.map((member) => [member, team] as const)));

export const membersWithoutTeam = ({ members, teams }: PeGroup): number => {
  const places = placesOf(teams);
  return members.filter((member) => !places.has(member)).length;
};
