/*
 * Plays through the programming of a class as a teacher meets it, day after day, and checks which
 * session of the guide stands in which lesson. Most tests open the programming once to have it
 * filled, change one thing, such as an outcome, a holiday, the timetable or the clock, and open it
 * again. The result is compared as one line of text with day and place. What matters throughout is
 * which sessions may move, which must stay, and whether prepared plans and corrected sheets go
 * along with them.
 */
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import type { Day } from '../../../core/clock';
import { daysBetween } from '../../../core/days';
import type { Level } from '../../../core/levels';
import { noteStart } from '../../../data/surelyPast';
import { defaultCalendar } from '../../calendar';
import { routes } from '../../../routes';
import { openedRegisters } from '../../register/registerEntry';
import { timetables, type TimetableLine } from '../../timetable';
import type { Session } from '../module/contents';
import { keptCorrections } from '../../sheets';
import { editRecords, updateRecord, type ModuleEditing } from '../module/moduleContext';
import { openClassModule } from '../module/openModule';
import { saveRemediationOrganisation } from '../organisation/organisation';
import { addLine } from '../plan/planChanges';
import { saveSessionPlan, saveWeekObjectives } from '../plan/saveSessionPlan';
import { loadWeekPlan } from '../plan/weekPlan';
import { saveClassConfig } from '../records/classConfiguration';
import { createSession, findSheetOf, listSessions, type SessionRecord } from '../records/sessions';
import { openLessonSession } from '../sessions/openLessonSession';
import { saveSlotSheet } from '../sessions/openSlotSheet';
import { loadTimetableContext } from '../weeks/loadTimetableContext';
import { remediationSlots } from '../weeks/slots';
import { loadWeeklyProgramming } from './loadWeeklyProgramming';
import { sessionInSlot } from './planPlaces';
import { placeSessions } from './placeSessions';
import { shownSlots } from './shownSlots';
import { programSlot } from './slotActions';

