/*
 * Checks the choice of the last work and the progress of a preparation as pure functions, with a
 * fixed `now` instead of the device's clock.
 */
import { expect, test } from 'vitest';
import { isWithinLatestSheetWindow, lastWork, preparationProgress } from './lastWork';
import { listedSheet } from '../../sheetCopies';

const now = new Date('2026-10-05T18:00:00Z');

// Eight hours before 18:00 is 10:00:00. The limit is strict, so that very second is already too
// old and the next one is recent. 18:10 lies ahead of `now`, gives a negative age and counts as
// recent.
test.each([
  ['2026-10-05T10:00:01', true],
  ['2026-10-05T10:00:00', false],
  ['2026-10-05T18:10:00', true],
])('a sheet of %s is recent: %s', (moment, recent) =>
  expect(isWithinLatestSheetWindow(new Date(`${moment}Z`), now)).toBe(recent),
);

test('a preparation comes first, until its sheet is made', () => {
  const begun = { niveau: 'CM1', discipline: 'EDHC', position: 'Le drapeau', enregistre_le: '2026-10-05T17:00:00Z' };
  const sheet = (position: string, date_generation: string) =>
    listedSheet({ fiche_id: position, niveau: 'CM1', discipline: 'EDHC', position, date_generation });
  const [older, newer] = [sheet('La paix', '2026-10-05T16:00:00'), sheet('Le vote', '2026-10-05T16:30:00')];
  expect(lastWork([older, newer], begun, now)).toEqual({ preparation: begun });
  // « le drapeau » matches « Le drapeau » because case is ignored, and even a sheet of September
  // ends the preparation. The choice then falls on the newest of the recent sheets, 16:30 before
  // 16:00.
  expect(lastWork([older, newer, sheet('le drapeau', '2026-09-01')], begun, now)).toEqual({ sheet: newer });
  // The preparation is nine hours old and the sheet a month old, so neither is shown; `never` is
  // false since a sheet does exist.
  expect(lastWork([sheet('La paix', '2026-09-01')], { ...begun, enregistre_le: '2026-10-05T09:00:00Z' }, now)).toEqual({
    never: false,
  });
  expect(lastWork([], undefined, now)).toEqual({ never: true });
  // An unknown list isn't an empty one: it doesn't prove that the teacher has no sheet.
  expect(lastWork(undefined, undefined, now)).toEqual({ never: false });
});

test('how far a preparation is', () => {
  expect(preparationProgress({ niveau: 'CM1', discipline: 'Francais' })).toEqual({
    ...{ title: 'Français', status: 'En cours 2/3', action: 'Continuer', done: 2 / 3 },
  });
  expect(preparationProgress({ niveau: 'CM1', discipline: 'EPS', position: 'La course' })).toEqual({
    ...{ title: 'EPS · La course', status: 'Fiche à générer', action: 'Reprendre' },
  });
});
