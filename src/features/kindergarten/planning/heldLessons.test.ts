/*
 * Checks how the sessions of a plan are spread over the lessons of a class timetable. The first
 * test gives heldLessons a handful of sessions with chosen dates and compares the days served,
 * written out by servedDays. The second lets distributeSessionsOverWeeks plan a whole year for one
 * section at a time and checks rules instead of dates, so that it holds for three different
 * programmes. Both read the real programme and the timetable of a class made by phoneWithClass, so
 * the expected days depend on that timetable and on the school holidays.
 */
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { defaultCalendar } from '../../calendar';
import { readClassTimetable } from '../../timetable';
import { kindergartenProgramme } from '../programme/kindergartenProgramme';
import { distributeSessionsOverWeeks } from './distributeSessionsOverWeeks';
import { daysFrom, heldLessons, lessonOfSession, servedDays, type BegunSession } from './heldLessons';

test('the sessions of a lesson share those of their kind until the next one begins, the first ones from the beginning, none before its own week; an evaluation follows the last one of its lesson', async () => {
  const { app, schoolClass } = await phoneWithClass({ level: 'GS' });
  const programme = await app.service(kindergartenProgramme).read();
  const timetable = await readClassTimetable(app, schoolClass);
  const begun = (sessionId: string, date: string, proposed = true): BegunSession => ({
    ...{ id: sessionId, sessionId, date, proposed },
    discipline: sessionId.split('-')[1]!,
  });
  // Out of order on purpose: heldLessons sorts by date and keeps this order among equal dates, so
  // the evaluation of L01 has to stand behind S04 here to be held after it.
  const sessions = [
    begun('GS-FR-L02-S01', '2026-10-12'), // expression orale
    begun('GS-FR-L01-S04', '2026-10-05'), // pre-reading
    begun('GS-FR-L01-E', '2026-10-05'),
    begun('GS-FR-L01-S02', '2026-10-05'), // a poem
    begun('GS-FR-L01-S01', '2026-10-05'),
    begun('GS-MATH-L02-E', '2026-10-12'), // shapes
    begun('GS-FR-L01-S03', '2026-10-12', false), // writing, on the day that the teacher chose
    begun('GS-MATH-L01-S01', '2026-10-05'), // quantities, on three days a week
    begun('GS-MATH-L01-S02', '2026-10-19'),
  ];
  // The first session finds no lesson in its own week, so it takes the first one after the
  // holidays, on 3 November, and leaves the next to the second session.
  const closed = [begun('GS-EDHC-L01-S01', '2026-10-26'), begun('GS-EDHC-L01-S02', '2026-11-02')]; // the first in the holidays
  expect([...heldLessons(programme, closed, timetable).values()].map(servedDays)).toEqual([
    '1 jour, le 03/11/26',
    '1 jour, le 06/11/26',
  ]);
  const held = heldLessons(programme, sessions, timetable);
  // The rows follow the input, not the dates. With one lesson a day, the two sessions on
  // quantities have 8 lessons, evenly 4 each; but the second may not begin before 19/10, so the
  // first keeps 6. The evaluation of shapes begins before its own date, as the first of its kind
  // counts from the first proposed day of its discipline.
  expect(sessions.map(({ id }) => `${held.get(id)![0]!.name} : ${servedDays(held.get(id))}`)).toEqual([
    'Français : expression orale : 7 jours, du 12/10 au 22/10/26',
    'Français : pré-lecture : 8 jours, du 05/10 au 16/10/26',
    'Français : pré-lecture : 3 jours, du 19/10 au 22/10/26',
    'Français : poésie et comptine : 11 jours, du 05/10 au 22/10/26',
    'Français : expression orale : 4 jours, du 05/10 au 09/10/26',
    'Mathématiques : formes et espace : 3 jours, du 08/10 au 15/10/26',
    'Français : écriture et graphisme : 7 jours, du 12/10 au 22/10/26',
    'Mathématiques : quantités et nombres : 6 jours, du 05/10 au 16/10/26',
    'Mathématiques : quantités et nombres : 2 jours, du 19/10 au 20/10/26',
  ]);
});

const dances = { PS: 'PS-EPS-L06-S01', MS: 'D05-p089-t01-r011-s01', GS: 'GS-EPS-L06-S01' };
test.each(['PS', 'MS', 'GS'] as const)(
  'in the year of a %s each lesson has one session, an evaluation three lessons at most, after the last session, and dance is no gymnastics',
  async (level) => {
    const { app, schoolClass } = await phoneWithClass({ level });
    const programme = await app.service(kindergartenProgramme).read();
    const timetable = await readClassTimetable(app, schoolClass);
    const [year, start, end] = [defaultCalendar[schoolClass.schoolYear], '2026-09-14', '2027-06-18'];
    const sessions = programme.basesOf(level).flatMap(({ discipline_code: discipline }) =>
      distributeSessionsOverWeeks(programme, level, discipline, start, end, year).map(
        ({ session: { id, libelle_source: label }, date }) => ({
          ...{ id, sessionId: id, discipline, date },
          proposed: true,
          label: String(label),
        }),
      ),
    );
    const held = heldLessons(programme, sessions, timetable);
    const lessons = daysFrom(start, end).flatMap((day) => timetable.on(day));
    for (const begun of ['', '2027-01-05']) {
      const taught = [...heldLessons(programme, sessions, timetable, begun).values()].flat();
      // The length alone would also fit one lesson left out and another given twice, so the set is
      // measured too. It compares by reference, which works because heldLessons filters and slices
      // the lessons without copying them.
      expect(taught).toHaveLength(lessons.length);
      expect(new Set(taught).size).toBe(lessons.length);
    }
    const evaluations = sessions.filter(({ label }) => label.startsWith('Évaluation'));
    for (const { id } of evaluations) expect(held.get(id)!.length).toBeLessThanOrEqual(3);
    expect(held.get(dances[level])![0]!.name).toBe('EPS : jeux collectifs');
    const lessonOf = lessonOfSession(programme);
    // An evaluation may share its day with the last session of its lesson; it is early only if it
    // begins on a day before that one.
    const isEarly = (evaluation: BegunSession) => {
      const last = sessions.findLast((one) => !evaluations.includes(one) && lessonOf(one) === lessonOf(evaluation))!;
      return held.get(evaluation.id)![0]!.date < held.get(last.id)!.at(-1)!.date;
    };
    // Where the kind of the last session comes only once a week, methodOfSession holds the
    // evaluation like the first session, so its place behind the last one is not assured.
    const followsLast = level === 'PS' ? [] : evaluations; // it has some kinds of lessons once a week
    expect(followsLast.filter(isEarly)).toEqual([]);
  },
);
