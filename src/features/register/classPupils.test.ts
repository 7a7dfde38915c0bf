/*
 * Replays what happens to a class over a school year and checks who counts on each day with a
 * call. Small step builders each turn one register into the next, through the same functions that
 * the application code exports; a story is a list of such steps with the figures expected at the
 * end. The order of the steps matters, since what a change of the class list means depends on the
 * calls taken before it. The tests after the stories look at single rules: the older stored form,
 * the order of the pupils, and the limits on their dates.
 */
import { expect, test } from 'vitest';
import type { Day } from '../../core/clock';
import {
  emptyRegister,
  isInClassOn,
  parseRegisterText,
  pupilsById,
  registerToJson,
  type AttendanceRegister,
  type RegisterPupil,
} from '../../data/attendanceRegister';
import {
  lastCountedDay,
  syncRegisterPupils,
  unaskedPupils,
  withAnswer,
  withEntry,
  withLastDay,
  withReturn,
  withReturnDay,
} from './classPupils';
import { withCallsOf } from './passCallsOn';
import { callOn, pupilsNotCalled, setAbsenceKind, withCall } from './registerModel';
import { namesText } from './wording';

/**
 * Steps take the register as an argument and return the next one, so they can be listed in a story
 * before any register exists.
 */
type Step = (register: AttendanceRegister) => AttendanceRegister;
/** `12/01` */
const dayOf = (text: string): Day => `${text.slice(3) > '08' ? 2026 : 2027}-${text.slice(3)}-${text.slice(0, 2)}`;
/**
 * Spreading into a new Map replaces a pupil under the same id and leaves him at his place, so a
 * correction doesn't disturb the order of the class.
 */
const changed = (register: AttendanceRegister, pupils: readonly RegisterPupil[]): AttendanceRegister => ({
  ...register,
  pupils: new Map([...register.pupils, ...pupilsById(pupils)]),
});

/** The class list on a day: each letter is a child, and all have one name. */
const list =
  (day: string, ids: string): Step =>
  (register) => {
    // With one name for all, nothing but the id can tell two children apart, as with real
    // namesakes or a child who was typed twice.
    const pupils = ids.split('').map((student_id) => ({ student_id, nom: 'YAO', prenoms: 'Ali', sexe: 'M' }));
    // `lost` stands for a phone with a wrong clock: the day is 2020-01-01 and the list is not
    // complete, so nobody is taken to have left. Who is added then gets an entry in 2020, which
    // `unaskedPupils` replaces with today. In the story, B comes that way and is asked about on 12
    // October; he counts from then on, and not for the call of the 5th.
    return syncRegisterPupils(register, pupils, day === 'lost' ? '2020-01-01' : dayOf(day), day !== 'lost');
  };
/**
 * Calling a day a second time is how a story completes a call that was still to be validated.
 */
const call =
  (...days: string[]): Step =>
  (register) =>
    days.reduce((so, day) => withCall(so, dayOf(day), 'validé'), register);
const absent =
  (id: string, day: string): Step =>
  (register) =>
    setAbsenceKind(register, id, dayOf(day), 'journee');
const asked =
  (day: string, ids: string, answer: 'rentrée' | 'ajout'): Step =>
  (register) => {
    // The question is checked inside the step, because the answer clears `unasked` and the final
    // figures could not show who was asked. An empty `ids` says that there must be nothing to ask.
    const pupils = unaskedPupils(register, dayOf(day));
    expect(pupils.map(({ id }) => id).join('')).toBe(ids);
    // `rentrée` takes back the entry date, or the latest absence from the class if the pupil has
    // been away. `ajout` leaves the dates as the class list set them and only ends the question.
    return changed(register, withAnswer(pupils, answer === 'rentrée'));
  };
const corrected =
  (id: string, correct: (pupil: RegisterPupil) => RegisterPupil): Step =>
  (register) =>
    changed(register, [correct(register.pupils.get(id)!)]);
/** « Remettre dans la classe ». */
const putBack =
  (day: string, id: string, answer: 'parti' | 'jamais parti'): Step =>
  (register) => {
    // All days with a call are handed over, as they decide whether the pupil was away at all.
    // Struck off after 5 October and put back on 14 January with no call left between, B keeps no
    // gap, even when the answer is `parti`.
    const back = withReturn(register.pupils.get(id)!, dayOf(day), [...register.calls.keys()]);
    // `jamais parti` removes the last gap only. Where B was already away until 14 January and then
    // again from 5 February to 12 April, the first gap stays, so the call of 12 January still
    // counts A alone.
    return changed(register, withAnswer([back], answer === 'jamais parti'));
  };
