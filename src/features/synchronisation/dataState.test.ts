/*
 * Checks as tables the two functions that turn sync data into text for the teacher. The first
 * table lays small overrides over a state where all is fresh and sent, then compares the chips'
 * labels. The second builds an operation from plain objects and compares each row as a single
 * line, phone value before server value.
 */
import { expect, test } from 'vitest';
import type { Operation } from '../../data/mainStore/queue';
import type { SyncStatus } from '../../data/sync/status';
import { conflictComparisonRows } from './conflictComparisonRows';
import { dataStates, type ResultProvenance } from './dataState';

/**
 * On its own this gives no chip, so each label expected below comes from the overrides of its
 * case.
 */
const fresh: ResultProvenance = {
  fromLocalCopy: false,
  localCopyDate: new Date(2026, 0, 5, 9, 7),
  resultsToRecompute: false,
  computedOnPhone: false,
  computedWithPendingChanges: false,
};
const sent: SyncStatus = { state: 'aJour', pendingCount: 0, blockedCount: 0, orphanCount: 0, justSent: false };

// An exclamation mark after a label stands for a highlighted chip. The third case has both a local
// copy and a calculation on the phone, and expects only the latter to be named.
test.each<[Partial<ResultProvenance>, Partial<SyncStatus>, string[]]>([
  [{}, { justSent: true }, []],
  [{ fromLocalCopy: true }, {}, ['Hors ligne']],
  [
    { fromLocalCopy: true, computedOnPhone: true },
    { state: 'enAttente', pendingCount: 2 },
    ['Calculé sur ce téléphone', '2 modifications à envoyer'],
  ],
  [{ resultsToRecompute: true }, { state: 'enCours', pendingCount: 1 }, ['Notes à actualiser !', 'Synchronisation…']],
  [{}, { state: 'aResoudre', pendingCount: 4, blockedCount: 1 }, ['1 conflit à résoudre !']],
  [{}, { state: 'suspendue', pendingCount: 4 }, ['Synchronisation en attente !']],
  [{}, { state: 'enAttente', pendingCount: 1 }, ['1 modification à envoyer']],
])('%o, %o', (from, status, labels) => {
  const states = dataStates({ ...fresh, ...from }, { ...sent, ...status });
  // Compares the whole list, so the order of the chips and the absence of others are checked too.
  expect(states.map(({ label, highlighted }) => label + (highlighted ? ' !' : ''))).toEqual(labels);
});

/**
 * Spread into the server's value as well, where only the mark becomes 0: this proves that zero is
 * shown as a mark and not as a blank.
 */
const mark = { discipline: 'Dictee', note_obtenue: 12.5, bareme: 20 };
// Columns: operation type, what the phone wrote, what the server holds, expected rows. The null
// for effacer_note stands for a server without a mark, hence aucune rather than a dash.
test.each<[Operation['type'], object, object | null | undefined, string[]]>([
  ['enregistrer_note', mark, { ...mark, note_obtenue: 0 }, ['Note : 12,5 / 20 | 0 / 20']],
  ['effacer_note', mark, null, ['Note : effacée | aucune']],
  ['enregistrer_appreciation', { texte: 'Bien' }, { texte: '' }, ['Appréciation : Bien | —']],
  ['archiver_eleve', {}, { active: true }, ['Dans la classe : non (supprimé) | oui']],
  ['restaurer_eleve', {}, { active: false }, ['Dans la classe : oui | non (supprimé)']],
  [
    'creer_classe',
    { nom: 'A', niveau: 'CM1' },
    { nom: 'B' },
    ['Nom : A | B', 'Niveau : CM1 | —', 'Année scolaire : — | —'],
  ],
  [
    'modifier_ecole',
    { champs: { nom: 'EPP 1', localite: '' } },
    { nom: 'EPP 2' },
    ['Nom : EPP 1 | EPP 2', 'Localité : — | —'],
  ],
  [
    'modifier_classe',
    { champs: { baremes_personnalises: { compositions: { Dictee: 20, Lecture: 10 }, base_moyenne: 10 } } },
    { baremes_personnalises: { base_moyenne: null } },
    ['Barèmes : Dictée 20, Lecture 10 ; moyenne sur 10 | ceux du niveau'],
  ],
])('%s %o against %o', (type, donnees, valeur, lines) => {
  // Both sides are stored as text, as the function expects to parse them. An undefined valeur
  // would vanish in stringify, while null stays.
  const operation = { type, donnees: JSON.stringify(donnees), reponse: JSON.stringify({ version: 2, valeur }) };
  // The cast is enough because the function reads just these three fields.
  const fields = conflictComparisonRows(operation as Operation);
  expect(fields.map(({ label, here, onServer }) => `${label} : ${here} | ${onServer}`)).toEqual(lines);
});
