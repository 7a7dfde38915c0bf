/*
 * Checks how the lessons of a programme week are laid on the days of a class timetable, using the
 * journal, timetables and calendar that come with the application. The first two tests call
 * placedWeek directly with days built from a timetable. The last two go through proposedWeek on a
 * test phone, and the final one also takes the drafts through changes of date, sending, receiving
 * and reopening. The fixtures read at the top are shared by the tests and not changed.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../testing/phoneWithClass';
import type { Day } from '../../core/clock';
import { classDaysOf } from '../../core/days';
import { primaryLevels } from '../../core/levels';
import { defaultCalendar, mondayOfClassWeek } from '../calendar';
import { daysOfClass } from '../calendar/classDays';
import { ClassTimetable, readTimetable, type Timetable } from '../timetable';
import {
  buildJournalWeekColumns,
  cellKey,
  draftOf,
  joinReceived,
  keptMonday,
  ownTexts,
  resumeDraft,
  withCell,
  withMonday,
  withProposal,
  withSent,
  type JournalDraft,
} from './draft';
import { readLevelJournal } from './journalTemplates';
import { placedWeek } from './placedWeek';
import { proposedWeek } from './proposedWeek';

const year = defaultCalendar['2026-2027']!;
const read = (name: string): unknown => JSON.parse(readFileSync(`assets/data/${name}.json`, 'utf8'));
const file = read('journal_classe');
const published = (read('emploi_du_temps_officiel') as unknown[]).map(readTimetable) as Timetable[];
/**
 * `closedDays` adds holidays by date to those of the calendar, so a test can close a single day.
 */
const timetableOf = (grids: readonly Timetable[], closedDays?: Map<string, 'ferie'>) =>
  new ClassTimetable(grids, daysOfClass(defaultCalendar, year.annee, closedDays), year);

/**
 * One entry for each class day of the week, in the order of classDaysOf; `closed` is undefined on
 * a day with class.
 */
const daysOf = (timetable: ClassTimetable, monday: Day) =>
  classDaysOf(monday).map((day) => ({ lessons: timetable.plannedOn(day), closed: timetable.closedBy(day)?.name }));

test('with the published timetable the journal stands as it was written', () => {
  for (const level of primaryLevels) {
    const { columns, weeks, templateOf } = readLevelJournal(file, level);
    const grids = published.filter(({ niveau }) => niveau === level);
    for (const { week } of weeks) {
      const template = templateOf(week)!;
      const monday = mondayOfClassWeek(year, week)!;
      const placed = placedWeek(template, columns, level, daysOf(timetableOf(grids), monday));
      // Closed days are left out because they hold the reason for the closure instead of the
      // lessons of the template.
      const open = placed.days.flatMap(({ closed }, day) => (closed ? [] : [day]));
      expect(
        open.map((day) => placed.days[day]!.cells),
        `${level} ${week}`,
      ).toEqual(
        open.map((day) =>
          Object.fromEntries(Object.entries(template.days[day]!.cells).filter(([, { length }]) => length)),
        ),
      );
    }
  }
});

test('lessons stand on the days that the class gives them; a day without class says why', () => {
  const { columns, templateOf } = readLevelJournal(file, 'CM1');
  const [official] = published.filter(({ niveau }) => niveau === 'CM1');
  const { jours } = official!;
  // Renames an activity within one day and leaves its place in the timetable alone. Some lines
  // have no `activite`, hence the check before comparing.
  const named = (day: string, from: string, to: string) =>
    jours[day]!.map((line) => ('activite' in line && line.activite === from ? { ...line, activite: to } : line));
  // History and geography are exchanged, there is a second lesson of sport in place of the first, and none of AEC.
  const own = {
    ...official!,
    jours: {
      ...jours,
      LUNDI: named('LUNDI', 'EPS', 'Chorale'),
      MARDI: named('MARDI', 'Histoire', 'Géo').map((line) =>
        'activite' in line && line.activite === 'AEC' ? { ...line, activite: 'Sport' } : line,
      ),
      JEUDI: named('JEUDI', 'Géographie', 'Histoire'),
    },
  };
  const week = (monday: Day, closed?: Map<string, 'ferie'>) =>
    placedWeek(templateOf(6)!, columns, 'CM1', daysOf(timetableOf([own], closed), monday)).days;
  const linesOf = (day: { cells: object }) =>
    Object.values(day.cells)
      .flat()
      .map(({ label, text }: { label: string; text: string }) => `${label} ${text}`.trim());
  const [monday, tuesday, thursday, friday] = week('2026-10-19').map(linesOf) as [
    string[],
    string[],
    string[],
    string[],
  ];
  expect(monday.join()).not.toMatch(/EPS/);
  // The timetable says `Géo` and `Sport`, yet the lessons of Géographie and EPS are found. As
  // Monday has no sport any more, Tuesday gets session 1 and Thursday session 2.
  expect(tuesday.join()).toMatch(/Géographie .*EPS .*séance 1/);
  expect(tuesday.join()).toMatch(/AEC /); // it has no other day
  expect(thursday.join()).toMatch(/Histoire .*EPS .*séance 2/);
  expect(friday).toEqual(['Congés de Toussaint']);
  // After a Tuesday without class nobody reads the end of a text whose beginning was not read.
  const afterHoliday = week('2026-10-12', new Map([['2026-10-13', 'ferie']])).map(linesOf);
  expect(afterHoliday[1]).toEqual(['Jour férié']);
  expect(afterHoliday[3]).toContain('Remédiation (au choix)');
  const read = afterHoliday.map((lines) => lines.find((line) => line.startsWith('Lecture')));
  const [one, other] = ['Les mains du chirurgien', 'Halte au paludisme'];
  // Tuesday's holiday pushes session 2 of the first text to Thursday. Friday then begins the
  // second text at its session 1 instead of going on with a later one.
  expect(read).toEqual([
    `Lecture ${one} – séance 1`,
    undefined,
    `Lecture ${one} – séance 2`,
    `Lecture ${other} – séance 1`,
  ]);
});

