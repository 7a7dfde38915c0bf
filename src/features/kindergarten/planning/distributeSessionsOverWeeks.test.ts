/*
 * Checks in which order the sessions of a lesson are taught, how they are spread over the weeks,
 * and which period is proposed for a school year. Most tests build a tiny programme with
 * `programmeOf` and compare weeks or dates worked out by hand. The last one reads the real
 * programme from the assets and compares the whole plan with its printed progression, so it needs
 * the project root as working directory.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { defaultCalendar } from '../../calendar';
import { sessionsOfLesson } from '../programme/sessionsOfLesson';
import { KindergartenReferential, type NamedSession, type ProgrammeBase } from '../programme/programme';
import { distributeSessionsOverWeeks } from './distributeSessionsOverWeeks';
import { guideProgression } from './guideProgression';
import { proposedPeriod } from './proposedPeriod';

/**
 * A programme with a single base. Sessions get the identifiers s0, s1 and so on, the labels S1, S2
 * and so on, and lesson L, unless the given fields replace them.
 */
function programmeOf(
  sessions: readonly Partial<NamedSession>[],
  { section = 'PS', discipline_code = 'FR', lessons = ['L'], proposed = [] as string[] } = {},
) {
  const base = {
    ...{ section, discipline_code, discipline: '' },
    lecons: lessons.map((id) => ({ id, titre_source: id })),
    seances_explicitement_nommees: sessions.map((session, index) => ({
      ...{ id: `s${index}`, lecon_id: 'L', libelle_source: `S${index + 1}` },
      ...session,
    })),
  };
  // Each sheet ties a named session to lesson M too, which is how a test gets a session that
  // belongs to two lessons.
  const fiches = proposed.map((seance_id) => ({
    seance_id,
    niveau: section,
    discipline: discipline_code,
    lecon_id: 'M',
  }));
  return new KindergartenReferential({ referentiel: { bases: [base] }, propositions: { fiches } });
}
const labelled = (labels: readonly string[]) => labels.map((libelle_source) => ({ libelle_source }));
const monday = '2026-10-05';

// Numbers are compared as numbers, so 9 comes before 10, and a single evaluation goes last. A
// session without a number, a repeated number or a second evaluation leaves the list in its given
// order.
test.each([
  [['S2', 'Évaluation : les sons', 's 1'], 's 1, S2, Évaluation : les sons'],
  [['Séance 10', 'Séance d’évaluation', 'Séance 9'], 'Séance 9, Séance 10, Séance d’évaluation'],
  [['S2', 'Séance', 'S1'], 'S2, Séance, S1'],
  [['S2', 'S2', 'S1'], 'S2, S2, S1'],
  [['Évaluation', 'S1', 'évaluation'], 'Évaluation, S1, évaluation'],
])('the sessions %j are taught in this order', (labels, taught) => {
  const sessions = sessionsOfLesson(programmeOf(labelled(labels)), 'PS', 'FR', 'L');
  expect(sessions.map((session) => session.libelle_source).join(', ')).toBe(taught);
});

// Without a calendar, weeks are counted from the start. Until 2026-10-30 there are 4 of them, and
// session `index` goes to floor(index * 4 / 10) + 1, hence 1 1 1 2 2 3 3 3 4 4. Until 2026-12-11
// there are 10, and 4 sessions leave gaps. An end in the week before the start gives no weeks, and
// so no sessions.
test.each([
  [10, '2026-10-30', '1 1 1 2 2 3 3 3 4 4'],
  [4, '2026-12-11', '1 3 6 8'],
  [2, monday, '1 1'],
  [2, '2026-10-02', ''],
])('%i sessions until %s go to the weeks %s', (count, end, weeks) => {
  const placed = distributeSessionsOverWeeks(
    programmeOf(Array.from({ length: count }, () => ({}))),
    'PS',
    'FR',
    monday,
    end,
  );
  expect(placed.map(({ week }) => week).join(' ')).toBe(weeks);
  // An empty plan has no last placement; the fallback lets its row pass.
  expect(placed.at(-1)?.date.slice(0, 7) ?? '2026').toMatch(/^2026/);
});

// The period touches six weeks. Those of 2026-12-21 and 2026-12-28 are holidays, which leaves four
// weeks for four sessions.
test('no session falls into a week of holidays', () => {
  const programme = programmeOf(labelled(['S1', 'S2', 'S3', 'S4']));
  const weeks = distributeSessionsOverWeeks(
    programme,
    'PS',
    'FR',
    '2026-12-07',
    '2027-01-15',
    defaultCalendar['2026-2027'],
  );
  expect(weeks.map(({ date }) => date)).toEqual(['2026-12-07', '2026-12-14', '2027-01-04', '2027-01-11']);
});

