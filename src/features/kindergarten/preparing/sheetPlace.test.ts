/*
 * Runs the plan of a discipline, the choice of its next session and the placing of a sheet against
 * the real programme and the timetable of a test class. Each test loads the home state, builds the
 * plan from it first, and hands that same plan to `nextSession` or `placeOfSheet`. The expected
 * ids and dates follow from the programme, the timetable and the default calendar together, so a
 * change to one of these can move them.
 */
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import { defaultCalendar } from '../../calendar';
import { readClassTimetable } from '../../timetable';
import { KindergartenHome, type HomeState } from '../home/KindergartenHome';
import { begunSessions, heldLessons, planBegan, servedDays } from '../planning/heldLessons';
import { emptySheet } from './sheetChoice';
import { nextSession, placeOfSheet, planOfDiscipline } from './sheetPlace';

const now = new Date('2026-10-05T17:30');

test('the next session of the plan has its day and its lessons, unless the teacher came from one or chose another day', async () => {
  const { app, schoolClass } = await phoneWithClass({ level: 'GS' });
  const home = new KindergartenHome(app, { discipline: 'FR' }, () => true);
  await home.load();
  const timetable = await readClassTimetable(app, schoolClass);
  const { schoolYear } = schoolClass;
  // The changes overlay the loaded state. A session given in `sheet` skips `nextSession`, as a
  // teacher's own choice does; otherwise the session found there is put into the sheet, because
  // `placeOfSheet` reads it from nowhere else.
  const prepared = (changes: Partial<HomeState>) => {
    const state = { ...home.state.value, programme: home.state.value.programme!, ...changes };
    const plan = planOfDiscipline({ ...state, schoolYear }, timetable, defaultCalendar, '2026-10-05');
    const sessionId = changes.sheet?.sessionId ?? nextSession(state, plan, '2026-10-05');
    const { date, served } = placeOfSheet({ ...state, sheet: { ...state.sheet, sessionId } }, plan, timetable, now);
    // The replacement keeps only what follows the last " : " in the lesson's name.
    return [sessionId, date, served[0]?.name.replace(/.* : /, ''), servedDays(served)];
  };
  const made = new Set(['GS-FR-L02-S01']);
  const taughtIn = timetable.on('2026-10-06').find(({ name }) => name.includes('expression'))!;
  // The sheet's own date goes before the plan's, so the lessons served are counted from 8 October.
  const sheet = { ...emptySheet, sessionId: 'GS-FR-L12-S02', date: '2026-10-08' };
  expect([{}, { made }, { taughtIn }, { sheet }].map(prepared)).toEqual([
    ['GS-FR-L02-S01', '2026-10-06', 'expression orale', '7 jours, du 06/10 au 16/10/26'],
    ['GS-FR-L02-S02', '2026-10-06', 'poésie et comptine', '10 jours, du 06/10 au 22/10/26'],
    ['GS-FR-L02-S01', '2026-10-06', 'expression orale', '7 jours, du 06/10 au 16/10/26'],
    ['GS-FR-L12-S02', '2026-10-08', 'poésie et comptine', '12 jours, du 08/10 au 05/11/26'],
  ]);
});

test('a class that begins in January begins with a lesson, though others are under way, and its plan says the same', async () => {
  const { app, schoolClass } = await phoneWithClass({ level: 'GS' });
  const home = new KindergartenHome(app, {}, () => true);
  await home.load();
  const timetable = await readClassTimetable(app, schoolClass);
  // Only the discipline differs between the rounds, so one loaded state serves all three.
  const first = ['FR', 'MATH', 'EPS'].map((discipline) => {
    const state = { ...home.state.value, programme: home.state.value.programme!, discipline };
    const { schoolYear } = schoolClass;
    // Nothing is planned yet, so the class begins on the day after this one, 4 January.
    const plan = planOfDiscipline({ ...state, schoolYear }, timetable, defaultCalendar, '2027-01-03');
    const next = nextSession(state, plan, '2027-01-03')!;
    // The proposed year is turned into the records of a stored plan, to be read back through
    // `begunSessions` and `planBegan`. Those must lead to the same lessons as the proposal did, or
    // a session would move once its plan is saved.
    const planned = plan.year.map(({ id, date }) => ({
      ...{ id, type: 'planification', cree_le: '2027-01-03T18:00:00Z' },
      donnees: { discipline, date, seance_id: id, proposee: true },
    })) as unknown as StoredRecord[];
    const shown = heldLessons(state.programme, begunSessions(planned), timetable, planBegan(planned));
    expect(shown.get(next)).toEqual(plan.held.get(next));
    return `${next} : ${servedDays(plan.held.get(next))}`;
  });
  expect(first).toEqual([
    'GS-FR-L06-S01 : 16 jours, du 04/01 au 29/01/27',
    'GS-MATH-L05-S01 : 5 jours, du 04/01 au 12/01/27',
    'GS-EPS-L05-S01 : 6 jours, du 04/01 au 21/01/27',
  ]);
});

