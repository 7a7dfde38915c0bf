/*
 * Follows a journal week through the draft functions on small hand-built templates: a template
 * becomes a draft, the teacher types in its cells, the direction's copy is joined, the Monday or
 * the proposal changes, and the result is printed or kept. ownTexts takes from a draft what is to
 * be kept and resumeDraft lays it over a freshly made one, so a test reopens a week by chaining
 * the two and then joining the received copy. Reading, parsing and dating of weeks are checked
 * first, and the first test alone reads the journal that ships with the application.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { primaryLevels } from '../../core/levels';
import {
  hasOwnTexts,
  isAsProposed,
  ownTexts,
  resumeDraft,
  withoutOwnTexts,
  cellKey,
  closedOn,
  draftOf,
  buildJournalWeekColumns,
  joinReceived,
  withCell,
  withMonday,
  withProposal,
  withSent,
  type JournalDraft,
  type ReceivedWeek,
} from './draft';
import { defaultJournalWeek, readLevelJournal, type JournalTemplate } from './journalTemplates';
import {
  journalCellText,
  journalPeriodText,
  parseJournalCell,
  journalDayDateText,
  journalWeekToJson,
} from './journalWeek';

const columns = [
  { key: 'lecture', label: 'Lecture' },
  { key: 'maths', label: 'Mathématiques' },
];
/**
 * The week number goes into the lesson text, so `Texte 9` in a cell tells which template it came
 * from. No day has a maths cell, which leaves that column free for typed text that no proposal
 * competes with.
 */
const weekOf = (week: number): JournalTemplate => ({
  week,
  revision: false,
  days: ['Lundi', 'Mardi', 'Jeudi', 'Vendredi'].map((name) => ({
    name,
    cells: { lecture: [{ label: 'Lecture : suivie', text: `Texte ${week}` }, { label: 'Remédiation', text: '' }] }, // prettier-ignore
  })),
});

/**
 * Drops the `disputed` list that joinReceived returns beside the draft; a test that needs it calls
 * joinReceived itself.
 */
const withReceived = (draft: JournalDraft, received: ReceivedWeek) => joinReceived(draft, received).draft;

test('the journals that come with the application have four days and the columns of remediation', async () => {
  const file: unknown = JSON.parse(await readFile('assets/data/journal_classe.json', 'utf8'));
  for (const level of primaryLevels) {
    const journal = readLevelJournal(file, level);
    expect(journal.columns.map(({ key }) => key)).toEqual(expect.arrayContaining(['lecture', 'maths']));
    expect(journal.weeks.length).toBeGreaterThan(30);
    for (const { week } of journal.weeks) {
      const { days } = journal.templateOf(week)!;
      // a week of revision has its lessons too
      const filled = days.filter(({ cells }) => journal.columns.every(({ key }) => cells[key]?.length));
      // A day with an empty column was filtered out above, so this comparison fails for a missing
      // day, a day out of order and an unfilled cell alike.
      expect(filled.map(({ name }) => name).join(), `${level} ${week}`).toBe('Lundi,Mardi,Jeudi,Vendredi');
    }
  }
  expect(readLevelJournal({ niveaux: {} }, 'CE1').weeks).toEqual([]);
});

// The weeks on offer are 3, 5 and 7. With last 4 and calendar 3 the search starts at max(5, 3) =
// 5; with calendar 33, or after week 7, no week is late enough and the last one, 7, is given.
test.each([
  [undefined, undefined, 3],
  [undefined, 5, 5],
  [undefined, 33, 7],
  [4, 3, 5],
  [4, 7, 7],
  [7, undefined, 7],
])('after week %s, in week %s of the calendar, comes week %s', (last, ofCalendar, next) => {
  expect(defaultJournalWeek([3, 5, 7].map(weekOf), last, ofCalendar)).toBe(next);
});

test('what was not touched keeps its lines, what was typed is read line by line', () => {
  const proposed = weekOf(1).days[0]!.cells['lecture']!;
  expect(journalCellText(proposed)).toBe('Lecture : suivie : Texte 1\nRemédiation');
  // Checked by identity because a real parse would change the lines: the label `Lecture : suivie`
  // holds the separator itself and would be cut after `Lecture`.
  expect(parseJournalCell(journalCellText(proposed), proposed)).toBe(proposed);
  // Only the first ` : ` of a line separates label from text, so the second one stays in the text.
  // Blank lines vanish, and a line without separator becomes a label with empty text.
  expect(parseJournalCell(' Lecture : Le marché : suite \n\n Chant libre ', proposed)).toEqual([
    { label: 'Lecture', text: 'Le marché : suite' },
    { label: 'Chant libre', text: '' },
  ]);
});