test('a session of two lessons is planned once, with the first', () => {
  // s0 belongs to L and, through its sheet, to M; s1 belongs to M alone. Two distinct sessions
  // over two weeks give one a week.
  const programme = programmeOf([{}, { lecon_id: 'M' }], { lessons: ['L', 'M'], proposed: ['s0'] });
  expect(sessionsOfLesson(programme, 'PS', 'FR', 'M')).toHaveLength(2);
  const placed = distributeSessionsOverWeeks(programme, 'PS', 'FR', monday, '2026-10-16');
  expect(placed.map(({ lesson, session, date }) => [lesson.id, session.id, date])).toEqual([
    ['L', 's0', '2026-10-05'],
    ['M', 's1', '2026-10-12'],
  ]);
});

test('physical education in MS follows the progression of the guide', () => {
  const guide = guideProgression('MS', 'EPS')!;
  // Reversed, and with `x` put first below, so that the expected order can only come from the
  // guide. As `x` is unknown to the guide, it must end up last.
  const inGuide = [...guide.keys()].reverse().map((id) => ({ id }));
  const given = { section: 'MS', discipline_code: 'EPS' };
  const weeksUntil = (end: string) => {
    const placed = distributeSessionsOverWeeks(programmeOf([{ id: 'x' }, ...inGuide], given), 'MS', 'EPS', monday, end);
    expect(placed.at(-1)!.session.id).toBe('x');
    return placed.map(({ session, week }) => `${guide.get(session.id)}:${week}`);
  };
  const wholeYear = weeksUntil('2027-05-29');
  // Here 34 weeks take the 25 of the guide: week 2 goes to floor(1 * 34 / 25) + 1 = 2, and week 25
  // to floor(24 * 34 / 25) + 1 = 33. What the guide lacks shares the place of its last week.
  expect(wholeYear).toEqual(expect.arrayContaining(['1:1', '2:2', '25:33', 'undefined:33']));
  expect(guide.size).toBe(36);
  // With only 10 weeks, several weeks of the guide share one: week 3 gives floor(2 * 10 / 25) + 1
  // = 1, and week 4 gives floor(3 * 10 / 25) + 1 = 2.
  expect(weeksUntil('2026-12-11').slice(0, 6)).toEqual(['1:1', '1:1', '2:1', '2:1', '3:1', '4:2']);
});

// The start does not move with today: January 2027 still gives September 2026. An empty year is
// taken from today, and a year without a calendar gets a period all the same.
test.each([
  ['2026-2027', '2026-09-15', '2026-09-14', '2027-06-18'],
  ['', '2027-01-07', '2026-09-14', '2027-06-18'],
  ['2029/2030', '2026-09-15', '2029-09-10', '2030-06-15'], // not published yet
])('in the school year %j, on %s, the plan goes from %s to %s', (year, today, start, end) =>
  expect(proposedPeriod(year, today, defaultCalendar)).toEqual({ start, end }),
);

test('the plan of the year follows the progression that the programme prints', async () => {
  const referentiel = JSON.parse(await readFile('assets/data/maternelle/referentiel.json', 'utf8')) as {
    bases: (Omit<ProgrammeBase, 'progressions'> & { progressions: { tableau_source: string[][] }[] })[];
  };
  const programme = new KindergartenReferential({ referentiel, propositions: {} });
  const { start, end } = proposedPeriod('2026-2027', '2026-09-15', defaultCalendar);
  for (const { section, discipline_code: discipline, progressions } of referentiel.bases) {
    // These follow the guide and not the printed table.
    if (guideProgression(section, discipline)) continue;
    const level = section as 'PS';
    const placed = distributeSessionsOverWeeks(programme, level, discipline, start, end, defaultCalendar['2026-2027']);
    // The first row holds the headings. The first cell of each other row names the weeks, so "3-5"
    // would give [3, 5] and "4" just [4].
    const printed = progressions[0]!.tableau_source.slice(1).map(([weeks]) => weeks!.match(/\d+/g)!.map(Number));
    const lessons = programme.lessonsOfSectionDiscipline(level, discipline).map(({ id }) => {
      const weeks = placed.flatMap(({ lesson, week }) => (lesson.id === id ? [week] : []));
      // First and last week of the lesson. The set merges them when they are equal, to match a
      // printed row with a single number.
      return [...new Set([Math.min(...weeks), Math.max(...weeks)])];
    });
    expect(lessons).toEqual(printed);
  }
});
