import type { EpsGroup, EpsTeam } from './epsGroup';

// A pupil is in one group at most, and there in one team at most: adding it somewhere takes it away from elsewhere.
// Groups never change; every function answers new ones.

const without = <Team extends EpsTeam>(team: Team, pupil: string): Team => ({
  ...team,
  captain: team.captain === pupil ? undefined : team.captain,
  members: team.members.filter((member) => member !== pupil),
});

export const removePupilFromEpsGroup = (group: EpsGroup, pupil: string): EpsGroup => ({
  ...without(group, pupil),
  teams: group.teams.map((team) => without(team, pupil)),
});

/** Without those who have left the class. */
export const withCurrentPupils = (groups: readonly EpsGroup[], isInClass: (pupil: string) => boolean): EpsGroup[] =>
  groups.map((stored) => {
    const group = stored.members.filter((member) => !isInClass(member)).reduce(removePupilFromEpsGroup, stored);
    return {
      ...group,
      teams: group.teams.map((team) => {
        const members = team.members.filter((member) => group.members.includes(member));
        const { captain } = team;
        return { ...team, members, captain: captain && members.includes(captain) ? captain : undefined };
      }),
    };
  });

/** Gives some pupils the places again that they had `before`, where these groups and teams are still there. */
export const putBack = (
  groups: readonly EpsGroup[],
  before: readonly EpsGroup[],
  isMeant: (pupil: string) => boolean,
): EpsGroup[] => {
  const withThem = <Team extends EpsTeam>(team: Team, was: EpsTeam | undefined): Team => {
    const back = was?.members.filter(isMeant) ?? [];
    return {
      ...team,
      captain: team.captain ?? back.find((member) => member === was?.captain),
      members: [...team.members, ...back],
    };
  };
  return groups.map((group) => {
    const was = before.find(({ id }) => id === group.id);
    const teams = group.teams.map((team) =>
      withThem(
        team,
        was?.teams.find(({ id }) => id === team.id),
      ),
    );
    return { ...withThem(group, was), teams };
  });
};

/** The members in the order in which they stay and come. */
const chosenMembers = (team: EpsTeam, chosen: ReadonlySet<string>): string[] => [
  ...team.members.filter((member) => chosen.has(member)),
  ...[...chosen].filter((pupil) => !team.members.includes(pupil)),
];

export const chooseGroupMembers = (
  groups: readonly EpsGroup[],
  groupId: string,
  chosen: ReadonlySet<string>,
): readonly EpsGroup[] => {
  const arrivals = [...chosen].filter((pupil) => !groups.find(({ id }) => id === groupId)?.members.includes(pupil));
  return groups.map((group) => {
    if (group.id !== groupId) return arrivals.reduce(removePupilFromEpsGroup, group);
    const left = group.members.filter((member) => !chosen.has(member));
    return { ...left.reduce(removePupilFromEpsGroup, group), members: chosenMembers(group, chosen) };
  });
};

export const chooseTeamMembers = (group: EpsGroup, teamId: string, chosen: ReadonlySet<string>): EpsGroup => {
  const arrivals = [...chosen].filter((pupil) => !group.teams.find(({ id }) => id === teamId)?.members.includes(pupil));
  return {
    ...group,
    teams: group.teams.map((team) => {
      if (team.id !== teamId) return arrivals.reduce<EpsTeam>(without, team);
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
export const placesOf = (teams: readonly EpsTeam[]): ReadonlyMap<string, EpsTeam> =>
  new Map(teams.flatMap((team) => team.members.map((member) => [member, team] as const)));

export const membersWithoutTeam = ({ members, teams }: EpsGroup): number => {
  const places = placesOf(teams);
  return members.filter((member) => !places.has(member)).length;
};
