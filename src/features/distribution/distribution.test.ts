/*
 * Checks the pure functions behind the monthly distribution: how weeks, dates and texts are
 * proposed, how they change, and how begun work is stored and taken up again. Most cases share a
 * tiny programme and the default calendar of one school year, so the expected weeks can be worked
 * out by hand. Tables cover the printed form of texts, the rows of each level and the school year
 * of a month. Every function returns a new distribution, so the tests can derive several variants
 * from one value.
 */
import { expect, test } from 'vitest';
import { defaultCalendar, schoolYearForDate } from '../calendar';
import {
  begunDistribution,
  distributionOf,
  hasOwnTexts,
  proposedDates,
  resumedDistribution,
  schoolMonthOf,
  withDates,
  withProgramme,
  withoutDates,
  withText,
  withWeek,
  withWeekCount,
  yearOfMonth,
  type Distribution,
} from './distribution';
import { formatProgrammeContent, weekContentsByDiscipline } from './programmeTexts';
import { sectionsForLevel } from './sections';

const entry = (semaine: string, discipline: string, contenu: string) => ({ semaine, discipline, contenu, ns: null });
/**
 * Week 30 has no content but still counts as the highest week, so proposals stop there. The label
 * "Semaine 7" without a zero is there to show that a lookup of week 7 passes over it.
 */
const programme = {
  missingWeeks: ['Semaine 30'],
  entries: [
    entry('Semaine 7', 'EDHC', 'Jamais lu'),
    entry('Semaine 05', 'E.D.H.C.', '- Le civisme'),
    entry('Semaine 06', 'Sciences et Technologie', '- Les os'),
    entry('Semaine 07', 'Mathématiques', '- Additionner'),
  ],
};
const year = schoolYearForDate(defaultCalendar, '2026-10-05')!;
const weeksOf = ({ columns }: Distribution) => columns.map(({ week }) => week);
/**
 * A column without dates stays undefined instead of becoming a string, so gaps can be seen in the
 * comparison.
 */
const datesOf = ({ columns }: Distribution) => columns.map(({ dates }) => dates && `${dates.first} ${dates.last}`);

test('the weeks of a month come from the school calendar, with their dates and their texts', () => {
  const month = distributionOf('Octobre', { programme, year, lastWeek: 0 });
  expect(month.weekCount).toBe(3);
  // Weeks 4 to 6 are October's; 7 and 8 are the hidden columns, numbered on from the last one and
  // dated with the class weeks that follow.
  expect(weeksOf(month)).toEqual([4, 5, 6, 7, 8]);
  // the fourth comes after the holidays
  expect(datesOf(month).slice(2)).toEqual(['2026-10-19 2026-10-22', '2026-11-02 2026-11-06', '2026-11-09 2026-11-13']);
  // A fourth column keeps its own dates because they begin after the third ends. Seven days added
  // to 19 October would give 26 October, in the middle of the holidays.
  expect(datesOf(withWeekCount(month, 4, programme))).toEqual(datesOf(month));
  expect(month.columns[1]!.texts).toEqual({ edhc: '- Le civisme' });
  expect(month.notice).toBe(
    "3 semaines de classe en octobre d'après le calendrier scolaire ; congés pris en compte : Congés de Toussaint (du 23/10/26 au 01/11/26).",
  );
});

// In the last row the first week is the smaller of 28 + 1 = 29 and 30 - 4 + 1 = 27, so that four
// columns still fit. The fifth would be 31 and is held at 30.
test.each([
  [0, 4, [1, 2, 3, 4, 5]],
  [10, 4, [11, 12, 13, 14, 15]],
  [28, 4, [27, 28, 29, 30, 30]],
])('without a calendar, %i weeks done and %i columns give %j', (lastWeek, count, weeks) => {
  const month = distributionOf('Octobre', { programme, year: undefined, lastWeek }, count);
  expect(weeksOf(month)).toEqual(weeks);
  expect(month.notice).toBeUndefined();
});

