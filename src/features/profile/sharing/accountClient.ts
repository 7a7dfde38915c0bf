import type { JsonObject } from '../../../api/exchange';
import type { Method, RequestClient } from '../../../api/requestClient';
import { ServerRefusal, UnreadableAnswerError } from '../../../core/errors';
import { mapIn, textOf, versionIn } from '../../../data/json';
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
  /** The `data` of a success. */
  const ask = async (method: Method, path: string, body?: object): Promise<JsonObject> => {
    const { status, answer } = await requests.sendForStatus(method, path, body);
    const { code, message } = answer;
    if (status === 200 && answer['status'] === 'SUCCESS') return mapIn(answer['data']);
    // A portal's page must not pass for an empty profile, nor for a refusal.
    if (code === undefined && message === undefined) throw new UnreadableAnswerError('not an answer of the backend');
    throw new ServerRefusal(status, textOf(code), textOf(message) ?? '');
  };
  const read = (data: JsonObject): AccountProfile => ({
    id: textOf(data['compte_id']) ?? '',
    version: versionIn(data['version']),
    texts: textsOf(mapIn(data['profil'])),
    decision: decisionOf({ ...mapIn(data['consentement']), transmise: true }),
  });
  return {
    fetchProfile: async () => read(await ask('GET', '/compte/profil')),
    /** The profile as written; nothing where it has changed since the expected version. */
    pushProfile: (changes: ProfileChanges): Promise<AccountProfile | undefined> =>
      ask('POST', '/compte/profil', changes).then(read, (failure: unknown) => {
        if (failure instanceof ServerRefusal && failure.status === 409 && !isAboutSession(failure)) return undefined;
        throw failure;
      }),
    async sendConsent({ version, decision, le }: SharingDecision): Promise<void> {
      await ask('POST', '/compte/consentement', { version, decision, decide_le: le });
    },
  };
};

const isAboutSession = ({ code }: ServerRefusal) => code === 'SESSION_AILLEURS' || code === 'COMPTE_DECONNECTE';