/** A class with the timetable of the application: reading on Monday, Tuesday and Thursday, at 10H15. */
async function programmedClass({ level = 'CE1' as Level, start = '2026-10-05', discipline = 'lecture' } = {}) {
  const { app, phone, backend, place, schoolClass } = await phoneWithClass({ level });
  // The executor of a promise runs at once, so `publish` is set before anything can call it. The
  // first request for the school calendar is answered only after that call, which lets a test
  // decide when new holidays arrive.
  let publish!: () => void;
  const published = new Promise<void>((resolve) => (publish = resolve));
  backend.trouble.once((handle) => published.then(handle), 'GET /calendrier-scolaire');
  const context = await openClassModule(app, place.classId);
  // The date of return is left open, so weeks are counted without a return chosen by the teacher.
  const chooseStart = (day: Day) =>
    editRecords(context, (editing) => saveClassConfig(editing, { start: day, schoolReturn: undefined }));
  await chooseStart(start);

  // Opening also places sessions, as no unsaved work is reported. The next helper only reads, so a
  // test can look at the records without changing them.
  const open = () => loadWeeklyProgramming(app, context, discipline);
  const sessions = () => listSessions(context, discipline);
  /** The session of a day of October. */
  const of = async (day: string): Promise<SessionRecord> =>
    (await sessions()).find(({ donnees }) => donnees.date === `2026-10-${day}`)!;
  return {
    ...{ app, context, schoolClass, open, sessions, of, chooseStart },
    /** `05:1 06:2`, as the teacher finds it. */
    planned: async () => {
      // Placement runs before the records are read, so each call can change them. The text has the
      // day without its month, which is why `22:1 02:2` goes from October into November.
      await open();
      const all = await sessions();
      return all
        .map(({ donnees: { date, source } }) => `${date!.slice(8)}:${source?.type === 'bibliotheque' && source.ordre}`)
        .join(' ');
    },
    mark: async (day: string, statut: Session['statut']) => {
      const { id, donnees } = await of(day);
      await editRecords(context, (editing) => updateRecord<'seance'>(editing, id, { ...donnees, statut }));
    },
    look: async (day: string) => {
      // Makes or renews the sheet of that day's session and answers the sheet's id, but corrects
      // nothing in it. This is what counts as having only looked at it.
      const { id } = await of(day);
      return editRecords(context, (editing) => saveSlotSheet(editing, id));
    },
    // Adds a line to the session's own plan, which makes it prepared work.
    prepare: async (day: string) => saveSessionPlan(context, (await of(day)).id, addLine({ activites: 'Chanter' })),
    giveSlot: async (day: string) => {
      // Takes the first remediation slot of the day; on a Friday this is the shared one.
      const [slot] = remediationSlots(await loadTimetableContext(app, context), `2026-10-${day}`, `2026-10-${day}`);
      return placeSessions(app, context, { given: { slot: slot!, discipline } });
    },
    wait: (hours: number) => phone.clock.advance(hours * 3_600_000),
    // Moves by whole days, so the time of day stays the same. An earlier day gives a negative
    // step, which sets the clock back.
    goTo: (day: Day) => phone.clock.advance(daysBetween(phone.clock.today(), day) * 86_400_000),
    /** They reach the phone while the programming is open. */
    publishHolidays: async (debut: Day, fin: Day) => {
      // The new holiday is added to those the year already has. The content has to be replaced
      // before the held answer is released, and the counter read before that too, or its rise
      // could be missed.
      const year = defaultCalendar['2026-2027']!;
      const conges = [...year.conges, { nom: 'Fête', debut, fin }];
      backend.content = { ...backend.content, calendar: { '2026-2027': { ...year, conges } } };
      const changes = context.changes.value;
      publish();
      await expect.poll(() => context.changes.value).toBe(changes + 1);
    },
    /** The teacher changes the reading lessons of a day of the week. */
    changeLessons: async (day: string, changed: (line: TimetableLine) => TimetableLine[]) => {
      // Starts from the official timetable on each call, so a new change replaces the one before.
      // Changing Thursday, for instance, puts Tuesday back at its official time.
      const service = app.service(timetables);
      const [official] = await service.loadOfficialTimetables(level);
      const isReading = (line: TimetableLine) => 'activite' in line && line.activite === 'Lecture (Remédiation)';
      const lines = official!.jours[day]!.flatMap((line) => (isReading(line) ? changed(line) : [line]));
      await service.savePersonalTimetable({ ...official!, jours: { ...official!.jours, [day]: lines } });
    },
  };
}
/**
 * What a class has after its first opening: three reading lessons a week from Monday 5 October,
 * filled with places 1 to 6.
 */
const twoWeeks = '05:1 06:2 08:3 12:4 13:5 15:6';

test('this week and the next are filled, and nothing changes until something has', async () => {
  const { app, planned, context, chooseStart, sessions } = await programmedClass({ start: '2026-10-26' });
  // The two weeks in reach end on 18 October, before the start on the 26th.
  expect(await planned()).toBe('');
  await chooseStart('2026-10-05');
  expect(await planned()).toBe(twoWeeks);
  const changes = context.changes.value;
  // The counter is read after the second opening has finished. An opening with nothing to place
  // must write nothing, or everything that watches the records would be stirred for no reason.
  expect([await planned(), context.changes.value]).toEqual([twoWeeks, changes]);
  expect((await sessions())[0]!.donnees).toMatchObject({ debut: '10H15', semaine_scolaire: 4, statut: 'prevue' });
  // With no official timetable to read, the sessions must stay and not be taken for lessons that
  // have gone.
  app.service(timetables).loadOfficialTimetables = () => Promise.resolve([]); // published without this level
  expect(await planned()).toBe(twoWeeks);
});

test('on the last evening before the holidays, the first week after them is filled', async () => {
  const { planned, goTo } = await programmedClass({ start: '2026-10-22' });
  await goTo('2026-10-22');
  // The week after 22 October is a holiday. Filling therefore reaches on to the next week with
  // classes, where 2, 3 and 5 November take places 2 to 4.
  expect(await planned()).toBe('22:1 02:2 03:3 05:4');
});

