/*
 * Checks how a timetable's remediation lessons become numbered weeks and slots, and how the
 * sessions held in them reach the class journal. The first test calls `moduleWeekNumber` alone
 * with plain dates. The other two set up a phone with a class, store a class configuration and
 * sessions through `editRecords`, and then compare what `addRemediationSessions` makes of a weekly
 * plan. Each session is created first and then updated to `effectuee` before the filled plan is
 * read.
 */
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { defaultCalendar } from '../../calendar';
import { editRecords, updateRecord } from '../module/moduleContext';
import { openClassModule } from '../module/openModule';
import { saveClassConfig } from '../records/classConfiguration';
import { createSession } from '../records/sessions';
import { cpSheetModels } from '../sessions/cpSupportSheet';
import { saveSlotSheet } from '../sessions/openSlotSheet';
import { loadTimetableContext } from './loadTimetableContext';
import { moduleWeekNumber, remediationSlots, slotKey } from './slots';
import { addRemediationSessions } from './sessionsInJournal';

const calendar = defaultCalendar['2026-2027'];

test('weeks are counted from the return of the class, with the holidays of the calendar where it is known', () => {
  const week = (date: string, given: Partial<Parameters<typeof moduleWeekNumber>[0]>) =>
    moduleWeekNumber({ calendar, schoolReturn: undefined, ...given }, date);
  expect(week('2026-11-02', {})).toBe(7);
  // From Monday 21 September to 2 November is 42 days, which plain counting would make week 42 / 7
  // + 1 = 7. The calendar leaves out the holidays, hence 6.
  expect(week('2026-11-02', { schoolReturn: '2026-09-21' })).toBe(6);
  expect(week('2026-10-27', {})).toBeUndefined();
  // Without a calendar the count starts on the Monday of the return week: 24 September goes back
  // to the 21st. The 20th is then day -1 and has no week, the 21st is day 0 in week 1, and 2
  // November is day 42 in week 7.
  const alone = { calendar: undefined, schoolReturn: '2026-09-24' };
  expect([week('2026-09-20', alone), week('2026-09-21', alone), week('2026-11-02', alone)]).toEqual([undefined, 1, 7]);
  expect(week('2026-11-02', { calendar: undefined })).toBeUndefined();
});

test('the slots of a week are the timetable’s remediation lessons', async () => {
  const { app, place } = await phoneWithClass({ level: 'CE1' });
  const context = await openClassModule(app, place.classId);
  const slots = remediationSlots(await loadTimetableContext(app, context), '2026-10-05', '2026-10-11');
  // Slots come by date, then in the order of the timetable. Friday is `partage` because its lesson
  // does not have exactly one subject and CE1 is not a preparatory level.
  expect(slots.map(({ date, discipline }) => `${date} ${discipline}`)).toEqual([
    '2026-10-05 lecture',
    '2026-10-05 mathematiques',
    '2026-10-06 lecture',
    '2026-10-06 mathematiques',
    '2026-10-08 lecture',
    '2026-10-08 mathematiques',
    '2026-10-09 partage',
  ]);
  expect(slotKey(slots[0]!)).toBe(`2026-10-05|${slots[0]!.startTime}|Lecture (Remédiation)`);

  const plan = {
    week: 4,
    days: [
      {
        name: 'Lundi',
        cells: {
          lecture: [
            { label: 'Lecture', text: 'Ami' },
            { label: 'Remédiation', text: '' },
          ],
        },
      },
    ],
  };
  // With no session stored yet, the very same plan object must come back, not a copy.
  expect(await addRemediationSessions(app, plan, { ...place, level: 'CE1' })).toBe(plan);
  const source = (ordre: number) => ({ type: 'bibliotheque', ordre, id: 'x' }) as const;
  await editRecords(context, async (editing) => {
    await saveClassConfig(editing, { start: '2026-10-05', schoolReturn: undefined });
    // The third slot falls on Tuesday, a day the plan lacks, so Monday's cells must show only the
    // first two sessions.
    for (const [index, slot] of [slots[0]!, slots[1]!, slots[2]!].entries()) {
      const { date, startTime: start, endTime: end, discipline } = slot;
      const { id, donnees } = await createSession(editing, {
        ...{ discipline, slotKey: slotKey(slot), date, start, end, sharedFriday: false, schoolWeek: 5 }, // before holidays were published
        source: source(index + 1),
      });
      await updateRecord<'seance'>(editing, id, { ...donnees, statut: 'effectuee' });
      if (discipline === 'mathematiques') await saveSlotSheet(editing, id);
    }
  });
  expect(await addRemediationSessions(app, plan, { ...place, level: 'CE1', schoolYear: '2027-2028' })).toEqual(plan);
  // The sessions were stored with school week 5 but appear in the plan of week 4, because an
  // unconfirmed week is worked out again from the calendar. The empty `Remédiation` entry is
  // filled in place, while the missing `maths` cell is created with the word in its text.
  expect((await addRemediationSessions(app, plan, { ...place, level: 'CE1' })).days[0]!.cells).toEqual({
    lecture: [
      { label: 'Lecture', text: 'Ami' },
      { label: 'Remédiation', text: 'PNAPAS – séance 1' },
    ],
    maths: [{ label: 'Mathématiques', text: 'Remédiation PNAPAS – séance 2' }],
  });
  const twin = { classId: 'CLS-twin', level: 'CE1', schoolYear: '2026-2027' };
  expect(await addRemediationSessions(app, plan, twin)).toBe(plan); // each class has its own journal
});

test('the journal of a CP names what was done in its support', async () => {
  const { app, place } = await phoneWithClass({ level: 'CP1' });
  const context = await openClassModule(app, place.classId);
  const model = cpSheetModels(context.guide, 'CP1', 'lecture_ecriture')[0]!;
  await editRecords(context, async (editing) => {
    await saveClassConfig(editing, { start: '2026-10-05', schoolReturn: undefined });
    // The slot key `x` matches no lesson: the session must reach Monday's journal through its
    // date.
    const { id, donnees } = await createSession(editing, {
      ...{ discipline: 'lecture_ecriture', slotKey: 'x', date: '2026-10-05', start: '10H15', end: '10H45' },
      ...{ sharedFriday: false, schoolWeek: 4, source: { type: 'fiche_cp', fiche_modele_id: model.id } },
    });
    await updateRecord<'seance'>(editing, id, { ...donnees, statut: 'effectuee' });
  });
  const plan = { week: 4, days: [{ name: 'Lundi', cells: {} as Record<string, { label: string; text: string }[]> }] };
  const { days } = await addRemediationSessions(app, plan, { ...place, level: 'CP1' });
  // A session drawn from a CP sheet is named by the title of that sheet instead of a session
  // number, and `lecture_ecriture` goes into the `lecture` cell.
  expect(days[0]!.cells['lecture']![0]!.text).toBe(`Soutien PNAPAS – ${model.titre}`);
});
