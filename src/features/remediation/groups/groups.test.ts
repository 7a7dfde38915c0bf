/*
 * Checks groups, assignments, proposals and level groups against one CE1 class of five pupils. The
 * class, its records and the clock are set up once and shared, and later tests build on what
 * earlier ones left, so their order matters. The helpers write through editRecords, and groupNames
 * reads the outcome back in a form that is easy to compare.
 */
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { recordAserEvaluation } from '../evaluations/evaluations';
import { editRecords } from '../module/moduleContext';
import { openClassModule } from '../module/openModule';
import {
  configureLevelGroupClass,
  levelGroupClassName,
  pupilsToOrient,
  saveRemediationOrganisation,
} from '../organisation/organisation';
import { followedDisciplines, loadClassConfig, loadOrganisation, saveClassConfig } from '../records/classConfiguration';
import {
  createRemediationGroup,
  currentAssignments,
  listClassGroupRecords,
  proposeDocumentedAssignments,
  recordGroupAssignment,
  renameGroup,
  takeProposalBack,
  withdrawGroup,
} from './groups';

const { app, phone, place } = await phoneWithClass({ level: 'CE1', pupils: 5 });
const context = await openClassModule(app, place.classId);
const today = phone.clock.today();
/**
 * This order is the one of groupNames: index 0 is ada, 1 ben and 4 eva.
 */
const [ada, ben, cyr, dia, eva] = context.pupils.map(({ id }) => id) as [string, string, string, string, string];
const discipline = 'lecture';

const evaluate = async (pupilId: string, levelId: string) => {
  // Evaluations of one pupil bear the same day, so the clock moves on before each to give them
  // different moments.
  await phone.clock.advance(1000);
  await editRecords(context, (editing) =>
    recordAserEvaluation(
      editing,
      { pupilId, today, replaces: undefined },
      { discipline, levelId, protocolId: 'LEC-P1', phase: 'initiale', disputed: false, observation: null },
    ),
  );
};
const propose = async () => {
  await phone.clock.advance(1000);
  const moved = await editRecords(context, (editing) => proposeDocumentedAssignments(editing, discipline, today));
  // Counts the pupils who were moved, not those who were looked at.
  return moved.length;
};
/**
 * Always a choice by hand. An undefined `groupId` chooses no group at all, and `of` and `day`
 * allow another discipline or date.
 */
const assign = (pupilId: string, groupId: string | undefined, of = discipline, day = today) =>
  editRecords(context, (editing) =>
    recordGroupAssignment(editing, { discipline: of, pupilId, groupId, origin: 'manuel', reason: null, today: day }),
  );
const groupNames = async () => {
  const groups = await listClassGroupRecords(context, discipline);
  const assignments = await currentAssignments(context, discipline);
  return context.pupils.map(({ id }) => {
    const current = assignments.get(id)?.donnees;
    // Gives the group's code, "aucun" for an assignment without a group, and undefined for a pupil
    // with no current assignment. A group that has no code would read "aucun" too.
    return groups.find((group) => group.id === current?.groupe_id)?.donnees.code ?? (current ? 'aucun' : undefined);
  });
};

test('the proposal places the evaluated pupils, and leaves what the teacher has chosen', async () => {
  await evaluate(ada, 'LEC-LETTRE');
  await evaluate(ben, 'LEC-SYLLABE');
  await evaluate(dia, 'LEC-LETTRE');
  await assign(dia, undefined);
  // Ada and ben are moved. Dia has a level as well but was taken out of all groups by hand, and
  // cyr and eva have no level.
  expect(await propose()).toBe(2);
  expect(await groupNames()).toEqual(['LEC-GT1', 'LEC-GT1', undefined, 'aucun', undefined]);
  // Both are already in the group that the guide gives, so nothing is written.
  expect(await propose()).toBe(0);
  await evaluate(ada, 'LEC-HISTOIRE');
  await evaluate(dia, 'LEC-HISTOIRE');
  // Ada's new level belongs to the other group, which is made now. Dia's level changes too, but
  // the manual choice still holds.
  expect(await propose()).toBe(1);
  expect(await groupNames()).toEqual(['LEC-GT2', 'LEC-GT1', undefined, 'aucun', undefined]);
  expect(await listClassGroupRecords(context, discipline)).toHaveLength(2);
});

test('a proposal is taken back, but for whom the teacher has placed since', async () => {
  const before = await editRecords(context, async (editing) => {
    // The first group in the guide's order is LEC-GT1, where ben is. Once it is withdrawn, ben has
    // no current assignment, so the proposal moves exactly one pupil and makes the group anew.
    await withdrawGroup(editing, (await listClassGroupRecords(editing, discipline))[0]!);
    return proposeDocumentedAssignments(editing, discipline, today);
  });
  expect(before).toHaveLength(1);
  await assign(ben, (await listClassGroupRecords(context, discipline))[1]!.id);
  // Ben's assignment is manual by now, so taking back skips it. Otherwise ben would end in no
  // group, as before the proposal.
  await editRecords(context, (editing) => takeProposalBack(editing, discipline, before));
  expect((await groupNames())[1]).toBe('LEC-GT2');
});

