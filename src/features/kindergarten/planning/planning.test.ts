/*
 * Checks the plan of a class from end to end: proposing a year, adding by hand, marking sessions
 * done, taking them out, exchanging between two phones, and what the printed table and the week
 * cards show. The tests change the plan through the functions of editPlanning on a real
 * KindergartenHome and read it back through plannedSessions. Records have to be reloaded between a
 * change and a reading, because the home keeps its own list of them in its state. Expected numbers
 * are mostly derived from the count that applyDistributionProposal returns, so they do not depend
 * on the size of the programme.
 */
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { secondPhone, takeAccount } from '../../../../testing/secondPhone';
import { kindergartenRecords } from '../../../data/moduleRecords/moduleRecords';
import type { RecordStore } from '../../../data/moduleRecords/recordStore';
import { defaultCalendar } from '../../calendar';
import { activeClassOf } from '../../schools';
import { readClassTimetable } from '../../timetable';
import { KindergartenHome } from '../home/KindergartenHome';
import { textIn } from '../recordTexts';
import {
  savePlannedSession,
  applyDistributionProposal,
  createJournalEntry,
  withdrawJournalEntry,
  withdrawSession,
} from './editPlanning';
import { doneDays, plannedSessions, shownWeek } from './plannedSessions';
import { distributionTable } from './exportDistribution';
import { begunSessions, heldLessons } from './heldLessons';

async function openPlan() {
  const { app } = await phoneWithClass({ level: 'MS' });
  const home = new KindergartenHome(app, {}, () => true);
  await home.load();
  // Reloads first, so that what a test has just written to the store is in the list.
  const planned = async () => {
    await home.reloadKindergartenRecords();
    return plannedSessions(home.state.value.records);
  };
  // The cast is only for the type checker: programme and store are taken as present once load has
  // finished.
  const { programme, store } = home.state.value as { programme: NonNullable<typeof home.state.value.programme> } & {
    store: RecordStore;
  };
  const lesson = programme.lessonsOfSectionDiscipline('MS', 'FR')[0]!;
  const session = programme.baseOfSectionDiscipline('MS', 'FR')!.seances_explicitement_nommees![0]!;
  // The same session whatever the date, so records added twice differ by their day and not by
  // their content.
  const add = (date: string) => savePlannedSession(home, { lesson, session, date, remark: 'Dehors' });
  return { home, store, planned, add };
}
const year = { start: '2026-10-05', end: '2027-05-29' };

test('a new proposal replaces the earlier one, but not what was done or added by hand', async () => {
  const { home, store, planned, add } = await openPlan();
  const count = await applyDistributionProposal(home, year, ['FR', 'EPS']);
  await add('2026-10-05');
  const before = await planned();
  expect(before).toHaveLength(count + 1);
  const ofFirstDay = before.filter((record) => /^2026-10-05$/.test(textIn(record, 'date')));
  const french = ofFirstDay.filter((record) => textIn(record, 'discipline') === 'FR');
  // The session added by hand has no place in the order; placeOf gives it 2 ** 30, which puts it
  // behind the proposed ones of its day and discipline.
  expect(french.map(({ donnees }) => donnees['ordre'])).toEqual([0, 1, 2, undefined]);

  const [done] = french as [(typeof french)[0]];
  await createJournalEntry(home, done, '2026-10-06');
  await createJournalEntry(home, done, '2026-10-09');
  await home.reloadKindergartenRecords();
  // The second entry, for 9 October, has changed nothing: a session that is already done keeps its
  // first day.
  expect([...doneDays(home.state.value.records)]).toEqual([[done.id, '2026-10-06']]);
  // given up in the review of what was refused, then noted again
  const [entry] = await store.listRecordsOfType('journal');
  await store.edit((records) => records.withdrawRecords([entry!.id]));
  await createJournalEntry(home, done, '2026-10-06');
  // Noting a session again after its entry was withdrawn has to leave one entry, neither none nor
  // two.
  expect(await store.listRecordsOfType('journal')).toHaveLength(1);

  // The way back offered after a change must still work when another section has been chosen
  // meanwhile, so the entry is withdrawn and made again from there.
  await home.chooseSection('PS'); // without a class, while « Annuler » is still there
  await withdrawJournalEntry(home, done); // a slip of the finger
  expect(await store.listRecordsOfType('journal')).toEqual([]);
  await createJournalEntry(home, done, '2026-10-06');
  await home.chooseSection('MS');

  const frenchCount = await applyDistributionProposal(home, year, ['FR']);
  const after = await planned();
  expect(after).toHaveLength(count + 1); // what was done is not planned again
  // What keeps its identifier is the discipline not proposed again, the done session and the one
  // added by hand. That is the whole plan of count + 1 without the frenchCount new records.
  expect(after.filter(({ id }) => before.some((known) => known.id === id))).toHaveLength(count - frenchCount + 1);

  // from a later day on, what is left begins then
  await applyDistributionProposal(home, { ...year, start: '2026-11-02' }, ['FR']);
  const rest = (await planned()).filter(({ donnees }) => donnees['proposee'] && donnees['discipline'] === 'FR');
  // The done session stays on its old day, and the next one moves to the new start; nothing is
  // left between the two.
  expect(rest.map((record) => textIn(record, 'date')).slice(0, 2)).toEqual(['2026-10-05', '2026-11-02']);
  expect(rest).toHaveLength(frenchCount + 1);

  await withdrawSession(home, done);
  expect(await planned()).toHaveLength(count);
  // Taking a session out of the plan does not undo that it was taught: its journal entry stays,
  // with its day.
  expect(await store.listRecordsOfType('journal')).toMatchObject([{ donnees: { realisee: true, date: '2026-10-06' } }]);
});