test('columns that are added go on from the one before; dates chosen fill those after', () => {
  // Of the weeks 5 to 9 only the first is in use, so the others have no texts until withWeekCount
  // brings them in.
  const none = distributionOf('Octobre', { programme, year: undefined, lastWeek: 4 }, 1);
  const three = withWeekCount(withDates(none, 0, { first: '2026-10-05', last: '2026-10-09' }), 3, programme);
  expect(weeksOf(three).slice(0, 3)).toEqual([5, 6, 7]);
  expect(three.columns[2]!.texts).toEqual({ mathematiques: '- Additionner' });
  // Dates reach the hidden columns as well: the fifth lies four weeks after the first, and 5
  // October plus 28 days is 2 November.
  expect(datesOf(three)[4]).toBe('2026-11-02 2026-11-06');
  // The dates are cleared first because withDates fills only later columns that have none. Those
  // before the chosen one remain empty.
  const moved = withDates(withoutDates(three), 2, { first: '2026-10-06', last: '2026-10-10' });
  expect(datesOf(moved)).toEqual([undefined, undefined, '2026-10-06 2026-10-10', '2026-10-13 2026-10-17', '2026-10-20 2026-10-24']); // prettier-ignore
  expect(proposedDates(moved, 3)).toEqual({ first: '2026-10-13', last: '2026-10-17' });

  // Going down to one column merely hides the others, and the text in the first is untouched.
  const typed = withText(three, 0, 'edhc', 'À moi');
  expect(withWeekCount(typed, 1, programme).columns[0]!.texts['edhc']).toBe('À moi');
  // Setting a week brings the programme's texts even if the number stays the same; it is the
  // editor that ignores a choice of the same week.
  expect(withWeek(typed, 0, 5, programme).columns[0]!.texts['edhc']).toBe('- Le civisme');
});

// The column counts as merely hidden because it has texts and its week is still the one after its
// neighbour's. Either condition failing would load the programme's texts over "À moi".
test('a column that was hidden comes back with what was typed in it and the dates of the calendar', () => {
  const long = { ...programme, missingWeeks: ['Semaine 36'] };
  const typed = withText(distributionOf('Février', { programme: long, year, lastWeek: 0 }), 1, 'edhc', 'À moi');
  const back = withWeekCount(withWeekCount(typed, 1, long), 2, long);
  expect(back.columns[1]).toEqual(typed.columns[1]);
  expect(back.columns[1]!.dates!.first).toBe('2027-02-15');
});

// The month numbers 7 and 8 match no school month and fall back to "Septembre".
test('July and August prepare September', () => {
  expect([1, 6, 7, 8, 9, 12].map(schoolMonthOf)).toEqual(['Janvier', 'Juin', 'Septembre', 'Septembre', 'Septembre', 'Décembre']); // prettier-ignore
});

// Each row gives a section key, the programme's text and its printed form. With several reading
// texts the first two get a number, while a single one keeps its dash. References such as "LE p.
// 3" end up on their own lines, and a word broken over two lines is joined with its hyphen kept.
test.each([
  ['lecture', '- Texte A\n- Texte B\n- Texte C\n- LE p. 5', 'Texte 1 : Texte A\nTexte 2 : Texte B\n- Texte C\nLE p. 5'],
  ['lecture', '- Texte A', '- Texte A'],
  ['exploitationdetexte2', '- Le nom\n- Le présent', 'Gram : Le nom\nConj : Le présent'],
  [
    'mathematiques',
    'La multipli-\ncation\nposée LE p. 3 Livret p. 4',
    'La multipli-cation posée\nLE p. 3\nLivret p. 4',
  ],
  ['eps', '', ''],
])('%s prints %j as %j', (key, content, printed) => expect(formatProgrammeContent(key, content)).toBe(printed));

// Week 7 gives mathematics alone: the EDHC entry labelled "Semaine 7" is not found.
test('a week is found by its label alone', () => {
  expect(weekContentsByDiscipline(programme, 7)).toEqual({ mathematiques: '- Additionner' });
  expect(weekContentsByDiscipline(programme, 6)).toEqual({ sciencesettechnologie: '- Les os' });
});