test('what was not held comes next, with what was prepared for it, and the others move on', async () => {
  const { planned, mark, prepare, goTo, of } = await programmedClass();
  await planned();
  await prepare('06');
  await goTo('2026-10-07');
  await mark('05', 'effectuee');
  await mark('06', 'non_realisee');
  // Place 2 was not held on the 6th, so it returns on the 8th and each later session moves on by
  // one lesson. The 6th keeps its record of what did not take place.
  expect(await planned()).toBe('05:1 06:2 08:2 12:3 13:4 15:5');
  expect((await of('08')).donnees.plan).toEqual((await of('06')).donnees.plan);
  // Once the session is planned again, the repeat on the 8th has no reason left. The old order
  // returns, and the copied plan must go from the 8th.
  await mark('06', 'prevue'); // a slip of the finger
  expect(await planned()).toBe(twoWeeks);
  expect((await of('08')).donnees.plan).toBeUndefined();
});

test.each([
  ['saved', true],
  ['typed when the phone ended the application', false],
])(
  'what the teacher has prepared stays, also a correction that was %s; what was only looked at moves, and its sheet is made again',
  async (_, isSaved) => {
    const { app, planned, prepare, look, giveSlot, of, context } = await programmedClass();
    await planned();
    await look('12');
    await prepare('13');
    await look('15');
    const sheet = await findSheetOf(context, await of('15'));
    const modifications = { en_tete: { Theme: 'Lire' } };
    // Both ways of keeping a correction must protect the session. The second leaves the record as
    // it is and stores the typed text apart, as if saving had never been reached.
    if (isSaved)
      await editRecords(context, (editing) =>
        updateRecord<'fiche'>(editing, sheet!.id, { ...sheet!.donnees, modifications }),
      );
    else await keptCorrections(app.platform, sheet!.id).keep(JSON.stringify(modifications));
    await giveSlot('09');
    // Friday takes place 4. The sessions of the 13th and 15th hold prepared work and keep 5 and 6,
    // so the one on the 12th, only looked at, skips both and gets 7.
    expect(await planned()).toBe('05:1 06:2 08:3 09:4 12:7 13:5 15:6');
    // The sheet made before showed place 4. Looking again must give a sheet for the new session,
    // not the earlier one.
    const again = await look('12');
    expect(JSON.stringify(await context.records.getRecord(again))).toContain('7/108');
  },
);

test('a shared Friday gets the next session, and so does a day that is filled later', async () => {
  const { planned, giveSlot, mark, chooseStart } = await programmedClass({ start: '2026-10-06' });
  await planned();
  await mark('13', 'effectuee');
  const { created } = await giveSlot('09');
  expect(created).toHaveLength(1);
  // Friday takes place 3, which the 12th had. The held session keeps 4, so the 12th goes on to 5
  // and the 15th to 6.
  expect(await planned()).toBe('06:1 08:2 09:3 12:5 13:4 15:6');
  // With a later start, the planned sessions before it give back their places. The 12th gets 1,
  // the held 13th keeps 4 and the 15th gets 2.
  await chooseStart('2026-10-12');
  expect(await planned()).toBe('12:1 13:4 15:2');
});

test('a lesson of the past that was given by mistake leaves all as it was', async () => {
  const { app, context, planned, goTo } = await programmedClass();
  await planned();
  await goTo('2026-10-14');
  const before = await planned();
  const [friday] = remediationSlots(await loadTimetableContext(app, context), '2026-10-09', '2026-10-09');
  await programSlot(app, { context, discipline: 'lecture' }, friday!);
  // Nothing has been marked, so the sessions of the 12th and 13th move on as well, although their
  // days are past.
  expect(await planned()).toBe('05:1 06:2 08:3 09:4 12:5 13:6 15:7 19:8 20:9 22:10');
  // Takes up what the message on screen offers, which has to bring back the former places of all
  // the sessions, not just empty the Friday.
  await app.navigator.messages.act();
  expect(await planned()).toBe(before);
});

