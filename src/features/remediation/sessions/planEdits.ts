import { isJsonMap, listIn, mapIn } from '../../../data/json';

/** What the teacher writes in a line; a member that is missing leaves what the guide says. */
export type LineTexts = {
  readonly objectif?: string;
  readonly activites?: string;
  readonly organisation?: string;
  readonly materiel?: string;
  /** In minutes. */
  readonly duree?: number;
};
export type LineEdit = LineTexts & {
  /** Taken out of the session. */
  readonly retiree?: boolean;
};
/** A line of the teacher's own. */
export type AddedLine = LineTexts & {
  /** `commun`, or a group of the guide. */
  readonly groupe_id?: string;
};

/** The teacher's changes to what the guide plans for a session: the member `plan` of its record. */
export type PlanEdits = {
  /**
   * By line: its role; in a session of reading `commun`, or a group with the levels of its pupils:
   * `LEC-GT1:LEC-LETTRE+LEC-SYLLABE`.
   */
  readonly lignes: Readonly<Record<string, LineEdit>>;
  /** In the order in which they were added. */
  readonly ajouts: readonly AddedLine[];
};

/** Records come from other phones too: a member that is not what it should be is left out. */
export function readPlanEdits(plan: unknown): PlanEdits {
  const { lignes, ajouts } = mapIn(plan);
  return {
    lignes: isJsonMap(lignes)
      ? Object.fromEntries(Object.entries(lignes).map(([key, line]) => [key, readLine(line)]))
      : {},
    // Each keeps its place, by which the plan names it
    ajouts: listIn(ajouts).map(readLine),
  };
}

/** A plan whose changes were all taken back has none. */
export function hasEdits(plan: unknown): boolean {
  const { lignes, ajouts } = readPlanEdits(plan);
  return Object.keys(lignes).length + ajouts.length > 0;
}

const kinds = {
  ...{ objectif: 'string', activites: 'string', organisation: 'string', materiel: 'string', groupe_id: 'string' },
  ...{ duree: 'number', retiree: 'boolean' },
} as const;

const readLine = (line: unknown): LineEdit & AddedLine =>
  Object.fromEntries(
    Object.entries(kinds)
      .map(([member, kind]) => [member, isJsonMap(line) ? line[member] : undefined, kind] as const)
      .filter(([, value, kind]) => typeof value === kind && (kind !== 'number' || Number.isInteger(value))),
  );
