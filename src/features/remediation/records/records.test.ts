/*
 * Tries the records of sessions, sheets and class settings on a class opened on a test phone, and
 * the rules of corrections on plain objects. The first three tests share one CE1 context and what
 * they store in it, so dates are chosen to keep them apart: slots in October for the first, in
 * November for the second. A new test that stores sessions must avoid those days or filter them
 * out.
 */
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { liveRecords } from '../../../data/moduleRecords/liveRecords';
import { editRecords, listRecords, updateRecord } from '../module/moduleContext';
import { openClassModule } from '../module/openModule';
import { loadClassConfig, loadOrganisation, loadSessionPlan, saveClassConfig } from './classConfiguration';
import { currentRecord, inHistoryOrder } from './history';
import { createSession, listSessions, loadLibrarySessionsOfWeek, type NewSession } from './sessions';

const openedFor = async (level: 'CE1' | 'CP1') => {
  const { app, place } = await phoneWithClass({ level });
  return openClassModule(app, place.classId);
};
const context = await openedFor('CE1');
const cp = await openedFor('CP1');
const source = { type: 'bibliotheque', ordre: 1, id: 'LEC-S01-LUNDI' } as const;
/**
 * The key always ends in 'Lecture', even for mathematics, so two calls with the same day and hour
 * compete for one slot whatever their discipline.
 */
const session = (date: string, start: string, discipline = 'lecture'): NewSession => ({
  ...{ discipline, slotKey: `${date}|${start}|Lecture`, date, start, end: '09H00', sharedFriday: false },
  ...{ schoolWeek: 4, source },
});
const program = (given: NewSession, to = context) => editRecords(to, (editing) => createSession(editing, given));

test('a slot takes one session, of a discipline that the class has', async () => {
  const first = await program(session('2026-10-06', '08H00'));
  expect(first).toMatchObject({ ressource_version: context.guide.version, donnees: { statut: 'prevue' } });
  const taken = 'ce créneau est déjà programmé';
  await expect(program(session('2026-10-06', '08H00', 'mathematiques'))).rejects.toThrow(taken);
  // Refused for its discipline, not its slot: the path is checked before the slots are.
  await expect(program(session('2026-10-05', '08H00'), cp)).rejects.toThrow('discipline hors parcours');
  // Withdrawing the session frees its slot, so the same key is accepted again below.
  await editRecords(context, (editing) => updateRecord<'seance'>(editing, first.id, first.donnees, true));
  await program(session('2026-10-06', '08H00'));
  // two taps at once
  const results = await Promise.allSettled([1, 2].map(() => program(session('2026-10-06', '07H30'))));
  // Which of the two wins is left open, hence the sorted statuses.
  expect(results.map(({ status }) => status).toSorted()).toEqual(['fulfilled', 'rejected']);
  // 07H30 was made last but comes first, since the list goes by start. The withdrawn session of
  // 08H00 is not listed beside its successor.
  expect((await listSessions(context, 'lecture')).map(({ donnees }) => donnees.debut)).toEqual(['07H30', '08H00']);
});

test('the week of the plan has the guide’s sessions from its Monday to its Sunday, with the state of their sheets', async () => {
  const week = '2026-11-02';
  // A Sunday, the Monday and Sunday of the week asked for, and the Monday after: only the middle
  // two may appear.
  for (const day of ['2026-11-01', week, '2026-11-08', '2026-11-09']) await program(session(day, '08H00'));
  // On the same Monday, but from a CP sheet, so the plan of the guide leaves it out.
  await program({ ...session(week, '10H00'), source: { type: 'fiche_cp', fiche_modele_id: 'x' } });
  const statuses = async () =>
    (await loadLibrarySessionsOfWeek(context, 'lecture', week)).map(({ date, sheet }) => [date, sheet]);
  expect(await statuses()).toEqual([
    [week, 'aCreer'],
    ['2026-11-08', 'aCreer'],
  ]);
  // Drops October's sessions from the test before, then skips 1 November. The Monday has two
  // sessions, and the one at 08H00 comes before the one at 10H00.
  const [, monday] = (await listSessions(context)).filter(({ donnees }) => donnees.date! >= '2026-11-01');
  const sheet = await editRecords(context, async (editing) => {
    const made = await editing.records.createRecord({ ...context.place, type: 'fiche', donnees: {} });
    await updateRecord<'seance'>(editing, monday!.id, { ...monday!.donnees, fiche_id: made.id });
    return made;
  });
  // A sheet without `modifications` counts as the guide gives it.
  expect((await statuses())[0]).toEqual([week, 'aJour']);
  const change = (donnees: object, deleted?: boolean) =>
    editRecords(context, (editing) => updateRecord<'fiche'>(editing, sheet.id, donnees, deleted));
  await change({ modifications: { titre: 'Autre' } });
  expect((await statuses())[0]).toEqual([week, 'retouchee']);
  // The session still names the sheet by `fiche_id`, but a withdrawn sheet counts as none.
  await change({}, true);
  expect((await statuses())[0]).toEqual([week, 'aCreer']);
});