test('a year that two phones proposed apart from each other, and sessions done on both, stand once', async () => {
  const { app, backend, place } = await phoneWithClass({ level: 'MS' });
  const phones = [app, await secondPhone(backend, app)] as const;
  const homes = phones.map((phone) => new KindergartenHome(phone, {}, () => true));
  const planned = async (home: KindergartenHome) => {
    await home.reloadKindergartenRecords();
    return plannedSessions(home.state.value.records).map(({ id }) => id);
  };
  const exchange = async () => {
    // Each phone has two turns: in the first round the first phone cannot yet receive what the
    // second sends after it.
    for (const phone of [...phones, ...phones]) {
      await takeAccount(phone);
      const result = await phone
        .service(kindergartenRecords)
        .synchronise([{ school_id: place.schoolId, classroom_id: place.classId }]);
      expect(result).toEqual({ available: true, pending: 0, problems: 0 });
    }
    const [here, there] = [await planned(homes[0]!), await planned(homes[1]!)];
    // Same identifiers in the same order: of each pair of twins both phones have to show the same
    // one.
    expect(here).toEqual(there);
    return here;
  };
  let count = 0;
  for (const home of homes) {
    await home.load();
    count = await applyDistributionProposal(home, year, ['FR']);
  }
  const [first] = await exchange();
  for (const home of homes) {
    const session = home.state.value.records.find(({ id }) => id === first)!;
    await createJournalEntry(home, session, '2026-10-06');
  }
  // plannedSessions sets done records aside before it picks the last of each pair, so a twin still
  // in the plan would stand beside the done session and make the list one too long.
  expect(await exchange()).toHaveLength(count);
  const [, second] = await planned(homes[0]!);
  await withdrawSession(
    homes[0]!,
    homes[0]!.state.value.records.find(({ id }) => id === second)!,
  );
  // One less, not the same number: the hidden twin must not come into sight in place of the
  // session that was taken out.
  expect(await exchange()).toHaveLength(count - 1);
});

test('the printed plan has the weeks of the calendar, and for how many days a session serves', async () => {
  const { home, planned, add } = await openPlan();
  // Added out of order, and one with a day that cannot be read. The table sorts them as text, so «
  // demain » comes after the dates.
  for (const date of ['2026-10-23', '2026-10-05', 'demain']) await add(date);
  await createJournalEntry(home, (await planned())[0]!, '2026-11-14');
  await home.reloadKindergartenRecords();
  const { records, programme, current } = home.state.value;
  const timetable = await readClassTimetable(home.app, activeClassOf(current!));
  const held = heldLessons(programme!, begunSessions(plannedSessions(records)), timetable);
  const { rows } = distributionTable(records, held, defaultCalendar['2026-2027']);
  const session = ['Français', 'Se présenter et présenter un ami', 'S1 : Faire l’interview d’un ami'];
  // Sessions added by hand each begin on their own day. The first has the lessons from 05/10 until
  // the day before 23/10; the second finds none from there to the end of its week; begunSessions
  // leaves out the third, which has no readable date.
  expect(rows).toEqual([
    ['S4 · 05/10/26', ...session, '11 jours', '14/11/26'],
    ['S6 · 23/10/26', ...session, '', ''], // the first day of holidays
    ['demain', ...session, '', ''],
  ]);
});

test('what is taught this week stands in its card, whenever it began', async () => {
  const { home, planned } = await openPlan();
  await applyDistributionProposal(home, { start: '2026-09-14', end: '2027-06-18' }, ['FR']);
  const { programme, current } = home.state.value;
  const [first] = await planned();
  const timetable = await readClassTimetable(home.app, activeClassOf(current!));
  const held = heldLessons(programme!, begunSessions(await planned()), timetable);
  const days = held.get(first!.id)!.map(({ date }) => date);
  expect([days[0], days.at(-1)]).toEqual(['2026-09-14', '2026-09-25']);
  const shown = ['2026-09-14', '2026-09-18', '2026-09-21', '2026-09-25', '2026-09-28'].map((day) =>
    shownWeek(first!, held, day),
  );
  // Held from 14 to 25 September, the session moves on to the week of the 21st while that week
  // lasts. On the 28th its last day is past, so it goes back to the week in which it began.
  expect(shown).toEqual(['2026-09-14', '2026-09-14', '2026-09-21', '2026-09-21', '2026-09-14']);
});
