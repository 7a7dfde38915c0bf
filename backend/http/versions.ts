import type { Day } from '../../src/core/clock';
import { daysBetween } from '../../src/core/days';
import { Refusal } from './refusal';

/** Which builds of the application may still be used. */
export interface VersionPolicy {
  /** Builds below it are refused, from `refusedFrom` on where that day is given. */
  readonly minimumBuild?: number;
  readonly refusedFrom?: Day;
  /** Builds below it are told of a newer one. */
  readonly latestBuild?: number;
  readonly message?: string;
  readonly download?: string;
}

/** The answer of `/app/version`; a caller that does not name its build is up to date. */
export function evaluateVersion(policy: VersionPolicy, header: string | null, today: Day) {
  const build = Number(header?.split('+')[1] ?? NaN);
  const { minimumBuild = 0, latestBuild = 0, refusedFrom } = policy;
  const daysLeft = refusedFrom ? daysBetween(today, refusedFrom) : 0;
  const state =
    build < minimumBuild
      ? daysLeft > 0
        ? 'MAJ_REQUISE_BIENTOT'
        : 'MAJ_BLOQUANTE'
      : build < latestBuild
        ? 'MAJ_RECOMMANDEE'
        : 'A_JOUR';
  const current = state === 'A_JOUR';
  return {
    etat: state,
    message: current ? null : (policy.message ?? null),
    url_telechargement: current ? null : (policy.download ?? null),
    jours_restants: state === 'MAJ_REQUISE_BIENTOT' ? daysLeft : null,
    bloquer_a_partir_du: build < minimumBuild ? (refusedFrom ?? null) : null,
    build_min: minimumBuild || null,
  };
}

export function refuseOldVersion(policy: VersionPolicy, header: string | null, today: Day): void {
  if (evaluateVersion(policy, header, today).etat !== 'MAJ_BLOQUANTE') return;
  const message = "Cette version de l'application n'est plus autorisée. Mettez l'application à jour pour continuer.";
  throw new Refusal(message, 'MISE_A_JOUR_REQUISE', 426);
}