/**
 * Both entries belong to one class, so the same register is passed twice. The pair goes from the
 * entry given up to the one that is kept, and the stories then sync a list without the former.
 */
const together =
  (gone: string, kept: string): Step =>
  (register) =>
    withCallsOf(register, register, new Map([[gone, kept]]));

/** Who counts on each day with a call, in small letters who was absent; with `?` the call is still to be validated. */
const counted = (register: AttendanceRegister): string =>
  [...register.calls.keys()]
    .toSorted()
    .map((day) => {
      // Who is in the class comes from the pupils' dates and not from the call itself, so
      // correcting a date changes the figures of calls long past.
      const there = [...register.pupils.values()].filter((pupil) => isInClassOn(pupil, day));
      // Sorted before the letters are made small; otherwise an absent pupil would move behind all
      // the others.
      const letters = there
        .map(({ id }) => id)
        .toSorted()
        .map((id) => (register.absences.has(`${id}|${day}`) ? id.toLowerCase() : id));
      // The month is left out, so numbers can fall or repeat while the days are in order: `05 AB,
      // 04 AB, 05 A, 12 AB` runs through 5 October, 4 February, 5 February and 12 April.
      return `${day.slice(8)} ${letters.join('')}${callOn(register, day) === 'commencé' ? '?' : ''}`;
    })
    .join(', ');

/**
 * Months after 08 fall in 2026, the others in 2027. To trace the second story: A and B are called
 * on 4, 5 and 12 January, then C joins the list on the 12th. Calls exist by then, so he gets that
 * day as entry, all three days as `uncalled`, and a question. `ajout` keeps the entry: the 4th and
 * 5th stay `AB`, while the 12th now counts C without his having been called and becomes `ABC?`.
 * With `rentrée` he would count on all three days, and each would need validating. The nested
 * arrays only group steps.
 */