test('a pupil joins only a group of the class and the discipline', async () => {
  const [group] = await listClassGroupRecords(context, discipline);
  // The same message covers a group of another discipline and an id that is no group of the class.
  const unknown = 'groupe inconnu pour cette classe et cette discipline';
  await expect(assign(cyr, group!.id, 'mathematiques')).rejects.toThrow(unknown);
  await expect(assign(cyr, 'PN-0')).rejects.toThrow(unknown);
  await assign(eva, group!.id);
  expect((await groupNames())[4]).toBe('LEC-GT1');
  // The earlier day does not weaken this assignment: it names the current one as replaced, and so
  // follows it whatever the dates say.
  await assign(eva, undefined, discipline, '2026-08-20'); // the phone's date was put back
  expect((await groupNames())[4]).toBe('aucun');
  await editRecords(context, (editing) => renameGroup(editing, group!, 'Les lions'));
  const [renamed, ...others] = await listClassGroupRecords(context, discipline);
  // Renaming changes the name and keeps the code, by which the proposal finds the group again.
  expect(renamed!.donnees).toMatchObject({ nom: 'Les lions', code: 'LEC-GT1' });
  await editRecords(context, (editing) => withdrawGroup(editing, renamed!));
  expect(await listClassGroupRecords(context, discipline)).toEqual(others);
  // No code is passed, so a "documente" group can match none of the guide. "besoin_cp" fails
  // because the class is CE1.
  const create = (origin: 'besoin_cp' | 'documente') =>
    editRecords(context, (editing) => createRemediationGroup(editing, { discipline, name: 'Sons', origin }));
  await expect(create('besoin_cp')).rejects.toThrow('groupe de besoins CP hors CP');
  await expect(create('documente')).rejects.toThrow('groupe documente inconnu');
});

test('a group that is gone leaves no choice behind: the proposal places its pupils', async () => {
  const made = await editRecords(context, (editing) =>
    createRemediationGroup(editing, { discipline, name: 'Les lents', origin: 'adaptation' }),
  );
  await assign(ben, made.id);
  await assign(dia, undefined);
  // Nobody moves: ada is already in the right group, and the choices for ben and dia were made by
  // hand.
  expect(await propose()).toBe(0);
  await editRecords(context, (editing) => withdrawGroup(editing, made));
  // Undefined rather than "aucun": an assignment to a withdrawn group no longer counts, not even
  // as a manual choice.
  expect((await groupNames())[1]).toBeUndefined();
  await expect(assign(cyr, made.id)).rejects.toThrow('groupe inconnu');
  // Ben is free for the proposal again. Dia's choice named no group, so it outlasts the
  // withdrawal.
  expect(await propose()).toBe(1);
  expect((await groupNames()).slice(0, 4)).toEqual(['LEC-GT2', 'LEC-GT1', undefined, 'aucun']);
});

test('a class follows a level group of the school once it has a first day', async () => {
  const organise = (levelGroup: string | undefined) =>
    editRecords(context, (editing) => saveRemediationOrganisation(editing, discipline, levelGroup));
  // The class has no dates yet, and a level group can't be followed without a start.
  await expect(organise('LEC-N2')).rejects.toThrow("choisissez d'abord la date de début de la programmation");
  await editRecords(context, (editing) => saveClassConfig(editing, { start: '2026-09-28', schoolReturn: undefined }));
  await organise('LEC-N2');
  expect(await loadOrganisation(context, discipline)).toBe('LEC-N2');
  // Undefined ends the following: the discipline's entry is removed and an empty object remains.
  // The start set above stays, and the next test counts on it.
  await organise(undefined);
  expect((await loadClassConfig(context))?.donnees.organisation_pnapas).toEqual({});
  // The group exists for mathematics, while `organise` works on the reading discipline.
  await expect(organise('MAT-N1')).rejects.toThrow('groupe de niveau inconnu pour cette discipline');
});

test('a class made for a level group follows it, with the dates of the class that it was made from', async () => {
  expect(levelGroupClassName(context, discipline, 'LEC-N1')).toBe('Remédiation N1 Lecture');
  // Answers true here because the class that it starts from has dates to hand on; the undated
  // class below gives false.
  const configured = await editRecords(context, (editing) =>
    configureLevelGroupClass(editing, 'C-new', discipline, 'LEC-N1'),
  );
  // The same context with another classroom_id, to read what was stored for the new class.
  const made = { ...context, place: { ...context.place, classroom_id: 'C-new' } };
  expect([configured, await loadOrganisation(made, discipline)]).toEqual([true, 'LEC-N1']);
  expect((await loadClassConfig(made))?.donnees.date_debut).toBe('2026-09-28');
  expect(await followedDisciplines(made)).toEqual([discipline]);
  // from a class without dates: it is still known what it is for
  const undated = { ...context, place: { ...context.place, classroom_id: 'C-undated' } };
  const later = { ...context, place: { ...context.place, classroom_id: 'C-later' } };
  expect(
    await editRecords(undated, (editing) => configureLevelGroupClass(editing, 'C-later', 'mathematiques', 'MAT-N1')),
  ).toBe(false);
  // Even without dates, the discipline and its level group were stored for the new class.
  expect([await followedDisciplines(later), await loadOrganisation(later, 'mathematiques')]).toEqual([
    ['mathematiques'],
    'MAT-N1',
  ]);
  const levels = new Map([
    [ada, 'LEC-LETTRE'],
    [ben, 'LEC-HISTOIRE'],
  ]);
  // Of the two pupils with a level, ada's fits LEC-N1 and ben's does not. The three without a
  // level are not listed either.
  expect([...pupilsToOrient(context, discipline, 'LEC-N1', levels).keys()]).toEqual([ben]);
});
