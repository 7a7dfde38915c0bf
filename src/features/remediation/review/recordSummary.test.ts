/*
 * Checks the one-line summaries against the real guide, read from the assets folder, so the tests
 * must run from the directory that contains it. The cases cover a missing level, a null group and
 * a record without content.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { loadPnapasGuide } from '../guides/loadPnapasGuide';
import { recordSummary } from './recordSummary';

const guide = await loadPnapasGuide((name) => readFile(`assets/${name}`, 'utf8'));
const known = { guide, groupNames: new Map([['G1', 'Les lions']]) };
const date = '2026-10-05';

// Some expectations are patterns rather than plain strings, which toEqual accepts where toBe would
// not. The acquisition's wording is left open that way.
test.each([
  [
    'evaluation_aser',
    { niveau_id: 'LEC-MOT', phase: 'mi_parcours', cas_litigieux: true, date },
    'Mot · Mi-parcours · Cas litigieux · 05/10/2026',
  ],
  ['evaluation_aser', { phase: 'initiale', date }, 'Non évalué · Évaluation initiale · 05/10/2026'],
  [
    'observation_cp',
    { acquisition_id: 'CP-LE-01', etat: 'en_cours', elements_proposes: 5, elements_reussis: 1, date },
    expect.stringMatching(/^.+ : En cours · 1 réussi sur 5 · 05\/10\/2026$/),
  ],
  ['affectation', { groupe_id: 'G1', motif: 'À la demande des parents', date }, 'Les lions · À la demande des parents · 05/10/2026'], // prettier-ignore
  ['affectation', { groupe_id: null, date }, 'Sans groupe · 05/10/2026'],
  ['seance', undefined, 'contenu indisponible'],
])('what the teacher decides about a record of the kind %s is told', (kind, donnees, summary) => {
  expect(recordSummary(kind, donnees, known)).toEqual(summary);
});