test('the days are those of class, or dots to fill in', () => {
  const draft = draftOf(weekOf(1), columns);
  const undated = buildJournalWeekColumns(draft, 'CE1');
  expect([journalDayDateText(undated, 2), journalWeekToJson(undated).jours[2]!.date]).toEqual(['…… / …… / ……', '']);
  expect(journalPeriodText(undated)).toBe('DU LUNDI …… / …… / …… AU VENDREDI …… / …… / ……');
  const week = buildJournalWeekColumns(withMonday(draft, '2025-01-06'), 'CE1');
  // Index 2 is Thursday, since Wednesday is no class day: Monday the 6th gives the 9th, not the
  // 8th.
  expect(journalDayDateText(week, 2)).toBe('09/01/25');
  expect(journalPeriodText(week)).toBe('DU LUNDI 06 / 01 / 25 AU VENDREDI 10 / 01 / 25');
  expect(journalWeekToJson(week).jours[0]).toEqual({
    ...{ nom: 'Lundi', date: '06/01/25' },
    cases: { lecture: [['Lecture : suivie', 'Texte 1'], ['Remédiation', '']] }, // prettier-ignore
  });
});

test('what the direction has fills the week, but for what is typed meanwhile', () => {
  const received = { days: weekOf(9).days.map(({ cells }) => cells), monday: '2026-10-05' };
  const asked = draftOf(weekOf(1), columns);
  const typed = withCell(asked, cellKey(1, 'maths'), 'Pendant');
  const draft = withReceived(typed, received);
  expect(draft.texts[cellKey(0, 'lecture')]).toContain('Texte 9');
  expect(draft.texts[cellKey(1, 'maths')]).toBe('Pendant');
  // A copy with three days instead of four can't be matched day by day, so the very same draft
  // comes back.
  expect(withReceived(typed, { ...received, days: received.days.slice(1) })).toBe(typed);
  expect(draft.monday).toBe('2026-10-05');
  // The date of the copy fills in a missing Monday but doesn't replace one that was chosen.
  expect(withReceived(withMonday(asked, '2026-10-12'), received).monday).toBe('2026-10-12');
});

test('a week that is proposed anew changes only what was proposed before', () => {
  const held = weekOf(1);
  const proposed = {
    ...held,
    days: held.days.map((day) => ({
      ...day,
      cells: { ...day.cells, lecture: [{ label: 'Remédiation', text: 'séance 1' }] },
    })),
  };
  const [typed, sent, open] = [0, 1, 2].map((day) => cellKey(day, 'lecture')) as [string, string, string];
  // Only Tuesday differs from what was proposed. The three keys thus stand for a cell typed by the
  // teacher, one changed by the direction's copy and one still as proposed.
  const received = held.days.map(({ cells }, day) => (day === 1 ? { lecture: [{ label: 'Visé', text: '' }] } : cells));
  const draft = withCell(withReceived(draftOf(held, columns), { days: received }), typed, 'À moi');
  // For the Monday that the direction has, it would lose its visa.
  expect(withProposal(draft, proposed).texts).toEqual(draft.texts);
  const monday = '2026-10-12';
  const { texts } = withProposal(withMonday(draft, monday), { ...proposed, monday });
  expect([texts[typed], texts[sent], texts[open]]).toEqual(['À moi', 'Visé', 'Remédiation : séance 1']);
  // A proposal for another week number is ignored as a whole, and the same draft is returned.
  expect(withProposal(draft, weekOf(2))).toBe(draft);
});

test('the proposed texts, taken again in a week that was sent, hold at the next opening too', () => {
  const received = { days: weekOf(9).days.map(({ cells }) => cells) };
  const proposed = draftOf(weekOf(1), columns);
  const taken = withoutOwnTexts(withReceived(proposed, received));
  expect(taken.texts).toEqual(proposed.texts);
  // Without a trace in the kept texts of this choice, joining the copy again would bring back
  // `Texte 9`. That is why the week is resumed first and received afterwards.
  expect(withReceived(resumeDraft(proposed, ownTexts(taken)), received).texts).toEqual(proposed.texts);
  // In one that never was, nothing is left to keep.
  expect(hasOwnTexts(withoutOwnTexts(withCell(proposed, cellKey(0, 'maths'), 'Calcul')))).toBe(false);
});