const stories: Record<string, readonly [steps: readonly Step[], figures: string]> = {
  'a list that is completed before the first call was there from the start': [
    [list('14/09', 'A'), list('05/10', 'AB'), call('05/10'), asked('06/10', '', 'ajout')],
    '05 AB',
  ],
  'a child who arrives was not there before; the call of his day, already taken, is still to be validated': [
    [list('04/01', 'AB'), call('04/01', '05/01', '12/01'), list('12/01', 'ABC'), asked('14/01', 'C', 'ajout')],
    '04 AB, 05 AB, 12 ABC?',
  ],
  'validated again, that call is complete': [
    [list('04/01', 'AB'), call('04/01', '12/01'), list('12/01', 'ABC'), call('12/01'), asked('14/01', 'C', 'ajout')],
    '04 AB, 12 ABC',
  ],
  'looked at in September, the second part of the list typed on two evenings: one answer, and its calls are to be validated':
    [
      [
        ...[list('16/09', 'AB'), call('05/10'), list('05/10', 'ABC'), call('06/10'), list('06/10', 'ABCD')],
        ...[asked('08/10', 'D', 'rentrée'), call('06/10', '08/10')],
      ],
      '05 ABCD?, 06 ABCD, 08 ABCD',
    ],
  'begun in January, and completed on the first evening: there is nothing to ask': [
    [list('04/01', 'AB'), call('04/01'), list('04/01', 'ABCD'), asked('05/01', '', 'ajout'), call('05/01')],
    '04 ABCD?, 05 ABCD',
  ],
  'begun in January, and completed three weeks later': [
    [list('04/01', 'AB'), call('04/01', '22/01'), list('25/01', 'ABCD'), asked('25/01', 'CD', 'rentrée')],
    '04 ABCD?, 22 ABCD?',
  ],
  'the wrong answer is corrected: the calls are as valid as they were': [
    [
      ...[list('04/01', 'AB'), call('04/01', '05/01'), list('07/01', 'ABC'), asked('07/01', 'C', 'rentrée')],
      ...[call('07/01'), corrected('C', (pupil) => withEntry(pupil, dayOf('07/01')))],
    ],
    '04 AB, 05 AB, 07 ABC',
  ],
  'the wrong pupil is corrected, and back: everybody was called': [
    [
      ...[list('04/01', 'AB'), call('04/01', '05/01')],
      ...[
        corrected('A', (pupil) => withEntry(pupil, dayOf('05/01'))),
        corrected('A', (pupil) => withEntry(pupil, undefined)),
      ],
      ...[corrected('B', (pupil) => withLastDay(pupil, dayOf('04/01'))), putBack('07/01', 'B', 'jamais parti')],
    ],
    '04 AB, 05 AB',
  ],
  'struck off until February though still called, and put back in April: away, if the teacher says so': [
    [
      ...[list('05/10', 'AB'), call('05/10', '04/02', '05/02', '12/04')],
      ...[corrected('B', (pupil) => withLastDay(pupil, dayOf('04/02'))), putBack('12/04', 'B', 'parti')],
    ],
    '05 AB, 04 AB, 05 A, 12 AB',
  ],
  'the same by mistake: never gone takes back this leaving, and no earlier one': [
    [
      ...[list('05/10', 'AB'), call('05/10'), list('05/10', 'A'), call('12/01'), list('14/01', 'AB')],
      ...[asked('14/01', 'B', 'ajout'), call('14/01', '05/02')],
      ...[corrected('B', (pupil) => withLastDay(pupil, dayOf('04/02'))), putBack('12/04', 'B', 'jamais parti')],
    ],
    '05 AB, 12 A, 14 AB, 05 AB',
  ],
  'struck off late, with his last day corrected, and back before the next call: away, if the teacher says so': [
    [
      ...[list('04/01', 'AB'), call('04/01', '15/01', '22/01'), list('22/01', 'A')],
      ...[corrected('B', (pupil) => withLastDay(pupil, dayOf('12/01'))), list('25/01', 'AB')],
      ...[asked('25/01', 'B', 'ajout'), call('25/01')],
    ],
    '04 AB, 15 A, 22 A, 25 AB',
  ],
  'struck off, and put back once the call since was taken back: never away': [
    [
      list('05/10', 'AB'),
      call('05/10'),
      corrected('B', (pupil) => withLastDay(pupil, dayOf('05/10'))),
      call('12/01'),
      (register) => withCall(register, dayOf('12/01'), 'aucun'),
      putBack('14/01', 'B', 'parti'),
      call('12/01'),
    ],
    '05 AB, 12 AB',
  ],
  'an import that is taken back and done again changes nothing': [
    [
      ...[list('05/10', 'AB'), call('05/10'), list('06/10', 'ABCD'), list('06/10', 'AB'), list('06/10', 'ABEF')],
      ...[asked('08/10', 'EF', 'rentrée'), call('08/10')],
    ],
    '05 ABEF?, 08 ABEF',
  ],
  'of two children of one name one leaves in February and comes back in April': [
    [
      ...[list('05/10', 'AB'), call('05/10', '18/02'), list('18/02', 'A'), call('19/02', '19/04')],
      ...[list('20/04', 'AB'), call('20/04'), asked('22/04', 'B', 'ajout')],
    ],
    '05 AB, 18 AB, 19 A, 19 A, 20 AB',
  ],
  'who was put away by mistake and is back before the next call was never away': [
    [
      list('05/10', 'AB'),
      call('05/10'),
      list('05/10', 'A'),
      list('12/10', 'AB'),
      call('12/10'),
      asked('12/10', '', 'ajout'),
    ],
    '05 AB, 12 AB',
  ],
  'who was put away by mistake and is missed later was there all the time, if the teacher says so': [
    [
      list('05/10', 'AB'),
      call('05/10'),
      list('05/10', 'A'),
      call('06/10'),
      list('08/10', 'AB'),
      asked('08/10', 'B', 'rentrée'),
    ],
    '05 AB, 06 AB?',
  ],
  'who came in January and was put away by mistake in March was there since January': [
    [
      ...[list('05/10', 'A'), call('05/10'), list('12/01', 'AB'), asked('12/01', 'B', 'ajout'), call('12/01')],
      ...[list('12/03', 'A'), call('15/03'), list('16/03', 'AB'), asked('16/03', 'B', 'rentrée'), call('16/03')],
    ],
    '05 A, 12 AB, 15 AB?, 16 AB',
  ],
  'typed anew on the day after, restored and put together, a child was never away: there is nothing to ask': [
    [
      ...[list('05/10', 'AB'), call('05/10'), list('05/10', 'A'), call('06/10'), list('06/10', 'AC')],
      ...[list('08/10', 'ABC'), together('C', 'B'), list('08/10', 'AB'), asked('08/10', '', 'ajout')],
    ],
    '05 AB, 06 AB?',
  ],
  'who left in April, was typed anew in May, restored and put together with that entry keeps all that was called since':
    [
      [
        ...[list('05/10', 'AB'), call('05/10', '23/04'), list('23/04', 'B'), call('30/04'), list('03/05', 'BC')],
        ...[asked('03/05', 'C', 'ajout'), call('03/05'), absent('C', '04/05'), call('04/05')],
        ...[list('14/05', 'ABC'), together('C', 'A'), list('14/05', 'AB'), call('14/05'), asked('17/05', '', 'ajout')],
      ],
      '05 AB, 23 AB, 30 B, 03 AB, 04 aB, 14 AB',
    ],
  'the same, with the other entry kept': [
    [
      ...[list('05/10', 'AB'), call('05/10'), list('05/10', 'B'), call('30/04'), list('03/05', 'BC')],
      ...[asked('03/05', 'C', 'ajout'), call('03/05'), list('14/05', 'ABC'), together('A', 'C'), list('14/05', 'BC')],
    ],
    '05 BC, 30 B, 03 BC',
  ],
  'struck off under one entry and called under the other: together, put away and taken back, he is in the call': [
    [
      ...[list('05/10', 'ABC'), call('05/10'), corrected('A', (pupil) => withLastDay(pupil, dayOf('05/10')))],
      ...[call('06/10'), together('B', 'A'), list('06/10', 'AC'), list('06/10', 'C'), list('08/10', 'AC')],
      ...[asked('08/10', '', 'ajout'), call('08/10')],
    ],
    '05 AC, 06 AC, 08 AC',
  ],
  'put together by mistake and restored, a child is asked about again': [
    [
      list('05/10', 'AB'),
      together('B', 'A'),
      list('05/10', 'A'),
      call('05/10'),
      list('06/10', 'AB'),
      asked('06/10', 'B', 'rentrée'),
    ],
    '05 AB?',
  ],
  'who came while the date of the phone was lost counts from the next true one on': [
    [
      list('05/10', 'A'),
      call('05/10'),
      list('lost', 'AB'),
      list('12/10', 'AB'),
      call('12/10'),
      asked('12/10', 'B', 'ajout'),
    ],
    '05 A, 12 AB',
  ],
};
test.each(Object.entries(stories))('%s', (_, [steps, figures]) => {
  // The register goes through its stored text after every step, as if the application were
  // restarted each time. A date, an open question or an uncalled day that the text failed to carry
  // would change the figures of a later step.
  const kept = (register: AttendanceRegister) => parseRegisterText(JSON.stringify(registerToJson(register)));
  expect(counted(steps.reduce((register, step) => kept(step(register)), emptyRegister))).toBe(figures);
});

