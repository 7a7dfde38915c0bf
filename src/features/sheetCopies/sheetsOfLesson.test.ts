/*
 * Checks which listed sheets count as those of a lesson, by passing small lists through
 * `listedSheet` and `sheetsOfLesson` and comparing the identifiers that come out, order included.
 */
import { expect, test } from 'vitest';
import { listedSheet } from './listedSheet';
import { sheetsOfLesson } from './sheetsOfLesson';

const sheet = (fiche_id: string, entry: object = {}) =>
  listedSheet({
    ...{ fiche_id, niveau: 'CM1', discipline: 'Histoire', position: "L'Égypte ancienne", date: '20/10/26' },
    ...{ date_generation: '2026-10-19T10:00:00Z', ...entry },
  });

test('a lesson has the sheets of its sessions, made for this year and level', () => {
  // `newer` matches despite its curly apostrophe and missing accent. `last year` was generated in
  // October 2026 like `older`, but its taught day, 21/10/25, decides and falls in 2025-2026.
  const sheets = [
    sheet('older'),
    sheet('newer', { position: 'L’Egypte ancienne', date_generation: '2026-10-20T10:00:00Z' }),
    sheet('exercises', { type_fiche: 'exercices' }),
    sheet('last year', { date: '21/10/25' }),
    sheet('another level', { niveau: 'CM2' }),
    sheet('another subject', { discipline: 'Francais' }),
  ];
  const found = (type?: string) =>
    sheetsOfLesson(
      sheets,
      { level: 'CM1', schoolYear: '2026-2027' },
      { subject: { discipline: 'Histoire' }, lesson: "L'Égypte ancienne", type },
    ).map(({ id }) => id);
  expect([found(), found('exercices')]).toEqual([['newer', 'older'], ['exercises']]);
});

test('the dictation of a text is not its reading', () => {
  const sheets = ['Lecture', 'Dictée'].map((name) => sheet(name, { discipline: 'Francais', sous_matiere: name }));
  const found = (subSubject?: string) =>
    sheetsOfLesson(
      sheets,
      { level: 'CM1', schoolYear: '2026-2027' },
      { subject: { discipline: 'Francais', ...(subSubject && { subSubject }) }, lesson: "L'Égypte ancienne" },
    ).map(({ id }) => id);
  // `Dictee` finds `Dictée` without its accent; no sub-subject finds both, in list order since
  // their dates are equal.
  expect(['Lecture', 'Dictee', undefined].map(found)).toEqual([['Lecture'], ['Dictée'], ['Lecture', 'Dictée']]);
});
