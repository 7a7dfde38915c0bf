/*
 * Checks which evaluation is proposed for a class, given what was typed earlier and today's date.
 * Each row replays its days on one kept storage, with a fresh start of the services per day, then
 * asks twice: for the entry of the whole class and for the sheet of one pupil. The last test
 * writes the stored list itself instead of typing.
 */
import { expect, test } from 'vitest';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import type { ActiveClass } from '../../core/activeClass';
import { SimulatedClock } from '../../platform/simulated/simulatedClock';
import { evaluationToMark, keepTypedEvaluation } from './evaluationToMark';

const schoolClass: ActiveClass = {
  ...{ schoolId: 's', classId: 'c', name: 'CM1 A', schoolName: 'EPP', schoolYear: '2026-2027', level: 'CM1' },
};
const [first, second, third] = ['Composition 1', 'Composition 2', 'Composition 3'] as const;
const last = 'Composition de passage';
const monthly = 'Composition mensuelle - ';
const [october, november, january] = [`${monthly}Octobre`, `${monthly}Novembre`, `${monthly}Janvier`] as const;

/** New marks: the day, the evaluation, and whether they were typed in the sheet of a pupil. */
type Typed = readonly (readonly [day: string, evaluation: string, inSheet?: 'sheet'])[];

// `latest`: the latest composition that the class has marks in.
test.each<[what: string, typed: Typed, today: string, entry: string, sheet: string, latest?: string]>([
  ['nothing typed', [], '2026-10-20', first, first],
  ['a month', [['2026-10-16', october]], '2026-10-20', october, first],
  ['a month, before the composition begins', [['2026-12-09', november]], '2026-12-10', first, first],
  ['a month that is not ended yet', [['2026-12-10', november]], '2026-12-11', november, first],
  ['a month, with marks in a composition', [['2027-03-01', january]], '2027-03-02', january, first, first],
  ['a month, with none', [['2027-03-01', january]], '2027-03-02', january, second],
  ['a composition, two begun since', [['2026-12-15', first]], '2027-04-06', third, third],
  ['a composition before its day', [['2027-02-02', second]], '2027-02-08', second, second],
  [
    'then a newcomer',
    [
      ['2027-02-08', second],
      ['2027-02-09', first, 'sheet'],
    ],
    '2027-02-10',
    second,
    first,
  ],
  [
    'a newcomer, then the class',
    [
      ['2027-02-09', first, 'sheet'],
      ['2027-02-10', second],
    ],
    '2027-02-10',
    second,
    second,
  ],
  ['by sheets alone', [['2027-02-02', second, 'sheet']], '2027-02-03', first, second],
  ['on a phone whose date was ahead', [['2030-01-01', november]], '2026-12-10', first, first],
  ['on a phone whose date is lost now', [['2026-11-20', november]], '2020-01-01', november, first],
  ["last year's class", [['2027-06-10', last]], '2027-12-15', last, last],
])('%s: %j, on %s', async (_, typed, today, entry, sheet, latest) => {
  // Started only for its storage, which the later starts share as one phone would across days.
  const { kept } = startServices(testBackend());
  // A new app for each day, so that nothing passes from one day to the next except through what is
  // kept.
  const on = (day: string) => startServices(testBackend(), kept, new SimulatedClock(`${day}T18:00`)).app;
  for (const [day, evaluation, inSheet] of typed) {
    const app = on(day);
    keepTypedEvaluation(app, schoolClass, evaluation, { inSheet: inSheet !== undefined });
    // The preference has to be written before the next start reads the same storage.
    await app.platform.preferences.settled();
  }
  const app = on(today);
  // Marks typed in a sheet don't move this answer: after Composition 2 for the class on 8 February
  // and Composition 1 in a sheet on the 9th, it is still Composition 2 on the 10th, while the
  // sheet gets Composition 1.
  expect(evaluationToMark(app, schoolClass)).toBe(entry);
  // The third argument alone makes this the answer for a sheet, even where latest is undefined:
  // with October typed, the entry stays on October and the sheet gets Composition 1. With January
  // typed, latest decides: Composition 1 where the class has marks in it, Composition 2 where
  // there is none.
  expect(evaluationToMark(app, schoolClass, { latest })).toBe(sheet);
});

test('where the version before kept an evaluation in place of the day, and where no calendar is known', async () => {
  const { app } = startServices(testBackend(), undefined, new SimulatedClock('2027-02-08'));
  const open = (more?: Partial<ActiveClass>) => evaluationToMark(app, { ...schoolClass, ...more });
  const { preferences } = app.platform;
  // The key ends in the id of the class, so class d below finds nothing kept. The second item is
  // the name of an evaluation, where a day would stand otherwise.
  await preferences.setList('saisie_notes_classe_evaluation_c', [first, second]);
  // In 2026-2027 the answer on 8 February is Composition 2. For 2027-2028 it is Composition 1,
  // with the kept list or without.
  expect([open(), open({ schoolYear: '2027-2028' }), open({ classId: 'd', schoolYear: '2027-2028' })]).toEqual([
    second,
    first,
    first,
  ]);
});