test('a call says whom it lacks: three by name, and how many more', () => {
  // Five pupils are said to have been there on 4 January, when A alone was called. Three of them
  // are named, which leaves 2 for the count.
  const steps = [list('04/01', 'A'), call('04/01'), list('05/01', 'ABCDEF'), asked('05/01', 'BCDEF', 'rentrée')];
  const register = steps.reduce((so, step) => step(so), emptyRegister);
  expect(namesText(pupilsNotCalled(register, dayOf('04/01')))).toBe('YAO Ali, YAO Ali, YAO Ali et 2 autres');
});

test('a register of the first form gives the same figures, and knows who was not called', () => {
  const pupil = (id: string, dates = {}) => ({ id, nom: 'YAO Ali', sexe: 'G', ...dates });
  // The older form has no list of uncalled days, so they must follow from the dates on reading. B
  // is dropped as a `doublon`. C is away on the 6th and back on the 12th, because `au` is the day
  // of return; E last counts on the 5th, because `sortie` is the first day without him.
  const register = parseRegisterText(
    JSON.stringify({
      ...{ version: 1, initialise: true, vu_le: '2026-10-05', seuil: 80, absences: [], fermes: [] },
      eleves: [
        pupil('A', { ne_le: '2017-03-05' }),
        pupil('B', { sortie: '2026-10-06', doublon: true }),
        pupil('C', { absent_entre: [{ du: '2026-10-06', au: '2026-10-12' }] }),
        pupil('D', { entree: '2026-10-12' }),
        pupil('E', { sortie: '2026-10-06' }),
      ],
      appels: ['2026-10-05', '2026-10-06', '2026-10-12'],
      appels_a_valider: ['2026-10-12'],
    }),
  );
  expect(counted(register)).toBe('05 ACE, 06 A, 12 ACD?');
  // Without his entry date D counts from the start, and the calls of the 5th and 6th turn out to
  // lack him. This works only if reading noted that he wasn't called then.
  expect(counted(corrected('D', (one) => withEntry(one, undefined))(register))).toBe('05 ACDE?, 06 AD?, 12 ACD?');
  // E is on the list again on 13 October. Calls were taken on the 6th and 12th while he was gone,
  // so he is given a gap and the earlier figures stay as they were.
  expect(counted(list('13/10', 'ACDE')(register))).toBe('05 ACE, 06 A, 12 ACD?');
});

