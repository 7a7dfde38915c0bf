/*
 * Builds the lines of one session as the teacher sees them. The shape of the session decides who
 * proposes the lines: reading courses, a level group's stages, or the mathematics groups. Saved
 * edits are then laid over the proposals by `key`, and the teacher's own lines follow at the end.
 * Nothing is written here, and removed lines stay in the result with a flag.
 */
import { valueAt } from '../../../core/valueAt';
import { findGuideActivity } from '../guides/activities';
import type { GuideRow, PnapasGuide } from '../guides/guide';
import type { GuideSession } from '../guides/guideSessions';
import { guideGroups, levelGroupLabel } from '../guides/lookups';
import type { LineEdit, PlanEdits } from '../sessions/planEdits';
import { materialItems, withoutNumber, type PlanRow } from './planRow';
import { readingRows } from './readingRows';

/** The lines of a session: what all do first, what each group does, then the teacher's own. */
export function planRows(
  guide: PnapasGuide,
  discipline: string,
  session: GuideSession,
  edits: PlanEdits,
): readonly PlanRow[] {
  const levelGroup = 'groupe_niveau' in session ? session.groupe_niveau : undefined;
  // `parcours` is tested first, so a session that has it is laid out by `readingRows` whatever its
  // group.
  const proposed =
    'parcours' in session
      ? readingRows(guide, session)
      : levelGroup
        ? levelGroupRows(session.lignes)
        : mathematicsRows(guide, session.lignes);
  // Edits are stored under `row.key`, so a proposal whose key changes no longer finds its edit.
  return [
    ...proposed.map((row) => applyEdits(row, edits.lignes[row.key])),
    ...addedRows(guide, discipline, edits, levelGroup),
  ];
}

/** Whom a line of the teacher's own may be for: all, or in a class of two groups one of them. */
export function groupChoices(guide: PnapasGuide, discipline: string, levelGroup: string | undefined) {
  if (levelGroup) return [{ value: 'commun', label: 'Tout le groupe' }];
  const groups = guideGroups(guide, discipline).map(({ id, libelle }) => ({ value: id, label: libelle }));
  return [{ value: 'commun', label: 'Les deux groupes' }, ...groups];
}

const stages = {
  mise_en_route: 'Mise en route',
  principale: 'Activité principale',
  entrainement: 'Entraînement',
  entrainement_2: 'Entraînement (suite)',
} satisfies Readonly<Record<string, string>>;

/**
 * A role without an entry in `stages` is shown under its own name.
 */
const levelGroupRows = (lines: readonly GuideRow[]): readonly PlanRow[] =>
  commonFirst(lines, 'mise_en_route').map((line) => ({
    ...rowOfLine(line, valueAt(stages, line.role) ?? line.role, withoutNumber(line.intitule ?? '')),
    common: line.role === 'mise_en_route',
  }));

function mathematicsRows(guide: PnapasGuide, lines: readonly GuideRow[]): readonly PlanRow[] {
  const titleOf = (line: GuideRow) => line.intitule ?? findGuideActivity(guide, line.activite_id)?.intitule ?? '';
  const groups = guideGroups(guide, 'mathematiques');
  // Only the first `commun` line is kept. The others follow the guide's order of groups, not that
  // of the lines, and a line whose role is neither `commun` nor a group's id is left out.
  return [
    ...lines
      .filter(({ role }) => role === 'commun')
      .slice(0, 1)
      .map((line) => ({ ...rowOfLine(line, 'Les deux groupes', titleOf(line)), common: true })),
    ...groups.flatMap(({ id, libelle }) =>
      lines.filter(({ role }) => role === id).map((line) => rowOfLine(line, libelle, titleOf(line))),
    ),
  ];
}

/**
 * `toSorted` is stable and leaves the guide's array untouched: `principale, mise_en_route,
 * entrainement` becomes `mise_en_route, principale, entrainement`.
 */
const commonFirst = (lines: readonly GuideRow[], common: string): readonly GuideRow[] =>
  lines.toSorted((one, other) => Number(other.role === common) - Number(one.role === common));

const rowOfLine = (line: GuideRow, label: string, activites: string): PlanRow => ({
  ...{ key: line.role, label, activites },
  objectif: line.objectif ?? '',
  organisation: line.strategies ?? '',
  materiel: materialItems(line.materiel).join(' ; '),
  duree: line.duree_minutes ?? 30,
});

function applyEdits(row: PlanRow, edit: LineEdit | undefined): PlanRow {
  // An empty edit counts as none, so the row is not marked as edited.
  if (!edit || Object.keys(edit).length === 0) return row;
  // A duration that is missing or below 1 keeps the proposed one: `{ objectif: 'x' }` on a row of
  // 30 minutes gives `duree` 0 here, and the row stays at 30.
  const { retiree = false, duree = 0, ...texts } = edit;
  return { ...row, ...texts, duree: duree >= 1 ? duree : row.duree, edited: true, removed: retiree };
}

function addedRows(
  guide: PnapasGuide,
  discipline: string,
  { ajouts }: PlanEdits,
  levelGroup: string | undefined,
): readonly PlanRow[] {
  const all = levelGroup ? 'Tout le groupe' : 'Les deux groupes';
  // A group that is no longer among the choices, as after a change of organisation, falls back to
  // the label for everyone.
  const labelOf = (groupId: string) =>
    groupId === levelGroup
      ? levelGroupLabel(guide, discipline, groupId)
      : (groupChoices(guide, discipline, levelGroup).find(({ value }) => value === groupId)?.label ?? all);
  return ajouts.map(
    ({ groupe_id = 'commun', objectif = '', activites = '', organisation = '', materiel = '', duree = 30 }, place) => ({
      ...{ key: `ajout:${place}`, label: labelOf(groupe_id), objectif, activites, organisation, materiel, duree },
      ...{ edited: true, added: place },
    }),
  );
}
