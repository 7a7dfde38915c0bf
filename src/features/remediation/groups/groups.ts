import type { Day } from '../../../core/clock';
import { RuleError } from '../../../core/errors';
import { currentAserLevels } from '../evaluations/evaluations';
import { documentedGroupOfLevel, guideGroups } from '../guides/lookups';
import type { Assignment, Group, ModuleRecord } from '../module/contents';
import {
  createRecord,
  isCpSupport,
  listRecords,
  updateRecord,
  type ModuleContext,
  type ModuleEditing,
} from '../module/moduleContext';
import { byPupil, currentRecord, ofDiscipline } from '../records/history';

export type GroupRecord = ModuleRecord<'groupe'>;
export type AssignmentRecord = ModuleRecord<'affectation'>;

/** The groups of the class for a discipline: those of the guide in its order, then the oldest first. */
export async function listClassGroupRecords(
  context: ModuleContext,
  discipline: string,
): Promise<readonly GroupRecord[]> {
  const documented = isCpSupport(context) ? [] : guideGroups(context.guide, discipline).map(({ id }) => id);
  const rank = ({ donnees: { code } }: GroupRecord) => (code ? documented.indexOf(code) : documented.length);
  return ofDiscipline(await listRecords(context, 'groupe'), discipline).toSorted(
    (one, other) => rank(one) - rank(other),
  );
}

/**
 * The last assignment of each pupil; one without a group took the pupil out of all of them. One to a group that was
 * withdrawn says nothing any more.
 */
export async function currentAssignments(
  context: ModuleContext,
  discipline: string,
): Promise<ReadonlyMap<string, AssignmentRecord>> {
  const groups = new Set((await listClassGroupRecords(context, discipline)).map(({ id }) => id));
  const ofPupil = byPupil(ofDiscipline(await listRecords(context, 'affectation'), discipline));
  return new Map(
    context.pupils.flatMap(({ id }) => {
      const current = currentRecord(ofPupil(id));
      const group = current?.donnees.groupe_id;
      return current && (!group || groups.has(group)) ? [[id, current]] : [];
    }),
  );
}

export interface NewGroup {
  readonly discipline: string;
  readonly name: string;
  readonly origin: Group['origine'];
  /** The group of the guide that it stands for, with the levels that it takes. */
  readonly code?: string;
  readonly levelIds?: readonly string[];
}
const internalNotice =
  "Adaptation interne à la classe : ce n'est pas le dispositif interclasses décrit dans les guides.";

export async function createRemediationGroup(
  context: ModuleEditing,
  { discipline, name, origin, code, levelIds = [] }: NewGroup,
): Promise<GroupRecord> {
  if (origin === 'besoin_cp' && !isCpSupport(context)) throw new RuleError('groupe de besoins CP hors CP');
  if (origin === 'documente' && !guideGroups(context.guide, discipline).some(({ id }) => id === code))
    throw new RuleError('groupe documente inconnu');
  return createRecord(context, {
    type: 'groupe',
    only: origin === 'documente' ? `groupe:${context.place.classroom_id}:${discipline}:${code}` : undefined,
    donnees: {
      ...{ discipline, nom: name, origine: origin, code: code ?? null, niveaux_ids: levelIds, acquisitions_ids: [] },
      ...{ objectif: null, avertissement: origin === 'adaptation' ? internalNotice : null },
    },
  });
}

export const renameGroup = (context: ModuleEditing, { id, donnees }: GroupRecord, name: string) =>
  updateRecord<'groupe'>(context, id, { ...donnees, nom: name });
/** Its pupils are then in none, until they are placed again. */
export const withdrawGroup = (context: ModuleEditing, { id, donnees }: GroupRecord) =>
  updateRecord<'groupe'>(context, id, donnees, true);

export interface NewAssignment {
  readonly discipline: string;
  readonly pupilId: string;
  /** None takes the pupil out of all groups. */
  readonly groupId: string | undefined;
  readonly origin: Assignment['origine'];
  readonly reason: string | null;
  readonly today: Day;
}

export async function recordGroupAssignment(
  context: ModuleEditing,
  { discipline, pupilId, groupId, origin, reason, today }: NewAssignment,
): Promise<AssignmentRecord> {
  if (groupId !== undefined) {
    const group = await context.records.getRecord(groupId);
    const isOfClass = group?.classroom_id === context.place.classroom_id && group.donnees['discipline'] === discipline;
    if (!isOfClass || group.supprime) throw new RuleError('groupe inconnu pour cette classe et cette discipline');
  }
  const before = ofDiscipline(await listRecords(context, 'affectation', pupilId), discipline);
  return createRecord(context, {
    ...{ type: 'affectation', pupilId },
    replaces: currentRecord(before)?.id, // it holds from now on, also where the phone's date was put back since
    donnees: {
      ...{ discipline, groupe_id: groupId ?? null, origine: origin, date: today, motif: reason },
      evaluation_reference_id: null,
    },
  });
}

/**
 * Puts the evaluated pupils into the groups that the guide has for their levels, and makes those that are missing. What
 * the teacher has chosen by hand stays. Answers where the pupils were before that were moved.
 */
export async function proposeDocumentedAssignments(
  context: ModuleEditing,
  discipline: string,
  today: Day,
): Promise<readonly NewAssignment[]> {
  const levels = await currentAserLevels(context, discipline);
  const assignments = await currentAssignments(context, discipline);
  const groups = new Map(
    (await listClassGroupRecords(context, discipline)).map(({ id, donnees }) => [donnees.code ?? '', id]),
  );
  const before: NewAssignment[] = [];
  for (const { id: pupilId } of context.pupils) {
    const documented = documentedGroupOfLevel(context.guide, discipline, levels.get(pupilId));
    if (!documented) continue;
    const { id: code, libelle: name, niveaux_ids: levelIds } = documented;
    const groupId =
      groups.get(code) ??
      (await createRemediationGroup(context, { discipline, name, origin: 'documente', code, levelIds })).id;
    groups.set(code, groupId);
    const current = assignments.get(pupilId)?.donnees;
    if (current?.groupe_id === groupId || current?.origine === 'manuel') continue;
    const proposed = { discipline, pupilId, origin: 'auto', today } as const;
    const reason = 'Proposition documentée (classe hétérogène)';
    await recordGroupAssignment(context, { ...proposed, groupId, reason });
    before.push({ ...proposed, groupId: current?.groupe_id ?? undefined, reason: current?.motif ?? null });
  }
  return before;
}

/** Who was placed by hand since stays there. */
export async function takeProposalBack(
  context: ModuleEditing,
  discipline: string,
  before: readonly NewAssignment[],
): Promise<void> {
  const now = await currentAssignments(context, discipline);
  for (const assignment of before)
    if (now.get(assignment.pupilId)?.donnees.origine !== 'manuel') await recordGroupAssignment(context, assignment);
}
