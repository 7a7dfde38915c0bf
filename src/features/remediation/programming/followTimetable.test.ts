/*
 * Follows the reading sessions of one class while its Tuesday lesson is first moved to the
 * afternoon and then removed from the personal timetable. The steps build on each other: the
 * second change meets a Tuesday session that has been marked as held in between.
 */
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { timetables, type TimetableLine } from '../../timetable';
import { editRecords, updateRecord } from '../module/moduleContext';
import { openClassModule } from '../module/openModule';
import { saveClassConfig } from '../records/classConfiguration';
import { listSessions } from '../records/sessions';
import { loadWeeklyProgramming } from './loadWeeklyProgramming';

test('a lesson that is moved in the timetable keeps its session; one that is gone gives its place back', async () => {
  const { app, phone, place } = await phoneWithClass({ level: 'CE1' });
  const context = await openClassModule(app, place.classId);
  const start = phone.clock.today();
  await editRecords(context, (editing) => saveClassConfig(editing, { start, schoolReturn: undefined }));
  const program = async () => {
    await loadWeeklyProgramming(app, context, 'lecture', { current: undefined });
    return (await listSessions(context, 'lecture')).map(({ donnees: { date, debut, source } }) => ({
      ...{ date, debut, place: source?.type === 'bibliotheque' && source.ordre },
    }));
  };
  const before = await program();
  // The number of sessions depends on the weekday on which the phone's clock starts, so only an
  // unbroken count from 1 is required.
  expect(before.map(({ place }) => place)).toEqual([1, 2, 3, 4, 5, 6].slice(0, before.length));

  const service = app.service(timetables);
  const [official] = await service.loadOfficialTimetables('CE1');
  // Each change starts from the official timetable and not from the previous change, so the second
  // one removes the lesson at its official time.
  const change = (day: string, changed: (line: TimetableLine) => TimetableLine[]) =>
    service.savePersonalTimetable({
      ...official!,
      jours: { ...official!.jours, [day]: official!.jours[day]!.flatMap(changed) },
    });
  const isReading = (line: TimetableLine) => 'activite' in line && line.activite === 'Lecture (Remédiation)';
  await change('MARDI', (line) => [isReading(line) ? { ...line, debut: '14H05', fin: '14H35' } : line]);
  // A date without a time is read as UTC, hence the UTC weekday; the local one could be a day off.
  const tuesdays = before.filter(({ date }) => new Date(date!).getUTCDay() === 2);
  expect(tuesdays.length).toBeGreaterThan(0);
  expect(await program()).toEqual(before.map((each) => (tuesdays.includes(each) ? { ...each, debut: '14H05' } : each)));

  const [first] = (await listSessions(context, 'lecture')).filter(({ donnees }) => donnees.debut === '14H05');
  await editRecords(context, (editing) =>
    updateRecord<'seance'>(editing, first!.id, { ...first!.donnees, statut: 'effectuee' }),
  );
  await change('MARDI', (line) => (isReading(line) ? [] : [line]));
  // The held Tuesday session keeps place 2, and only the planned one at place 5 is expected to go.
  expect((await program()).map(({ place }) => place)).toEqual([1, 2, 3, 4, 6]);
});
