import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../testing/phoneWithClass';
import type { Day } from '../../core/clock';
import { classDaysOf } from '../../core/days';
import { primaryLevels } from '../../core/levels';
import { defaultCalendar, mondayOfClassWeek } from '../calendar';
import { daysOfClass } from '../calendar/classDays';
import { ClassTimetable, readTimetable, type Timetable } from '../timetable';
import { readLevelJournal } from './journalTemplates';
import { placedWeek } from './placedWeek';
import { proposedWeek } from './proposedWeek';

const year = defaultCalendar['2026-2027']!;
const read = (name: string): unknown => JSON.parse(readFileSync(`assets/data/${name}.json`, 'utf8'));
const file = read('journal_classe');
const published = (read('emploi_du_temps_officiel') as unknown[]).map(readTimetable) as Timetable[];
const timetableOf = (grids: readonly Timetable[], closedDays?: Map<string, 'ferie'>) =>
  new ClassTimetable(grids, daysOfClass(defaultCalendar, year.annee, closedDays), year);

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
  const { days } = (await proposedWeek(app, readLevelJournal(file, 'CP1'), { schoolClass, level: 'CP1' }, 14))!;
  expect(days.map(({ cells }) => cells['ecriture']!.map(({ label }) => label).join())).toEqual([
    'Écriture',
    'Écriture,Dictée',
    'Écriture',
    'Écriture,Dictée',
  ]);
});
