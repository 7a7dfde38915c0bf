/*
 * Follows a timetable line through its form: entryOf fills the entry, changeEntry applies each
 * change as if it were typed, and lineOf gives back either a line or the message that refuses it.
 * The messages are compared word for word.
 */
import { expect, test } from 'vitest';
import { changeEntry, entryOf, lineOf, type LineEntry } from './lineEntry';

const activity = { debut: '7h30', fin: '08H00', activite: 'Lecture', duree_min: 0, note: 'Livre p. 4' };
/**
 * Begins with an empty entry and applies the changes in order, so that a later one meets the
 * duration that the earlier ones worked out.
 */
const typed = (...changes: Partial<LineEntry>[]) => lineOf(changes.reduce(changeEntry, entryOf(undefined)));
const lesson = { start: '8:00', end: '9 h 05', activity: ' Dictée ' };

test('a line comes back as it was, in the written form of times', () => {
  expect(entryOf(activity)).toMatchObject({ start: '07:30', end: '08:00', duration: '' });
  // The stored duration of 0 opens as an empty field, so 08H00 less 07H30 gives the 30. The note
  // comes from the second argument, as an entry has no place for it.
  expect(lineOf(entryOf(activity), activity)).toEqual({ ...activity, debut: '07H30', duree_min: 30 });
  expect(entryOf({ section: 'APRÈS-MIDI' })).toMatchObject({ isSeparator: true, label: 'Après-midi' });
  expect(typed({ isSeparator: true, label: 'récréation ' })).toEqual({ section: 'RÉCRÉATION' });
});

test('the duration follows the times until it is typed', () => {
  const duration = (...changes: Partial<LineEntry>[]) => changes.reduce(changeEntry, entryOf(undefined)).duration;
  const times = [{ start: '8:00' }, { end: '8h45' }];
  expect(duration(...times)).toBe('45');
  expect(duration(...times, { duration: '40' }, { end: '9h00' })).toBe('40');
  // Clearing the field hands the duration back to the times, which fill it at their next change:
  // 9h00 less 8:00 is 60.
  expect(duration(...times, { duration: '' }, { end: '9h00' })).toBe('60');
  // an official line has a duration that nobody typed; one that differs from its times was
  const corrected = (duree_min: number) => changeEntry(entryOf({ ...activity, duree_min }), { end: '9h00' }).duration;
  expect([corrected(30), corrected(20)]).toEqual(['90', '20']);
  expect(typed(lesson, { duration: '' })).toMatchObject({ fin: '09H05', activite: 'Dictée', duree_min: 65 });
  expect(typed(lesson, { duration: '4,5' })).toBe("« 4,5 » n'est pas un nombre entier.");
});

const badTime = "Indiquez l'heure de début et l'heure de fin, par exemple 08:00.";
test.each([
  [{ ...lesson, end: '8:00' }, "L'heure de fin doit suivre l'heure de début."],
  [{ ...lesson, start: '8.00' }, badTime],
  [{ ...lesson, end: '9h5' }, badTime],
  [{ ...lesson, end: '25h00' }, badTime],
  [{ ...lesson, start: '7h75' }, badTime],
  [{ ...lesson, activity: ' ' }, "Indiquez le nom de l'activité."],
  [{ isSeparator: true, label: ' ' }, 'Indiquez le libellé du séparateur.'],
])('%j is refused', (entry, message) => expect(typed(entry)).toBe(message));
