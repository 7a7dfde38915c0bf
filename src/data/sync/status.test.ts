/*
 * Checks the line shown for each state of synchronisation, and which fact wins where several hold
 * at once.
 */
import { expect, test } from 'vitest';
import { syncStatusSummary, type SyncStatus } from './status';

/**
 * Nothing waits and nothing failed: each row below changes only the fields it names, and the last
 * one none.
 */
const base: SyncStatus = { state: 'aJour', pendingCount: 0, blockedCount: 0, orphanCount: 0, justSent: false };
const kept = 'Vos modifications restent enregistrées sur ce téléphone.';

// Several rows set two facts to fix their order: a conflict hides a run in progress, waiting
// changes hide those of an older identity, and these hide a success just reached. A missing cause
// reads the same as `serveurNonAJour`.
test.each<[string, Partial<SyncStatus>]>([
  ['1 conflit à résoudre — vos données restent conservées sur ce téléphone', { state: 'enCours', blockedCount: 1 }],
  ['2 conflits à résoudre — vos données restent conservées sur ce téléphone', { state: 'aResoudre', blockedCount: 2 }],
  ['1 modification en attente de synchronisation', { state: 'enAttente', pendingCount: 1 }],
  ['12 modifications en attente de synchronisation', { state: 'enAttente', pendingCount: 12, orphanCount: 1 }],
  ['Synchronisation en cours…', { state: 'enCours', pendingCount: 1 }],
  [`Pas de connexion au serveur. ${kept}`, { state: 'impossible', cause: 'connexion' }],
  [`Synchronisation momentanément indisponible. ${kept}`, { state: 'impossible' }],
  [`Synchronisation momentanément indisponible. ${kept}`, { state: 'suspendue', cause: 'serveurNonAJour' }],
  [
    `Synchronisation suspendue : une mise à jour de l'application est nécessaire. ${kept}`,
    { state: 'suspendue', cause: 'miseAJour' },
  ],
  ["1 modification d'une ancienne identité de l'appareil n'a pas été envoyée", { orphanCount: 1, justSent: true }],
  ['Synchronisation terminée — sauvegardé sur le serveur', { justSent: true }],
  ['Toutes vos modifications sont sauvegardées sur le serveur', {}],
])('%s', (text, status) => {
  expect(syncStatusSummary({ ...base, ...status })).toBe(text);
});
