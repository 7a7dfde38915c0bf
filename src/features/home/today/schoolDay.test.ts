import { expect, test } from 'vitest';
import { daysOfClass } from '../../calendar/classDays';
import { calendarDay } from './schoolDay';

const year = {
  ...{ annee: '2026-2027', theme: '', rentree: '2026-09-14', trimestres: [], evaluations: {} },
  conges: [{ nom: 'Congés de Noël', debut: '2026-12-18', fin: '2027-01-01' }],
};
const days = daysOfClass(
  { '2026-2027': year },
  '2026-2027',
  new Map([
    ['2026-12-07', 'ferie'],
    ['2026-12-18', 'vacances'],
  ]),
);
const soon = 'Congés de Noël à partir du vendredi 18 décembre';

test.each([
  ['2026-09-11', "Hors de l'année 2026-2027.", undefined],
  ['2026-12-03', undefined, undefined],
  ['2026-12-04', undefined, soon],
  ['2026-12-07', "Jour férié : pas de classe aujourd'hui. Bonne journée !", soon],
  ['2026-12-09', "Pas de classe aujourd'hui. Bonne journée !", soon],
  ['2026-12-18', "Congés de Noël jusqu'au vendredi 1er janvier. Bonnes vacances !", undefined],
])('on %s: %s, %s', (day, free, holidaysSoon) =>
  expect(calendarDay(year, day, days.closedBy(day))).toMatchObject({ free, holidaysSoon }),
);
