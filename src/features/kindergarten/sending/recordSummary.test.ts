/*
 * Checks the text for an observation, for a corrected sheet and for a missing record.
 */
import { expect, test } from 'vitest';
import { recordSummary } from './recordSummary';

test('a record says what it holds, a sheet as the teacher corrected it', () => {
  const observation = { niveau: 'GS', appreciation: 'en_cours', critere: 'Compte', date: '2026-10-05', aide: '' };
  expect(recordSummary(observation)).toBe("05/10/26\nCompte\nEn cours d'acquisition");
  const contenu = { en_tete: { Position: 'Les formes' }, deroulement: [{ consigne: 'Trace', production: 'Un rond' }] };
  // Key 0 is the step's position: its "consigne" is replaced while "production" stays. The sheet
  // has no "Seance", hence the empty line expected below.
  const modifications = { deroulement: { 0: { consigne: 'Dessine' } } };
  expect(recordSummary({ contenu, modifications })).toBe('Les formes\n\nDessine\nUn rond');
  expect(recordSummary(undefined)).toBe('Contenu indisponible');
});
