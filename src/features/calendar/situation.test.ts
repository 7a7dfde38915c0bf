/*
 * Fixes the exact French sentences that describe a day in the school year, for one level and in
 * the director's summary. The bundled calendar supplies the dates, so a change to its holidays or
 * evaluations changes the expected texts too.
 */
import { expect, test } from 'vitest';
import { defaultCalendar } from './defaultCalendar';
import { situationOf, summaryOf } from './situation';

const year = defaultCalendar['2026-2027']!;

// Each row is a day, a level and then the expected lines, as many as apply. In the first, 28
// October to 10 December is 3 + 30 + 10 = 43 days.
test.each([
  [
    '2026-10-28',
    'CE1',
    "Aujourd'hui, mercredi 28 octobre 2026",
    "Congés de Toussaint jusqu'au dimanche 1er novembre.",
    'Composition n° 1 : jeudi 10 décembre (dans 43 jours).',
  ],
  [
    '2026-09-01',
    undefined,
    "Aujourd'hui, mardi 1er septembre 2026",
    'Rentrée le lundi 14 septembre 2026.',
    'Congés de Toussaint à partir du vendredi 23 octobre (dans 52 jours).',
  ],
  [
    '2027-05-20',
    'CM2',
    "Aujourd'hui, jeudi 20 mai 2027",
    'Semaine de classe n° 30.',
    "Examen blanc n° 2 : jeudi 20 mai (aujourd'hui).",
    'Grandes vacances à partir du vendredi 30 juillet (dans 71 jours).',
  ],
  [
    '2026-12-17',
    'GS',
    "Aujourd'hui, jeudi 17 décembre 2026",
    'Semaine de classe n° 13.',
    'Congés de Noël et du Nouvel An à partir du vendredi 18 décembre (demain).',
  ],
])('%s for %s', (today, level, ...lines) => {
  expect(situationOf(year, today, level)).toEqual(lines);
});

test('a director reads the next evaluations of all levels and the holidays', () => {
  expect(summaryOf(year, '2026-12-25')).toEqual([
    'CP1 à CM1 · Composition n° 2 : jeudi 4 février (dans 41 jours)',
    'CM2 · Composition n° 2 : jeudi 4 février (dans 41 jours)',
    "Congés de Noël et du Nouvel An jusqu'au dimanche 3 janvier",
  ]);
  // No evaluation is left on 4 June, so both group lines vanish rather than stay empty.
  expect(summaryOf(year, '2027-06-04')).toEqual(['Grandes vacances à partir du vendredi 30 juillet']);
});