test('the configuration keeps what other screens have put there', async () => {
  const save = (start: string, extra = {}) =>
    editRecords(context, (editing) => saveClassConfig(editing, { start, schoolReturn: undefined, extra }));
  expect(await loadOrganisation(context, 'lecture')).toBeUndefined();
  // Stored under the Monday, the older form of key: `lecture|S1` is looked up first, finds
  // nothing, and the Monday then answers.
  const plans_session = { 'lecture|2026-10-05': { 'LEC-GT1': { mois: 'Lire' } } };
  await save('2026-09-28', { organisation_pnapas: { lecture: 'LEC-N2', mathematiques: 'gone' }, plans_session });
  // Saved without extras: the start moves, while level groups and plans must stay.
  await save('2026-10-05');
  expect((await loadClassConfig(context))?.donnees).toMatchObject({ date_debut: '2026-10-05', niveau: 'CE1' });
  expect(await listRecords(context, 'config_classe')).toHaveLength(1);
  const organisation = (discipline: string) => loadOrganisation(context, discipline);
  // 'gone' is stored as it is, but names no level group of the guide, so it reads as none.
  expect([await organisation('lecture'), await organisation('mathematiques')]).toEqual(['LEC-N2', undefined]);
  expect(await loadSessionPlan(context, { discipline: 'lecture', week: 1, monday: '2026-10-05' })).toEqual({
    'LEC-GT1': { mois: 'Lire' },
  });
  expect(await loadSessionPlan(context, { discipline: 'lecture', week: 2, monday: '2026-10-12' })).toEqual({});
});

test('the last one that nothing corrects holds', () => {
  const record = (id: string, date: string | undefined, cree_le: string, remplace_id: string | null = null) => ({
    ...{ id, cree_le, remplace_id, donnees: { date } },
  });
  const [a, b, c] = [
    record('A', '2026-10-05', '1'),
    record('B', '2026-10-05', '3', 'A'),
    record('C', '2026-10-05', '2'),
  ];
  const undated = record('D', undefined, '4', 'elsewhere');
  // B corrects A, which drops out. D names a record that is not in the list and still holds.
  expect(liveRecords([a, b, c, undated])).toEqual([b, c, undated]);
  // B and C share a day, and B was made later, '3' against '2'. D was made last of all, but
  // without a date it sorts before every dated one.
  expect(currentRecord([a, b, c, undated])).toBe(b);
  expect(currentRecord([undated])).toBe(undated);
  expect(currentRecord([])).toBeUndefined();
  // corrected on two phones, and once more on the first of them
  const twice = [record('E', '2026-10-06', '4', 'A'), record('F', '2026-10-05', '5', 'B')];
  // E corrects A directly and F does so through B, so both stand for one result. F alone holds,
  // although E has the later day.
  expect(liveRecords([a, b, c, ...twice])).toEqual([c, twice[1]]);
  // the phone of another teacher may send any
  const circle = [record('G', '2026-10-05', '6', 'G'), record('H', '2026-10-05', '7', 'G')];
  // G corrects itself: following its corrections back must still come to an end, and H, which
  // corrects G, holds.
  expect(liveRecords([...circle, c])).toEqual([circle[1], c]);
  expect(inHistoryOrder([...circle, c])).toEqual([c, ...circle]);
});