test('holidays that are published late give the sessions their turn again, and the weeks their number', async () => {
  const { app, context, planned, publishHolidays, look, goTo, sessions, giveSlot } = await programmedClass();
  await planned();
  await giveSlot('16');
  await look('12');
  await publishHolidays('2026-10-12', '2026-10-16');
  // The last argument says that the teacher is writing, so placement is skipped. All seven
  // sessions, six from the filling and one on Friday the 16th, are still there although their week
  // is now closed.
  await loadWeeklyProgramming(app, context, 'lecture', true);
  expect(await sessions()).toHaveLength(7);
  // The closed week drops out and the following one counts as next, so places 4 to 6 go to the
  // 19th, 20th and 22nd.
  expect(await planned()).toBe('05:1 06:2 08:3 19:4 20:5 22:6');
  await goTo('2026-10-19');
  expect(await planned()).toBe('05:1 06:2 08:3 19:4 20:5 22:6 02:7 03:8 05:9');
  // Weeks without class get no number: the 19th is in week 5, as the 12th was before, and 2
  // November is in week 6.
  expect((await sessions()).map(({ donnees }) => donnees.semaine_scolaire)).toEqual([4, 4, 4, 5, 5, 5, 6, 6, 6]);
  // A slot given by hand is kept even on a closed day. It takes place 4, and the sessions after it
  // move on by one.
  await giveSlot('16'); // the class meets all the same
  expect(await planned()).toBe('05:1 06:2 08:3 16:4 19:5 20:6 22:7 02:8 03:9 05:10');
});

test('what was prepared for a day that has no class any more comes behind it, with its objectives', async () => {
  const { app, context, schoolClass, planned, prepare, publishHolidays, goTo, of } = await programmedClass();
  await planned();
  await prepare('13');
  const { plan } = (await of('13')).donnees;
  const objectivesOf = async (monday: Day) =>
    (await loadWeekPlan(context, 'lecture', monday))?.objectives[0]!.weekObjective;
  // Objectives are kept for a week of the progression as well as for a Monday, and the test
  // follows them when that week is taught later.
  const second = { discipline: 'lecture', week: 2, monday: '2026-10-12' };
  await editRecords(context, (editing) =>
    saveWeekObjectives(editing, second, 'LEC-GT1', { mois: '', semaine: 'Lire en riant.' }),
  );
  expect(await objectivesOf('2026-10-12')).toBe('Lire en riant.');
  await publishHolidays('2026-10-12', '2026-10-16');
  await goTo('2026-10-19');
  expect(await planned()).toBe('05:1 06:2 08:3 19:4 20:5 22:6 02:7 03:8 05:9');
  // Place 5 went from the 13th to the 20th, and the prepared plan has to be found with it.
  expect((await of('20')).donnees.plan).toEqual(plan);
  expect(await objectivesOf('2026-10-19')).toBe('Lire en riant.');

  const register = app.service(openedRegisters)(schoolClass);
  await register.load();
  // A single day closed in the class register must have the same effect as a published holiday:
  // place 5 and its plan go on to the 22nd.
  await register.applyDayType('2026-10-20', 'ferie');
  expect(await planned()).toBe('05:1 06:2 08:3 19:4 22:5 02:6 03:7 05:8');
  expect((await of('22')).donnees.plan).toEqual(plan);
});

test('a sheet that was corrected goes along when its day is closed afterwards, and is never lost', async () => {
  const { app, context, planned, look, publishHolidays, goTo, of } = await programmedClass();
  await planned();
  const modifications = { en_tete: { Theme: 'Les sons de mon village' } };
  const sheet = (await context.records.getRecord(await look('15')))!;
  await editRecords(context, (editing) =>
    updateRecord<'fiche'>(editing, sheet.id, { ...sheet.donnees, modifications }),
  );
  await publishHolidays('2026-10-15', '2026-10-16');
  // Nothing is to be filled here, and the two weeks in reach have no later lesson. The corrected
  // sheet therefore has to stay with its session on the closed day until a lesson can take it.
  await placeSessions(app, context); // as from another discipline: no lesson is there to take it
  expect((await findSheetOf(context, await of('15')))!.donnees).toMatchObject({ modifications });
  await goTo('2026-10-12');
  expect(await planned()).toBe('05:1 06:2 08:3 12:4 13:5 19:6 20:7 22:8');
  // The correction is kept while the sheet's own content is brought up to date with its new day.
  expect((await findSheetOf(context, await of('19')))!.donnees).toMatchObject({
    modifications,
    contenu: { en_tete: { Date: '19/10/26' } },
  });
});

