import type { EpsGroupsDocumentData, EpsExportGroup, PrintedMember } from './epsGroupsDocument';

/** What one card shows: a group, or a part of a long one. */
export interface Slice {
  readonly group: EpsExportGroup;
  readonly members: readonly PrintedMember[];
  /** How many members stand on earlier cards. */
  readonly first: number;
}
const longestSlice = 22;

export const slicesOf = (groups: readonly EpsExportGroup[]): Slice[] =>
  groups.flatMap((group) =>
    Array.from({ length: Math.max(1, Math.ceil(group.members.length / longestSlice)) }, (_, index) => {
      const first = index * longestSlice;
      return { group, first, members: group.members.slice(first, first + longestSlice) };
    }),
  );

/** The cards in rows, shared out as evenly as possible; the first rows take one more. */
export function splitIntoRows<T>(cards: readonly T[]): T[][] {
  const count = cards.length;
  if (count === 0) return [];
  const rows = count <= 3 ? 1 : count <= 8 ? 2 : Math.ceil(count / 4);
  let taken = 0;
  return Array.from({ length: rows }, (_, row) => {
    const size = Math.floor(count / rows) + (row < count % rows ? 1 : 0);
    return cards.slice(taken, (taken += size));
  });
}

export const longestIn = (row: readonly Slice[]): number => Math.max(1, ...row.map(({ members }) => members.length));

/** The height of a line where everything fits on one page; nothing where it would be too low to read. */
export function singlePageLine({ groups, others }: EpsGroupsDocumentData): number | undefined {
  const slices = slicesOf(groups);
  if (slices.length === 0 || slices.some(({ first }) => first > 0)) return undefined;
  const rows = splitIntoRows(slices);
  const sum = (value: (row: readonly Slice[]) => number) => rows.reduce((all, row) => all + value(row), 0);
  const teams = sum((row) => Math.max(...row.map(({ group }) => group.teams.length)) * 30);
  const without = others.length > 0 ? Math.floor((others.length - 1) / 4) * 27 + 52 : 0;
  const height = (595.28 - 39.69 - (rows.length * 74 + 62 + teams + without)) / sum(longestIn);
  return height < 16 ? undefined : height;
}