test('what was written for a session goes with it where a holiday puts it off; the holiday is printed alone', () => {
  const lines = (text: string, day: number) => [
    { label: 'Calcul', text },
    { label: day === 3 ? 'Remédiation (au choix)' : 'Remédiation', text: '' },
  ];
  const days = (...texts: string[]) =>
    ['Lundi', 'Mardi', 'Jeudi', 'Vendredi'].map((name, day) => ({ name, cells: { maths: lines(texts[day]!, day) } }));
  const before = { week: 1, revision: false, monday: '2026-10-12', days: days('1', '2', '3', '4') };
  // With Tuesday closed, session 2 moves to Thursday and session 3 to Friday, while session 4 no
  // longer has a day in this week.
  const [, tuesday, ...others] = days('1', '', '2', '3');
  const closed = { ...tuesday!, closed: 'Maouloud', cells: { lecture: [{ label: 'Maouloud', text: '' }] } };
  const after = { ...before, days: [days('1')[0]!, closed, ...others] };
  const typed = (day: number, text: string) =>
    ownTexts(withCell(draftOf(before, columns), cellKey(day, 'maths'), text));
  const all = [0, 1, 2, 3].reduce(
    (draft, day) => withCell(draft, cellKey(day, 'maths'), `Calcul : ${day + 1}, à moi`),
    draftOf(before, columns),
  );
  // Goes the whole way of a reopened week, from kept texts over a new template to the printed
  // cells. The remediation lines are left out because Friday's label differs from the others,
  // which would blur the comparison of sessions.
  const printed = (own: ReturnType<typeof ownTexts>, template: JournalTemplate = after) =>
    buildJournalWeekColumns(resumeDraft(draftOf(template, columns), own), 'CE1').days.map(({ cells }) =>
      Object.values(cells)
        .flat()
        .filter(({ label }) => !label.startsWith('Remédiation'))
        .map(({ label, text }) => `${label} ${text}`.trim())
        .join(),
    );
  // The text was typed on Tuesday but belongs to session 2, so it follows that session to Thursday
  // instead of covering the holiday.
  expect(printed(typed(1, 'Calcul : 2, avec le boulier'))).toEqual([
    'Calcul 1',
    'Maouloud',
    'Calcul 2, avec le boulier',
    'Calcul 3',
  ]);
  expect(printed(typed(1, 'Calcul : 2, avec le boulier'), before)[1]).toBe('Calcul 2, avec le boulier');
  const without = { ...after, days: [...after.days.slice(0, 2), ...days('', '', '3', '4').slice(2)] };
  expect(printed(typed(1, 'Calcul : 2, avec le boulier'), without)[1]).toBe('Maouloud'); // the week has no other day for it
  // Keeps the texts a second time, now from the shifted week. Session 4 isn't printed there, yet
  // its text has to survive in what is kept, or the return to the former days below would lose it.
  const put = resumeDraft(draftOf(after, columns), ownTexts(all));
  expect(printed(ownTexts(put))).toEqual(['Calcul 1, à moi', 'Maouloud', 'Calcul 2, à moi', 'Calcul 3, à moi']);
  // Taken back, it gives each text its day again, the last one too.
  expect(resumeDraft(draftOf(before, columns), ownTexts(put)).texts).toEqual(all.texts);

  // What the direction has stays on its days: nothing of it is asked about, or there twice.
  const received = { days: before.days.map(({ cells }) => cells), monday: before.monday };
  const corrected = withCell(
    withReceived(draftOf(before, columns), received),
    cellKey(1, 'maths'),
    'Calcul : 2, à moi',
  );
  // Given another Monday, it is a week like any other.
  const monday = '2026-10-19';
  // The copy still bears the Monday of the 12th. For the 19th its cells must not be laid on their
  // old weekdays, or Tuesday's holiday would be covered and session 2 would stand twice.
  const moved = joinReceived(withProposal(withMonday(corrected, monday), { ...after, monday }), received).draft;
  expect(buildJournalWeekColumns(moved, 'CE1').days.map(({ cells }) => cells['maths']?.[0]?.text)).toEqual([
    '1',
    undefined,
    '2, à moi',
    '3',
  ]);
  // Here the template has the same Monday as the copy, so the lessons that were sent win over the
  // holiday: Tuesday keeps session 2 with its correction, and Thursday and Friday keep 3 and 4.
  const { draft, disputed } = joinReceived(resumeDraft(draftOf(after, columns), ownTexts(corrected)), received);
  const tuesdaySent = buildJournalWeekColumns(draft, 'CE1').days[1]!.cells['maths']?.[0]?.text;
  expect([disputed, tuesdaySent]).toEqual([[], '2, à moi']);
  expect([2, 3].map((day) => draft.texts[cellKey(day, 'maths')]?.split('\n')[0])).toEqual(['Calcul : 3', 'Calcul : 4']);
  expect(isAsProposed(withoutOwnTexts(draft))).toBe(true);
});