// The rows depend on the weeks as well as the level: CP1 has "graphisme" among its last three in
// weeks 7 to 10, but "ecriture" in weeks 10 to 13.
test.each([
  ['CP1', [7, 8, 9, 10], 11, 'graphisme dictee poesie'],
  ['CP1', [10, 11, 12, 13], 10, 'ecriture dictee poesie'],
  ['CP1', [], 10, 'ecriture graphisme poesie'],
  ['CP2', [1], 9, 'aec ecriture poesie'],
  ['CE1', [1], 14, 'aec ecriture poesie'],
  ['CM2', [1], 13, 'eps aec poesie'],
  ['GS', [1], 6, 'aem edhc eps'],
])('%s in the weeks %j has %i rows, the last ones %s', (level, weeks, count, last) => {
  const keys = sectionsForLevel(level, weeks).map(({ key }) => key);
  // Compared as a pair, so a failure shows the count and the last keys together.
  expect([keys.length, keys.slice(-3).join(' ')]).toEqual([count, last]);
});

// The change comes on 1 July: September still means 2026 on 30 June 2027 and means 2027 a day
// later. June stays in the year of the class even in August, and by October 2027 September is back
// in that year too.
test.each([
  ['Octobre', '2026-10-05', '2026-2027'],
  ['Septembre', '2027-06-30', '2026-2027'],
  ['Septembre', '2027-07-01', '2027-2028'],
  ['Octobre', '2027-08-25', '2027-2028'],
  ['Juin', '2027-08-02', '2026-2027'],
  ['Septembre', '2027-10-05', '2026-2027'],
] as const)('for a class of 2026-2027, %s is on %s that of %s', (month, today, year) => {
  expect(yearOfMonth(month, '2026-2027', today)).toBe(year);
});

test('what was begun keeps the teacher’s own texts; the rest follows a newer programme and calendar', () => {
  const proposal = distributionOf('Octobre', { programme, year, lastWeek: 0 });
  // For the second column, week 5, only "À moi" is stored. Its week and dates equal the proposal
  // and are therefore not marked as chosen.
  const begun = begunDistribution(withText(proposal, 1, 'edhc', 'À moi'), proposal, programme);
  const newer = { ...programme, entries: [...programme.entries, entry('Semaine 05', 'Mathématiques', '- Nouveau')] };
  // A holiday over the week of 5 October, published after the work was begun, changes which class
  // weeks October has.
  const late = { nom: 'Fête', debut: '2026-10-05', fin: '2026-10-11' };
  const later = { ...year, conges: [late, ...year.conges] };
  const propose = () => distributionOf('Octobre', { programme: newer, year: later, lastWeek: 0 });
  // The trip through JSON stands for storage: it drops undefined values, so resuming must work
  // without them.
  const resumed = resumedDistribution(JSON.parse(JSON.stringify(begun)), propose, newer)!;
  expect(datesOf(resumed)).toEqual(datesOf(propose()));
  // Looked up by its number, since a new holiday can move a week to another column and the text
  // has to go with it.
  const column = resumed.columns.find(({ week }) => week === 5)!;
  expect(column.texts).toEqual({ edhc: 'À moi', mathematiques: '- Nouveau' });
  // Without its five columns the stored work can't be used, although the month is valid.
  expect(resumedDistribution({ mois: 'Mai' }, propose, newer)).toBeUndefined();

  const open = withProgramme(withText(proposal, 1, 'edhc', 'À moi'), programme, newer); // it comes while the month is open
  expect(open.columns[1]!.texts).toEqual({ edhc: 'À moi', mathematiques: '- Nouveau' });
  // Compared with the newer programme, the untouched column has nothing of the teacher's; the old
  // proposals were replaced and not taken for typed texts.
  expect(hasOwnTexts(withProgramme(proposal, programme, newer).columns[1]!, newer)).toBe(false);
});
