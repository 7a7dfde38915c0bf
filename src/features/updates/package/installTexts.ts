/*
 * Translates an event of Android's installer into the phase and message to show and, for some
 * events, a stage and outcome to record. PackageUpdates passes each event through installOutcome
 * and applies what comes back; nothing is kept here. The refusal codes serve another path: they
 * sort the errors thrown when an installation is started, not the events that follow it.
 */
import type { InstallEvent } from '../../../platform/platform';
import type { UpdateState } from '../updateState';

/**
 * The part of the update state that an event replaces. Other fields stay, so a cancelled
 * installation leaves packageReady as it was.
 */
interface Outcome {
  readonly change: Pick<UpdateState, 'phase' | 'message'>;
  /**
   * Spread into recordEvent as its two arguments; left out when there is nothing to record, as on
   * success.
   */
  readonly event?: readonly [stage: string, outcome: string];
}

/** What Android says while it installs, and what it means for the update. */
export function installOutcome({ status, code }: InstallEvent): Outcome {
  if (status === 'confirmation')
    return {
      event: ['confirmation', 'attente'],
      change: {
        phase: 'confirmation',
        message:
          'Android demande votre confirmation : appuyez sur « Installer » (ou « Mettre à jour ») dans la fenêtre affichée.',
      },
    };
  if (status === 'succes')
    return {
      change: {
        phase: 'terminee',
        message: "Mise à jour installée. Rouvrez l'application si elle ne s'est pas relancée.",
      },
    };
  if (status === 'annule')
    return {
      event: ['confirmation', 'annule'],
      change: {
        phase: 'annulee',
        message:
          "Installation annulée. Rien n'a été modifié ; vous pourrez l'installer plus tard sans tout retélécharger.",
      },
    };
  // Every other status ends here, even an empty one: status '' with code 6 records
  // installation/echec and tells of missing storage. Code 2 is the one recorded as bloquee. A
  // missing or unlisted code gets the general text.
  return {
    event: ['installation', code === 2 ? 'bloquee' : 'echec'],
    change: {
      phase: 'echec',
      message: failures.get(code) ?? "L'installation a échoué. Rien n'a été modifié. Réessayez.",
    },
  };
}

/** By the status codes of Android's package installer. */
const failures = new Map<number | undefined, string>([
  [2, "Android a bloqué l'installation (protection de l'appareil). Rien n'a été modifié."],
  [4, "Android a jugé le fichier invalide. Rien n'a été modifié."],
  [
    5,
    "Cette version entre en conflit avec l'application installée (signature différente). Rien n'a été modifié : l'application n'est jamais désinstallée.",
  ],
  [6, 'Espace de stockage insuffisant pour installer la mise à jour. Libérez de la place puis réessayez.'],
  [7, "Cette version n'est pas compatible avec ce téléphone. Rien n'a été modifié."],
  [8, 'Installation impossible pour le moment (délai dépassé). Réessayez.'],
]);

/** The installer looks at the file once more; with these it has refused it for good. */
export const refusalCodes: ReadonlySet<string> = new Set([
  'PAQUET_DIFFERENT',
  'VERSION_INATTENDUE',
  'VERSION_NON_SUPERIEURE',
  'SIGNATURE_DIFFERENTE',
  'EMPREINTE_DIFFERENTE',
  'APK_ILLISIBLE',
  'ANDROID_TROP_ANCIEN',
]);
