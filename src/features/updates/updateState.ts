import type { InstalledPackage } from '../../platform/platform';

/** `jamais` checked, a check runs, and how the last one ended: a release was found, nothing was within reach, or it was no good. */
export type CheckStatus = 'jamais' | 'enCours' | 'reussie' | 'horsLigne' | 'erreur';

export type UpdatePhase =
  | 'aucune'
  | 'telechargement'
  | 'controle'
  | 'autorisation'
  | 'installation'
  | 'confirmation'
  | 'annulee'
  | 'refusee'
  | 'echec'
  | 'terminee';

export interface Installation extends Partial<Omit<InstalledPackage, 'versionCode' | 'versionName'>> {
  readonly versionCode: number;
  readonly versionName: string;
}

/** The newest version that is known, which may be the installed one. */
export interface AnnouncedRelease {
  readonly versionCode: number;
  readonly version: string;
  readonly news: readonly string[];
  readonly publishedAt?: Date | undefined;
  /** Of the file that is to be fetched. */
  readonly sizeBytes?: number | undefined;
}

/** Where an update stands, as every screen shows it. */
export interface UpdateState {
  readonly installation?: Installation | undefined;
  readonly manifest?: AnnouncedRelease | undefined;
  /** The last check that succeeded. */
  readonly lastCheckAt?: Date | undefined;
  readonly checkStatus: CheckStatus;
  readonly phase: UpdatePhase;
  readonly receivedBytes: number;
  readonly totalBytes: number;
  /** Explains the phase, or how it ended. */
  readonly message?: string | undefined;
  /** The first launch since the version went up. */
  readonly justInstalled: boolean;
  /** The announced version lies on the phone. */
  readonly packageReady: boolean;
  /** It is being fetched without having been asked for. */
  readonly backgroundDownload: boolean;
  /** There is a newer version, and no room to fetch it: nothing else is known of it. */
  readonly lacksRoom: boolean;
  /** When the phone first heard of the announced version. */
  readonly detectedAt?: Date | undefined;
}

export const initialState: UpdateState = {
  checkStatus: 'jamais',
  phase: 'aucune',
  receivedBytes: 0,
  totalBytes: 0,
  justInstalled: false,
  packageReady: false,
  backgroundDownload: false,
  lacksRoom: false,
};

/** The announced release where it is newer than the installed one. */
export function newerRelease({ installation, manifest }: UpdateState): AnnouncedRelease | undefined {
  return installation && manifest && installation.versionCode < manifest.versionCode ? manifest : undefined;
}

export const isBusy = ({ phase }: UpdateState): boolean =>
  phase === 'telechargement' || phase === 'controle' || phase === 'installation';

/** From 0 to 1; nothing while the end is unknown. */
export function downloadFraction({ receivedBytes, totalBytes }: UpdateState): number | undefined {
  return totalBytes < 1 ? undefined : Math.min(1, Math.max(0, receivedBytes / totalBytes));
}

export function percentage(state: UpdateState): number | undefined {
  const fraction = downloadFraction(state);
  return fraction === undefined ? undefined : Math.floor(fraction * 100);
}

const phaseTexts: Partial<Record<UpdatePhase, string>> = {
  telechargement: 'Téléchargement en cours',
  controle: 'Vérification du fichier',
  autorisation: "Autorisation d'installation requise",
  installation: 'Installation en cours',
  confirmation: 'Confirmation demandée par Android',
  terminee: 'Mise à jour installée',
};

/** The state of the update in a few words. */
export function stateSummaryText(state: UpdateState): string {
  const percent = percentage(state);
  if (state.phase === 'telechargement' && percent !== undefined) return `Téléchargement : ${percent} %`;
  const running = phaseTexts[state.phase];
  if (running) return running;
  const newer = newerRelease(state);
  if (newer) return `Nouvelle version ${newer.version} disponible`;
  if (state.lacksRoom) return 'Une nouvelle version manque de place';
  if (state.justInstalled) return 'Mise à jour installée';
  if (state.checkStatus === 'enCours') return 'Vérification en cours…';
  if (state.checkStatus === 'horsLigne' && !state.manifest) return 'Hors connexion : vérification impossible';
  if (isCheckImpossible(state)) return 'Vérification impossible pour le moment';
  if (state.checkStatus === 'jamais') return 'Pas encore vérifié';
  return 'Votre application est à jour';
}

/** Nobody can say whether the application is up to date. */
export const isCheckImpossible = ({ checkStatus, installation, manifest }: UpdateState): boolean =>
  ((checkStatus === 'horsLigne' || checkStatus === 'erreur') && !manifest) ||
  (checkStatus !== 'jamais' && checkStatus !== 'enCours' && !installation);