test('a week that was chosen has its own timetable, also while no calendar is published', async () => {
  const { app, place } = await phoneWithClass({ level: 'CP1' });
  const schoolClass = { ...place, name: 'CP1 A', schoolName: 'EPP', schoolYear: '2031-2032', level: 'CP1' as const };
  // The school year 2031-2032 has no published calendar, and a week must be proposed all the same.
  // The labels show that dictation falls on the second and fourth day.
  const { days } = (await proposedWeek(app, readLevelJournal(file, 'CP1'), { schoolClass, level: 'CP1' }, 14))!;
  expect(days.map(({ cells }) => cells['ecriture']!.map(({ label }) => label).join())).toEqual([
    'Écriture',
    'Écriture,Dictée',
    'Écriture',
    'Écriture,Dictée',
  ]);
});

/** The class weeks from January on, each with the Monday on which a class that is one week behind holds it. */
const behind = [
  [13, '2027-01-04'],
  [14, '2027-01-11'],
  [15, '2027-01-18'],
  [16, '2027-01-25'],
  [17, '2027-02-01', 'Congés de février'],
  [18, '2027-02-15'],
  [19, '2027-02-22'],
] as const;

test('a class that is behind has the days off of its own dates, every session, what was typed, and the visa of a week that was sent', async () => {
  const { app, place } = await phoneWithClass({ level: 'CM1' });
  const of = { schoolClass: { ...place, name: 'CM1 A', schoolName: 'EPP', schoolYear: year.annee, level: 'CM1' as const }, level: 'CM1' as const }; // prettier-ignore
  const journal = readLevelJournal(file, 'CM1');
  const typedKey = cellKey(1, 'maths');
  const typed = 'Calcul : Le boulier';
  for (const [week, monday, friday] of behind) {
    // Without an argument the week gets the Monday of the calendar; null asks for a week without
    // date.
    const proposed = async (chosen?: Day | null) => (await proposedWeek(app, journal, of, week, chosen))!;
    const first = withCell(draftOf(await proposed(), journal.columns), typedKey, typed);
    const ofCalendar = first.monday!;
    // `undefined` has to become null here, or taking the date away would bring back the calendar's
    // Monday and its days off.
    const give = async (draft: JournalDraft, chosen: Day | undefined) =>
      withProposal(withMonday(draft, chosen), await proposed(chosen ?? null));
    const printed = (draft: JournalDraft) => buildJournalWeekColumns(draft, 'CM1').days.map(({ cells }) => cells);
    // Closing Friday, the last day, pushes no session onto another one, so the other days can be
    // compared with the template as it stands. Tuesday's maths cell is replaced whole by the typed
    // line.
    const expected = (closed?: string) =>
      journal.templateOf(week)!.days.map(({ cells }, day) => {
        if (day === 3 && closed) return { [journal.columns[0]!.key]: [{ label: closed, text: '' }] };
        const filled = Object.entries(cells).filter(([, { length }]) => length);
        return {
          ...Object.fromEntries(filled),
          ...(day === 1 && { maths: [{ label: 'Calcul', text: 'Le boulier' }] }),
        };
      });
    // The kept Monday is read before the week is proposed, since the days off and the places of
    // the sessions depend on it. A proposal for the calendar's date would put the kept texts over
    // the wrong days.
    const reopened = async (draft: JournalDraft) => {
      const own = ownTexts(draft);
      return resumeDraft(draftOf(await proposed(keptMonday(own)), journal.columns), own);
    };

    const chosen = await give(first, monday);
    expect(printed(chosen), `${week}`).toEqual(expected(friday));
    expect(printed(await reopened(chosen)), `${week} reopened`).toEqual(expected(friday));
    // Without a date no day can be closed, so Friday has its lessons again and the typed text
    // stays.
    expect(printed(await give(chosen, undefined)), `${week} undated`).toEqual(expected());

    // Sent with the calendar's date, given another one since: what the direction has is received again, and changes nothing.
    const sent = withSent(first, first);
    const received = { days: printed(sent), monday: ofCalendar };
    const moved = joinReceived(await give(sent, monday), received).draft;
    expect(printed(moved), `${week} sent`).toEqual(expected(friday));
    const again = joinReceived(await reopened(moved), received);
    expect([again.disputed, printed(again.draft)], `${week} sent, reopened`).toEqual([[], expected(friday)]);
    // Back on the date for which it was sent, the week must print exactly what the direction
    // holds.
    expect(printed(await give(again.draft, ofCalendar)), `${week} back`).toEqual(received.days);

    // On another phone that date comes with the direction's copy; its texts are those that were sent.
    const copy = { days: printed(moved).map((cells, day) => (day === 0 ? {} : cells)), monday };
    const other = joinReceived(draftOf(await proposed(), journal.columns), copy).draft;
    // Monday was emptied in the copy and must stay empty: a proposal for the same date may not
    // fill in what the direction has without lessons.
    expect(printed(withProposal(other, await proposed(monday))), `${week} received`).toEqual(copy.days);
  }
});