test('a sheet is never longer than the lessons that it is for', async () => {
  const { app, schoolClass } = await phoneWithClass({ level: 'GS' });
  const home = new KindergartenHome(app, { discipline: 'MATH' }, () => true);
  await home.load();
  const timetable = await readClassTimetable(app, schoolClass);
  const state = { ...home.state.value, programme: home.state.value.programme! };
  // Planning from mid-September puts the start before both dates below. `placeOfSheet` keeps to
  // the planned lessons only where the last of them is not before that start.
  const plan = planOfDiscipline(
    { ...state, schoolYear: schoolClass.schoolYear },
    timetable,
    defaultCalendar,
    '2026-09-14',
  );
  // The result is the smallest of the guide's minutes and those of each lesson still served. From
  // 28 September the Monday lesson counts, so min(45, 30) is 30; from 2 October only the Friday is
  // left.
  const minutesFrom = (date: string) =>
    placeOfSheet({ ...state, sheet: { ...emptySheet, sessionId: 'GS-MATH-L01-S02', date } }, plan, timetable, now)
      .minutes;
  // The guide has 45 minutes; on Mondays the lesson ends after 30. Friday is the last day of the session.
  expect(['2026-09-28', '2026-10-02'].map(minutesFrom)).toEqual(['30', '45']);
});

test('who has made no sheet for a while is offered the lesson under way, not its evaluation', async () => {
  const { app, schoolClass } = await phoneWithClass({ level: 'MS' });
  const home = new KindergartenHome(app, { discipline: 'FR' }, () => true);
  await home.load();
  const timetable = await readClassTimetable(app, schoolClass);
  // The only sheet dates from September, while the plan is drawn up in March.
  const records = [
    { type: 'fiche', cree_le: '2026-09-20', donnees: { date: '2026-09-20' } },
  ] as unknown as StoredRecord[];
  const state = { ...home.state.value, programme: home.state.value.programme!, records };
  const plan = planOfDiscipline(
    { ...state, schoolYear: schoolClass.schoolYear },
    timetable,
    defaultCalendar,
    '2027-03-02',
  );
  // With `taughtIn` set, sessions are judged from that lesson's day and not from 2 March, and only
  // those whose first lesson is of the same kind are possible, the earliest first.
  const offered = (day: string, made: readonly string[] = []) => {
    const taughtIn = timetable.on(day).find(({ name }) => name.includes('lecture'))!;
    return nextSession({ ...state, made: new Set(made), taughtIn }, plan, '2027-03-02');
  };
  const lesson = 'MS-FR-L08-S04';
  const [held, evaluated] = [lesson, 'MS-FR-L08-E'].map((id) => plan.held.get(id)!.map(({ date }) => date));
  const last = held!.at(-1)!;
  // An evaluation that still lies ahead gives way to a possible session of its lesson while none
  // of that lesson is begun. Once the lesson is in `made`, the evaluation stands. On its own first
  // day it is no longer ahead, so it stands even with nothing made.
  expect([offered(last), offered(last, [lesson]), offered(evaluated![0]!)]).toEqual([
    lesson,
    'MS-FR-L08-E',
    'MS-FR-L08-E',
  ]);
});