test('a class misses nothing where holidays are published that are under way', async () => {
  const { planned, publishHolidays, goTo, mark } = await programmedClass();
  await planned();
  await publishHolidays('2026-10-12', '2026-10-16');
  await goTo('2026-10-14');
  // The 12th and 13th were over before the holidays became known, so they keep places 4 and 5.
  // Only the 15th, still to come, gives its session to the 19th.
  expect(await planned()).toBe('05:1 06:2 08:3 12:4 13:5 19:6 20:7 22:8');
  await goTo('2026-10-19');
  await mark('13', 'effectuee'); // all the same
  // Marked as held, the 13th keeps place 5. The unmarked session of the 12th now counts as missed,
  // so place 4 comes back on the 19th, ahead of 6.
  expect(await planned()).toBe('05:1 06:2 08:3 13:5 19:4 20:6 22:7 02:8 03:9 05:10');
});

test('a sheet that is opened from the day of the class is that of the session whose turn it is', async () => {
  const { app, context, planned, publishHolidays, goTo, of } = await programmedClass();
  await planned();
  await publishHolidays('2026-10-08', '2026-10-08');
  await goTo('2026-10-12');
  const lesson = { date: '2026-10-12', start: '10H15', name: 'Lecture (Remédiation)' };
  // The call is not awaited; the test polls the record until the effect shows. With the 8th
  // closed, the lesson of the 12th must open place 3 and not the 4 that stood there before.
  void openLessonSession(app, context.place.classroom_id, lesson);
  await expect
    .poll(async () => (await of('12')).donnees)
    .toMatchObject({ source: { ordre: 3 }, fiche_id: expect.stringMatching(/^PN-/) as string });
});

test('a lesson for which the teacher chooses what is done leads to the programming of the week', async () => {
  const { app, schoolClass } = await programmedClass({ level: 'CP1', discipline: 'lecture_ecriture' });
  const lesson = { date: '2026-10-06', start: '10H45', name: 'Pré-lecture (Activités de soutien)' };
  // For CP support no session is chosen in advance, so there is none to open, and the screen where
  // one can be chosen has to appear.
  void openLessonSession(app, schoolClass.classId, lesson, 'lecture_ecriture');
  await expect.poll(() => app.navigator.holds(routes.remediationProgramming)).toBe(true);
});