test('of a week whose date changes again and again, each session and each typed text stands once', () => {
  const names = ['Lundi', 'Mardi', 'Jeudi', 'Vendredi'];
  // Sessions are counted over the open days only. With Friday closed the week reads 1, 2, 3, Fête;
  // with Thursday closed it reads 1, 2, Fête, 3.
  const proposedFor = (monday: string, closedDay?: number): JournalTemplate => {
    let session = 0;
    const days = names.map((name, day): JournalTemplate['days'][number] =>
      day === closedDay
        ? { name, closed: 'Fête', cells: { lecture: [{ label: 'Fête', text: '' }] } }
        : { name, cells: { maths: [{ label: 'Calcul', text: `${++session}` }] } },
    );
    return { week: 1, revision: false, monday, days };
  };
  const [open, noFriday, noThursday] = [
    proposedFor('2026-10-12'),
    proposedFor('2026-10-19', 3),
    proposedFor('2026-10-26', 2),
  ];
  // The date is set before the proposal is given: a proposal for the Monday already sent would
  // leave the texts as they are.
  const move = (draft: JournalDraft, template: JournalTemplate) =>
    withProposal(withMonday(draft, template.monday), template);
  const copyOf = (draft: JournalDraft): ReceivedWeek => {
    const { days, monday } = buildJournalWeekColumns(draft, 'CE1');
    return { days: days.map(({ cells }) => cells), monday };
  };
  const printed = (draft: JournalDraft) =>
    copyOf(draft).days.map((cells) => cells['maths']?.[0]?.text ?? cells['lecture']?.[0]?.label);
  const type = (draft: JournalDraft, day: number, text: string) =>
    withCell(draft, cellKey(day, 'maths'), `Calcul : ${text}`);
  const send = (draft: JournalDraft) => withSent(draft, draft);
  const first = draftOf(open, columns);

  // Session 4 has no day while Friday is closed. Taking the proposed texts again must drop its
  // hidden text as well, or it would reappear once Friday is open.
  const taken = withoutOwnTexts(move(type(first, 3, '4, à moi'), noFriday));
  expect(printed(move(taken, open)), 'the proposed texts were taken again').toEqual(['1', '2', '3', '4']);

  const sent = send(type(first, 2, '3, à moi'));
  const back = move(move(sent, noThursday), open);
  expect(printed(back), 'put back after a holiday in mid-week').toEqual(['1', '2', '3, à moi', '4']);
  // Tries the 16 pairs of a day typed after sending and a day closed later. Typing on Thursday
  // replaces the text that was sent there; on the other days both texts must come through the move
  // and back.
  for (const day of [0, 1, 2, 3])
    for (const closedDay of [0, 1, 2, 3]) {
      const since = type(sent, day, `${day + 1}, depuis`);
      const moved = move(since, proposedFor('2026-10-26', closedDay));
      // Reopens the moved week from its own template and kept texts, then joins the copy sent for
      // the earlier Monday, as a second route to the same result.
      const reopened = withReceived(resumeDraft(draftOf(moved.template, columns), ownTexts(moved)), copyOf(sent));
      for (const one of [moved, reopened])
        expect(printed(move(one, open)), 'typed since, and put back').toEqual(printed(since));
    }

  const hidden = send(move(send(type(first, 3, '4, à moi')), noFriday));
  expect(printed(hidden)[3]).toBe('Fête');
  // The copy was sent with Friday closed and knows nothing of session 4, so its text can only come
  // back from the kept texts.
  const reopened = withReceived(resumeDraft(draftOf(noFriday, columns), ownTexts(hidden)), copyOf(hidden));
  expect(printed(move(reopened, open)), 'sent with that day closed').toEqual(['1', '2', '3', '4, à moi']);

  // A feast or a strike was noted since, or the week was sent with lessons on a day off.
  const [closedSince, lessons] = [proposedFor('2026-10-12', 1), copyOf(first)];
  // The three cases are a week sent untouched, one sent with a correction on Tuesday, and one with
  // nothing kept on this phone whose lessons come from the copy alone.
  for (const week of [send(first), send(type(first, 1, '2, à moi')), draftOf(closedSince, columns)]) {
    const received = week.isSent ? copyOf(week) : lessons;
    const shown = withReceived(resumeDraft(draftOf(closedSince, columns), ownTexts(week)), received);
    expect([copyOf(shown), closedOn(shown, 1)], 'closed since it was sent').toEqual([received, undefined]);
    const taken = withoutOwnTexts(shown);
    // Once the copy's lessons are given up, the closed Tuesday shows again and the sessions move
    // on. Sending that state keeps the day closed.
    expect([printed(taken), closedOn(send(taken), 1)]).toEqual([['1', 'Fête', '2', '3'], 'Fête']);
    expect(printed(move(shown, noFriday))[3]).toBe('Fête');
  }
});
