/*
 * Puts the state of synchronisation into French sentences for the teacher. summaries and
 * whereChangesAre take the same two inputs, the queue's status and the lines of modules that still
 * wait, so that neither speaks of everything as saved while a line remains.
 */
import { counted } from '../../core/numbers';
import { syncStatusSummary, type SyncStatus } from '../../data/sync/status';

/** How the data stand, the most important first. Nothing is called saved while records of a module wait. */
export const summaries = (status: SyncStatus, ofModules: readonly string[]): readonly string[] =>
  ofModules.length > 0 && status.state === 'aJour' && status.orphanCount === 0
    ? ofModules
    : [syncStatusSummary(status), ...ofModules];

/**
 * The first condition that holds decides, so the order counts: a blocked change needs the teacher
 * and goes before progress, a closed account and the connection.
 */
export function whereChangesAre(status: SyncStatus, ofModules: readonly string[]): string {
  const { state, pendingCount, blockedCount, orphanCount, cause } = status;
  if (blockedCount > 0) {
    // pendingCount includes the blocked ones. With 5 pending and 2 blocked, 3 follow and the verb
    // is "partiront"; with 2 and 2 the second sentence is left out.
    const behind = pendingCount - blockedCount;
    const refused =
      blockedCount > 1
        ? "deviennent celles que le serveur n'a pas acceptées"
        : "devient celle que le serveur n'a pas acceptée";
    const then =
      behind > 0 ? ` ${counted(behind, 'autre modification')} ${behind > 1 ? 'partiront' : 'partira'} ensuite.` : '';
    return `Vos modifications sont enregistrées sur ce téléphone. Choisissez ci-dessous ce que ${refused}.${then}`;
  }
  // At exactly 100 no number is given and the sentences below apply.
  if (state === 'enCours' && pendingCount > 100)
    return `Vos modifications sont enregistrées sur ce téléphone. Il en reste ${pendingCount} à envoyer au serveur.`;
  if (cause === 'autorisation')
    return "Rien n'est plus sauvegardé sur le serveur. Seul le service client peut rouvrir votre compte sur ce téléphone : écrivez-lui.";
  if (state !== 'aJour')
    return 'Vos modifications sont enregistrées sur ce téléphone. Elles seront sauvegardées sur le serveur dès que la connexion le permettra.';
  // "autres" limits the claim to the queue's own changes when orphans or module records are still
  // on the phone.
  const others = orphanCount > 0 || ofModules.length > 0 ? 'autres ' : '';
  return `Vos ${others}modifications sont enregistrées sur ce téléphone et sauvegardées sur le serveur.`;
}

export const orphansText = (count: number): string =>
  `Ce téléphone contient ${counted(count, 'modification non synchronisée', 'modifications non synchronisées')} d'une ancienne identité de l'appareil (par exemple après une réinitialisation). Elles ne sont jamais envoyées sous l'identité actuelle. Contactez le service client avec votre code de récupération pour les récupérer.`;
