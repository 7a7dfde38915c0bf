import type { JsonObject } from '../../../api/exchange';
import type { RequestClient } from '../../../api/requestClient';
import { ServerRefusal, UnreadableAnswerError } from '../../../core/errors';
import { isJsonMap, mapIn, textOf, versionIn } from '../../../data/json';
import type { Resolution, SomeTexts } from './mergeProfiles';
import { decisionOf, textsOf, type SharingDecision } from './sharingMemory';

export interface AccountProfile {
  readonly id: string;
  /** Counts its changes, whoever made them. */
  readonly version: number;
  readonly texts: SomeTexts;
  /** The last decision that the account has received, from whichever phone. */
  readonly decision: SharingDecision | undefined;
}
export interface ProfileChanges {
  readonly version_attendue: number;
  readonly champs: SomeTexts;
  readonly modifie_le: string;
  readonly version_base: number;
  readonly resolutions?: readonly Resolution[];
}

/** The profile and the consent that the backend holds for the teacher's account. A refusal is a `ServerRefusal`. */
export const accountClient = (requests: RequestClient) => {
  const read = (data: JsonObject): AccountProfile => ({
    id: textOf(data['compte_id']) ?? '',
    version: versionIn(data['version']),
    texts: textsOf(mapIn(data['profil'])),
    decision: decisionOf({ ...mapIn(data['consentement']), transmise: true }),
  });
  return {
    async fetchProfile(): Promise<AccountProfile> {
      const data = await requests.ask('GET', '/compte/profil');
      // its eleven texts would pass for emptied ones
      if (!isJsonMap(data['profil'])) throw new UnreadableAnswerError('profil is missing');
      return read(data);
    },
    /** The profile as written; nothing where it has changed since the expected version. */
    pushProfile: (changes: ProfileChanges): Promise<AccountProfile | undefined> =>
      requests.ask('POST', '/compte/profil', changes).then(read, (failure: unknown) => {
        if (failure instanceof ServerRefusal && failure.status === 409 && !isAboutSession(failure)) return undefined;
        throw failure;
      }),
    async sendConsent({ version, decision, le }: SharingDecision): Promise<void> {
      await requests.ask('POST', '/compte/consentement', { version, decision, decide_le: le });
    },
  };
};

const isAboutSession = ({ code }: ServerRefusal) => code === 'SESSION_AILLEURS' || code === 'COMPTE_DECONNECTE';