test('sessions follow their lesson in the timetable; where it is gone, only what was prepared stays', async () => {
  const { app, planned, changeLessons, look, prepare, of, goTo, open, giveSlot } = await programmedClass();
  await planned();
  const later = (line: TimetableLine) => [{ ...line, debut: '14H05', fin: '14H50' } as TimetableLine];
  // The same lesson appears twice at the new time. Each session must still be found once, and the
  // second line must not draw in another session.
  await changeLessons('MARDI', (line) => [...later(line), ...later(line)]); // entered twice by mistake
  expect(await planned()).toBe(twoWeeks);
  expect((await of('13')).donnees).toMatchObject({ debut: '14H05', fin: '14H50' });
  await look('08');
  await prepare('15');
  await changeLessons('JEUDI', () => []);
  // The session of the 8th was only looked at, so it goes and place 3 passes to the 12th. The
  // prepared one on the 15th keeps place 6 although its lesson is gone.
  expect(await planned()).toBe('05:1 06:2 12:3 13:4 15:6');

  // a week that is over is shown as it was held
  await goTo('2026-10-19');
  // Thursday is back in the timetable from here on, as this change starts from the official one.
  // The 8th therefore shows a lesson without a session, while the past Monday keeps the time it
  // was held at, 10H15 and not 14H05.
  await changeLessons('LUNDI', later);
  const shown = shownSlots(await open(), '2026-10-05').filter(({ slot }) => slot.discipline === 'lecture');
  expect(shown.map(({ slot, session }) => `${slot.date.slice(8)} ${slot.startTime} ${!!session}`)).toEqual([
    '05 10H15 true',
    '06 10H15 true',
    '08 10H15 false',
  ]);
  // and stays so, whatever the timetable says by then
  await changeLessons('LUNDI', () => []);
  await giveSlot('08');
  // No Monday lesson is left, so the 19th and 2 November stay empty. The past Mondays keep their
  // sessions, and the 8th takes back place 3.
  expect(await planned()).toBe('05:1 06:2 08:3 12:4 13:5 15:6 20:7 22:8 03:9 05:10');
  await noteStart(app.platform);
  // The first date lies before all the sessions, the second outside the school year. With the
  // clock set back like this, nothing may be moved, withdrawn or added.
  for (const day of ['2026-10-01', '2020-01-01']) {
    await goTo(day); // the battery was empty, and the phone has lost its date
    expect(await planned()).toBe('05:1 06:2 08:3 12:4 13:5 15:6 20:7 22:8 03:9 05:10');
  }
});

test('another organisation has its own sessions; what was prepared for the former one stays', async () => {
  const { app, context, planned, prepare, of, mark } = await programmedClass();
  await planned();
  await mark('05', 'effectuee');
  await prepare('08');
  const organise = (editing: ModuleEditing) => saveRemediationOrganisation(editing, 'lecture', 'LEC-N2');
  // The new organisation is handed over to be saved as part of the placement. The sessions of the
  // 6th, 12th, 13th and 15th change, which makes four; the held one and the prepared one do not.
  expect((await placeSessions(app, context, {}, organise)).moved).toBe(4);
  // Places are counted per group, so the 3 of the 8th and the 3 of the 13th are different
  // sessions.
  expect(await planned()).toBe('05:1 06:1 08:3 12:2 13:3 15:4');
  expect((await of('06')).donnees.source).toMatchObject({ groupe_niveau: 'LEC-N2', automatique: true });
  expect((await of('08')).donnees.source).not.toHaveProperty('groupe_niveau');
});

test('nothing is planned after the end of the class’s own school year', async () => {
  const { planned, goTo, sessions, context, app } = await programmedClass({ start: '2027-07-19' });
  await goTo('2027-07-19');
  await planned();
  const last = (await sessions()).at(-1)!.donnees.date;
  expect(last).toBe('2027-07-29');
  // The clock now stands after the class's school year. The session created below lies there too
  // and is marked as placed automatically, so opening the programming has to withdraw it and leave
  // 29 July as the last day.
  await goTo('2027-10-04');
  // as an earlier version left it
  const slot = { date: '2027-10-05', startTime: '10H15', endTime: '10H45', discipline: 'lecture' } as const;
  const source = { type: 'bibliotheque', ordre: 7, id: 'x', automatique: true } as const;
  const offer = { slot: { ...slot, subjectLabel: 'Lecture (Remédiation)', weekNumber: 56 }, discipline: 'lecture' };
  await editRecords(context, (editing) => createSession(editing, sessionInSlot(offer, source)));
  await loadWeeklyProgramming(app, context, 'lecture');
  expect((await sessions()).at(-1)!.donnees.date).toBe(last);
});

test('in CP the teacher chooses', async () => {
  const { planned } = await programmedClass({ level: 'CP1', discipline: 'lecture_ecriture' });
  // Opening fills nothing here, even though the class has lessons and a start.
  expect(await planned()).toBe('');
});

test('who begins on the evening of a day with a lesson finds the first session in the next lesson', async () => {
  const { wait, planned } = await programmedClass();
  // Eleven hours on, the lesson of the 5th is over, so place 1 goes to the 6th. Only the beginning
  // of the line is checked.
  await wait(11);
  expect(await planned()).toMatch(/^06:1 08:2 /);
});
