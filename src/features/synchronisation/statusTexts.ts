import type { SyncStatus } from '../../data/sync/status';

/** The line under the summary: it never calls saved what has not been sent. */
export function whereChangesAre({ state, orphanCount }: SyncStatus): string {
  if (state !== 'aJour')
    return 'Vos modifications sont enregistrées sur ce téléphone. Elles seront sauvegardées sur le serveur dès que la connexion le permettra.';
  return `Vos ${orphanCount > 0 ? 'autres ' : ''}modifications sont enregistrées sur ce téléphone et sauvegardées sur le serveur.`;
}

export const orphansText = (count: number): string =>
  `Ce téléphone contient ${count} modification(s) non synchronisée(s) d'une ancienne identité de l'appareil (par exemple après une réinitialisation). Elles ne sont jamais envoyées sous l'identité actuelle. Contactez le service client avec votre code de récupération pour les récupérer.`;
