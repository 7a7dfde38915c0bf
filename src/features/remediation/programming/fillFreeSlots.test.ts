/*
 * Checks how free lessons receive the next sessions of the guide, and how sessions already placed
 * give way when dates, outcomes or the level group change. Each test builds its own class and
 * passes the current day as an argument, so no clock has to be moved. Results are compared as
 * short texts of date and place in the guide, such as `10-06 1`.
 */
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import type { Level } from '../../../core/levels';
import type { Session } from '../module/contents';
import { editRecords, updateRecord } from '../module/moduleContext';
import { openClassModule } from '../module/openModule';
import { saveClassConfig } from '../records/classConfiguration';
import { createSession, listSessions } from '../records/sessions';
import { loadTimetableContext } from '../weeks/loadTimetableContext';
import { remediationSlots } from '../weeks/slots';
import { followDates, placeNextSession } from './placedSessions';
import { fillFreeSlots, sessionInSlot } from './fillFreeSlots';

/**
 * Sets up a class with its timetable and small helpers bound to it. `fill` defaults to reading
 * from 5 October 2026, a Monday. `mark` takes an index in the list of reading sessions, not a
 * place in the guide, so the index has to be read against the list as it stands at that moment.
 */
async function programmedClass(level: Level = 'CE1') {
  const { app, place } = await phoneWithClass({ level });
  const context = await openClassModule(app, place.classId);
  const slots = await loadTimetableContext(app, context);
  const fill = (today: string, start = '2026-10-05', discipline = 'lecture') =>
    fillFreeSlots(context, { discipline, slots, start, today });
  const planned = async (discipline = 'lecture') =>
    (await listSessions(context, discipline)).map(
      ({ donnees: { date, source } }) => `${date!.slice(5)} ${source?.type === 'bibliotheque' && source.ordre}`,
    );
  const mark = async (place: number, statut: Session['statut']) => {
    const session = (await listSessions(context, 'lecture'))[place]!;
    await editRecords(context, (editing) =>
      updateRecord<'seance'>(editing, session.id, { ...session.donnees, statut }),
    );
  };
  return { context, slots, fill, planned, mark };
}

test('the free slots of this week and the next take the next sessions, those that were not held again', async () => {
  const { context, slots, fill, planned, mark } = await programmedClass();
  // The window runs from Monday 5 to Sunday 18 October, so a start on the 26th leaves no day in
  // it.
  expect(await fill('2026-10-05', '2026-10-26')).toBe(0);
  // a lesson that the teacher gave to the other discipline
  const [monday] = remediationSlots(slots, '2026-10-05', '2026-10-05');
  const source = { type: 'bibliotheque', ordre: 1, id: 'x' } as const;
  await editRecords(context, (editing) => createSession(editing, sessionInSlot(monday!, 'mathematiques', source)));
  // Two weeks hold six reading lessons, and the Monday given away leaves five. Place 1 is still
  // free for reading, because taken places are counted per discipline.
  expect(await fill('2026-10-05')).toBe(5);
  expect(await planned()).toEqual(['10-06 1', '10-08 2', '10-12 3', '10-13 4', '10-15 5']);
  // Every slot in the window is used by now, so a second run adds nothing.
  expect(await fill('2026-10-05')).toBe(0);

  await mark(0, 'effectuee');
  await mark(1, 'non_realisee');
  // From 14 October the window reaches the 25th, and the lessons of the 19th, 20th and 22nd are
  // free. Places 1, 3, 4 and 5 are held or planned, so the one that was not held, 2, comes first,
  // followed by 6 and 7.
  expect(await fill('2026-10-14')).toBe(3);
  // the holidays of the calendar stay free
  expect(await fill('2026-10-21')).toBe(0);
  expect((await planned()).slice(5)).toEqual(['10-19 2', '10-20 6', '10-22 7']);
  // The Monday reading lesson already holds place 1 of mathematics, so the six new sessions begin
  // with 2.
  expect(await fill('2026-10-05', undefined, 'mathematiques')).toBe(6);
  expect((await planned('mathematiques')).slice(0, 2)).toEqual(['10-05 1', '10-05 2']);
});

test('a shared Friday takes the next session, and those placed after it by themselves move on', async () => {
  const { context, slots, fill, planned, mark } = await programmedClass();
  await fill('2026-10-05');
  // Index 4 is the session of 13 October at place 5. Being held, it keeps that place, and the
  // later sessions count around it: 6 on the 12th and 7 on the 15th.
  await mark(4, 'effectuee');
  const [friday] = remediationSlots(slots, '2026-10-09', '2026-10-09');
  expect(await editRecords(context, (editing) => placeNextSession(editing, 'lecture', friday!))).toBe(true);
  expect(await planned()).toEqual(['10-05 1', '10-06 2', '10-08 3', '10-09 4', '10-12 6', '10-13 5', '10-15 7']);
});

test('whichever free slot the teacher fills, the class has its sessions in order', async () => {
  const { context, slots, fill, planned } = await programmedClass();
  await fill('2026-10-06');
  // The later day is filled first on purpose: the final order must follow the dates and not the
  // order of filling.
  for (const day of ['2026-10-09', '2026-10-05'])
    await editRecords(context, (editing) =>
      placeNextSession(editing, 'lecture', remediationSlots(slots, day, day)[0]!),
    );
  expect((await planned()).slice(0, 5)).toEqual(['10-05 1', '10-06 2', '10-08 3', '10-09 4', '10-12 5']);
});

test('corrected dates take back what was placed before the first day, and count the weeks anew', async () => {
  const { context, slots, fill, planned } = await programmedClass();
  await fill('2026-10-05');
  const weeks = async () => (await listSessions(context, 'lecture')).map(({ donnees }) => donnees.semaine_scolaire);
  expect(await weeks()).toEqual([4, 4, 4, 5, 5, 5]);
  // With the return on 28 September as week 1, 12 October falls in week 3. The three sessions
  // before the new start go, and the rest begin again at place 1.
  await editRecords(context, (editing) => followDates(editing, { ...slots, schoolReturn: '2026-09-28' }, '2026-10-12'));
  expect([await planned(), await weeks()]).toEqual([
    ['10-12 1', '10-13 2', '10-15 3'],
    [3, 3, 3],
  ]);
});

test('a class that follows a level group has that group’s sessions', async () => {
  const { context, fill, planned } = await programmedClass();
  await fill('2026-10-05');
  await editRecords(context, (editing) =>
    saveClassConfig(editing, {
      ...{ start: '2026-10-05', schoolReturn: undefined },
      extra: { organisation_pnapas: { lecture: 'LEC-N2' } },
    }),
  );
  // Places are taken per level group. The six earlier sessions carry no group, so LEC-N2 starts at
  // 1.
  expect(await fill('2026-10-19')).toBe(3);
  expect((await planned()).slice(6)).toEqual(['10-19 1', '10-20 2', '10-22 3']);
  const last = (await listSessions(context, 'lecture')).at(-1)!;
  expect(last.donnees.source).toMatchObject({ groupe_niveau: 'LEC-N2', automatique: true });
});

test('in CP the teacher chooses', async () => {
  const { fill } = await programmedClass('CP1');
  // For CP support the function answers 0 before it reads any record.
  expect(await fill('2026-10-05', undefined, 'lecture_ecriture')).toBe(0);
});