test('the pupils follow the class list, in its order', () => {
  const pupil = (student_id: string, nom: string, sexe?: string) => ({ student_id, nom, prenoms: 'Awa', sexe });
  const [one, two, three] = [pupil('E1', 'YAO', 'f'), pupil('E2', 'KOFFI', 'M'), pupil('E3', 'Éhui')];
  // The record with an empty id is passed over. The call matters for what follows: a pupil who was
  // never called would leave the register altogether instead of getting an exit.
  const first = call('05/10')(syncRegisterPupils(emptyRegister, [one, two, pupil('', 'X')], '2026-10-05', true));
  expect([...first.pupils.values()]).toMatchObject([{ sex: 'G' }, { name: 'YAO Awa', sex: 'F' }]);
  // The very same object must come back, so that a caller can tell by identity that nothing
  // changed.
  expect(syncRegisterPupils(first, [one, two], '2026-10-06', true)).toBe(first);
  // An empty list changes nothing, even when it is said to be complete; otherwise it would strike
  // off the whole class.
  expect(syncRegisterPupils(first, [], '2026-10-06', true)).toBe(first);
  const second = syncRegisterPupils(first, [one, three], '2027-03-12', true);
  // The accent doesn't push `Éhui` behind the plain letters. E2 has left the list, so his place
  // comes from comparing names, before YAO. He still counts on 12 March, the day of the sync,
  // which makes the 13th his exit.
  expect(Array.from(second.pupils.values(), ({ id, sex, exit }) => [id, sex, exit])).toEqual([
    ['E3', '', undefined], // nobody noted it
    ['E2', 'G', '2027-03-13'],
    ['E1', 'F', undefined],
  ]);
  // A list that isn't complete neither brings back who has left nor strikes off who is missing
  // from it.
  const partial = syncRegisterPupils(second, [two], '2027-03-20', false);
  expect(partial.pupils.get('E2')!.exit).toBe('2027-03-13');
});

test('a last day that the teacher chose stays while the class list names the pupil, and ends when he comes back to it', () => {
  const left = [list('05/10', 'AB'), corrected('A', (pupil) => withLastDay(pupil, '2027-02-16'))];
  const kept = left.reduce((register, step) => step(register), emptyRegister);
  expect(list('17/02', 'AB')(kept)).toBe(kept);
  // Once the list drops A too, his last day no longer counts as chosen, though the date itself
  // stays. From then on his return to the list ends the exit, which on 17 February it did not.
  const gone = list('01/03', 'B')(kept);
  expect(gone.pupils.get('A')!.exit).toBe('2027-02-17');
  expect(list('01/04', 'AB')(gone).pupils.get('A')!.exit).toBeUndefined();
});

test('dates of a pupil that contradict each other are refused', () => {
  const pupil: RegisterPupil = { id: 'E1', name: 'KOFFI Awa', sex: 'F', entry: '2026-10-08' };
  expect(() => withLastDay(pupil, '2026-10-07')).toThrow('Le dernier jour compté ne peut pas précéder');
  // The last day may be the day of entry, which leaves one counted day. `exit` is the day after,
  // and `lastCountedDay` undoes that step.
  expect(withLastDay(pupil, '2026-10-08').exit).toBe('2026-10-09');
  const left = withLastDay(pupil, '2027-03-12');
  expect(lastCountedDay(left)).toBe('2027-03-12');
  // An entry on 13 March meets an exit on the same day, so no day would be left to count; the 12th
  // still leaves one.
  expect(() => withEntry(left, '2027-03-13')).toThrow("La date d'entrée doit être avant le dernier jour compté.");
  expect(withEntry(left, '2027-03-12').entry).toBe('2027-03-12');
  const back = { ...pupil, away: [{ from: '2027-02-19', to: '2027-04-20' }] };
  expect(withReturnDay(back, '2027-04-19').away).toEqual([{ from: '2027-02-19', to: '2027-04-19' }]);
  // Coming back on the day the gap began leaves an empty gap. It is removed, and `away` becomes
  // undefined rather than an empty list.
  expect(withReturnDay(back, '2027-02-19').away).toBeUndefined();
});
