import { counted } from '../../core/numbers';
export type SyncState =
  /** Nothing is left to send. */
  | 'aJour'
  | 'enAttente'
  /** A run is sending. */
  | 'enCours'
  /** The backend was out of reach or failed. */
  | 'impossible'
  /** The backend refused the exchange, or the queue belongs to another identity. */
  | 'suspendue'
  /** The teacher must decide about a conflict or a refusal. */
  | 'aResoudre';

export type SyncFailureReason =
  | 'autorisation'
  | 'miseAJour'
  | 'sessionAilleurs'
  | 'deconnecte'
  | 'serveurNonAJour'
  | 'indisponible'
  | 'connexion'
  | 'telephonePlein'
  | 'ancienneIdentite';

export interface SyncStatus {
  readonly state: SyncState;
  /** Operations of the queue, whatever their state. */
  readonly pendingCount: number;
  /** Those in conflict or refused. */
  readonly blockedCount: number;
  /** The end of the last run that sent something and left the queue empty. */
  readonly lastSuccessAt?: Date;
  /** Technical detail of the last failure. */
  readonly message?: string;
  /** Operations that an older identity of this phone left behind: they are never sent. */
  readonly orphanCount: number;
  /** The run that published this sent at least one operation. */
  readonly justSent: boolean;
  /** Why the last run stopped; only with `impossible` and `suspendue`. */
  readonly cause?: SyncFailureReason;
}

/** How the synchroniser reads a refusal of the backend. */
export function reasonForServerCode(code: string | undefined): SyncFailureReason {
  if (code?.startsWith('AUTH_')) return 'autorisation';
  if (code === 'MISE_A_JOUR_REQUISE') return 'miseAJour';
  if (code === 'SESSION_AILLEURS') return 'sessionAilleurs';
  if (code === 'COMPTE_DECONNECTE') return 'deconnecte';
  return code === 'SERVICE_INDISPONIBLE' ? 'serveurNonAJour' : 'indisponible';
}

/** The one honest line about the teacher's data. */
export function syncStatusSummary(status: SyncStatus): string {
  const { state, pendingCount, blockedCount, orphanCount, cause, justSent } = status;
  if (blockedCount > 0)
    return `${counted(blockedCount, 'conflit')} à résoudre — vos données restent conservées sur ce téléphone`;
  if (state === 'enAttente') return `${counted(pendingCount, 'modification')} en attente de synchronisation`;
  if (state === 'enCours') return 'Synchronisation en cours…';
  if (state === 'impossible' || state === 'suspendue') return causeTexts[cause ?? 'indisponible'];
  if (orphanCount > 0)
    return orphanCount === 1
      ? "1 modification d'une ancienne identité de l'appareil n'a pas été envoyée"
      : `${orphanCount} modifications d'une ancienne identité de l'appareil n'ont pas été envoyées`;
  return justSent
    ? 'Synchronisation terminée — sauvegardé sur le serveur'
    : 'Toutes vos modifications sont sauvegardées sur le serveur';
}

const unavailable =
  'Synchronisation momentanément indisponible. Vos modifications restent enregistrées sur ce téléphone.';
const causeTexts: Readonly<Record<SyncFailureReason, string>> = {
  connexion: 'Pas de connexion au serveur. Vos modifications restent enregistrées sur ce téléphone.',
  telephonePlein:
    "La mémoire du téléphone est pleine : la synchronisation ne peut pas se faire. Vos modifications restent enregistrées. Libérez de l'espace (photos, vidéos, WhatsApp), puis réessayez.",
  autorisation:
    "Synchronisation refusée : cet appareil n'est pas reconnu par le serveur. Vos modifications restent enregistrées sur ce téléphone.",
  miseAJour:
    "Synchronisation suspendue : une mise à jour de l'application est nécessaire. Vos modifications restent enregistrées sur ce téléphone.",
  ancienneIdentite:
    "Synchronisation suspendue : ces modifications appartiennent à une ancienne identité de l'appareil.",
  sessionAilleurs:
    'Votre compte est ouvert sur votre autre appareil. Vos modifications restent enregistrées ici : choisissez « Utiliser ici » pour les envoyer.',
  deconnecte:
    'Votre compte est déconnecté. Vos modifications restent enregistrées ici : choisissez « Connecter » pour les envoyer.',
  serveurNonAJour: unavailable,
  indisponible: unavailable,
};
