/*
 * Fetches a sponsor's figures from the backend and words the failures of doing so. The sponsor
 * record is read first, because its `inscrit` value decides whether the lists are asked for. If
 * one request fails, the whole load fails, so a partly filled space is not returned.
 */
import type { JsonObject } from '../../api/exchange';
import type { RequestClient } from '../../api/requestClient';
import { ServerRefusal } from '../../core/errors';
import { isConnectionFailure } from '../../core/failureMessages';
import { mapsIn } from '../../data/json';

/** What a sponsor earns, as the backend tells it. */
export interface SponsorSpace {
  readonly conditions: JsonObject;
  /** `inscrit` tells whether the teacher is a sponsor. */
  readonly record: JsonObject;
  /**
   * This list and the two below are empty for a teacher who is not a sponsor.
   */
  readonly commissions: readonly JsonObject[];
  readonly withdrawals: readonly JsonObject[];
  readonly colleagues: readonly JsonObject[];
}

export async function loadSponsorSpace(requests: RequestClient): Promise<SponsorSpace> {
  const read = (name: string) => requests.ask('GET', `/commerce/${name}`);
  // The answer holds its list under the same name as the path: `/commerce/retraits` is read at
  // `retraits`.
  const readList = async (name: string) => mapsIn((await read(name))[name]);
  const [conditions, record] = await Promise.all([read('conditions'), read('parrainage')]);
  // The names follow the order of the variables: `retraits` fills `withdrawals`, `filleuls` fills
  // `colleagues`. Change both together.
  const [commissions = [], withdrawals = [], colleagues = []] =
    record['inscrit'] === true ? await Promise.all(['commissions', 'retraits', 'filleuls'].map(readList)) : [];
  return { conditions, record, commissions, withdrawals, colleagues };
}

/** `shown`: earlier figures stay on the screen. */
export function sponsorFailureText(failure: unknown, shown: boolean): string {
  // A refusal keeps the server's own words, whether or not earlier figures are shown.
  if (failure instanceof ServerRefusal) return failure.message;
  if (isConnectionFailure(failure))
    return shown
      ? "Pas de connexion au serveur. L'actualisation n'a pas abouti. Réessayez quand le réseau revient."
      : "Pas de connexion au serveur. Votre espace parrain s'affichera au retour du réseau.";
  return shown
    ? "L'actualisation n'a pas abouti. Réessayez dans un instant."
    : "Votre espace parrain n'a pas pu être chargé. Réessayez dans un instant.";
}
