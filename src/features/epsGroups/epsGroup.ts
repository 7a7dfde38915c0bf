import { isJsonMap, readJsonMap, textOf } from '../../data/json';

/** A coloured part of a physical-education group; its members belong to the group too. */
export interface EpsTeam {
  readonly id: string;
  readonly name: string;
  /** A 32-bit ARGB number. */
  readonly colour: number;
  /** The identifier of a pupil. */
  readonly captain?: string | undefined;
  /** Identifiers of pupils, in the order in which they were added. */
  readonly members: readonly string[];
}
export interface EpsGroup extends EpsTeam {
  readonly teams: readonly EpsTeam[];
}

/** Where the phone keeps the groups of a class. */
export const epsGroupsKey = (classId: string): string => `groupes_eps_${classId}`;

/** In the order in which new groups get them. */
export const epsGroupPalette = [
  { colour: 0xffe53935, name: 'Rouge' },
  { colour: 0xff1e6fe8, name: 'Bleu' },
  { colour: 0xff2e9e5b, name: 'Vert' },
  { colour: 0xfff9a825, name: 'Jaune' },
  { colour: 0xfffb8c00, name: 'Orange' },
  { colour: 0xff8e24aa, name: 'Violet' },
  { colour: 0xffd81b60, name: 'Rose' },
  { colour: 0xff00acc1, name: 'Turquoise' },
  { colour: 0xff6d4c41, name: 'Marron' },
  { colour: 0xff546e7a, name: 'Gris' },
  { colour: 0xff212121, name: 'Noir' },
  { colour: 0xffffffff, name: 'Blanc' },
] as const;
const blue = epsGroupPalette[1].colour;

/** The first colour that none of them has; once all are used, the one at `otherwise`, round and round. */
export const freeColour = (taken: readonly EpsTeam[], otherwise = 0): number =>
  epsGroupPalette.find(({ colour }) => taken.every((one) => one.colour !== colour))?.colour ??
  epsGroupPalette[otherwise % epsGroupPalette.length]!.colour;

/** Made of the time, and unlike the others also where two are made at once. */
export function newEpsGroupId(now: Date, others: readonly EpsTeam[]): string {
  for (let moment = now.getTime() * 1000; ; moment++) {
    const id = moment.toString(36);
    if (others.every((other) => other.id !== id)) return id;
  }
}

/** The groups in a stored text; nothing where it can't be read. */
export function readEpsGroups(text: string): readonly EpsGroup[] | undefined {
  const stored = readJsonMap(text);
  try {
    return stored && listOf(stored['groupes']).map((group) => ({ ...readTeam(group), teams: readTeams(group) }));
  } catch {
    return undefined;
  }
}

export const writeEpsGroups = (groups: readonly EpsGroup[]): string =>
  JSON.stringify({ groupes: groups.map((group) => ({ ...written(group), equipes: group.teams.map(written) })) });

const written = ({ id, name, colour, captain, members }: EpsTeam) => ({
  id,
  nom: name,
  couleur: colour,
  capitaine: captain ?? null,
  eleves: members,
});

const readTeams = (group: unknown): EpsTeam[] => listOf((group as { equipes?: unknown }).equipes).map(readTeam);

function readTeam(stored: unknown): EpsTeam {
  if (!isJsonMap(stored)) throw new TypeError('a group is no object');
  const { id, nom, couleur, capitaine, eleves } = stored;
  return {
    id: textOf(id) ?? '',
    name: textOf(nom) ?? '',
    colour: typeof couleur === 'number' ? Math.trunc(couleur) : blue,
    captain: textOf(capitaine),
    members: listOf(eleves).flatMap((member) => textOf(member) ?? []),
  };
}

function listOf(value: unknown): readonly unknown[] {
  if (value === undefined || value === null) return [];
  if (!Array.isArray(value)) throw new TypeError('a list of groups or pupils is none');
  return value;
}
