/*
 * Keeps the state of profile sharing in the preferences of the phone: one flag, plain texts and
 * JSON texts, each under its own key. The class caches nothing itself, so each getter asks the
 * preferences anew and each setter awaits its write. JSON texts pass through one reader and their
 * fields are then checked one by one, so a value of the wrong shape ends as undefined, a fallback
 * or a missing entry. Only decide looks at the answer of its write and fails when that is
 * negative.
 */
import { AppError } from '../../../core/errors';
import { safeParse } from '../../../core/safeParse';
import { isJsonMap, mapIn, readJsonMap, textOf, versionIn, type JsonMap } from '../../../data/json';
import type { Preferences } from '../../../platform/platform';
import { sharedProfileKeys, type SharedKey } from '../../../data/teacherProfile';
import type { Choice, Conflict, SharedTexts, SomeTexts } from './mergeProfiles';

export type Decision = 'ACCEPTE' | 'REFUSE' | 'RETIRE';
export interface SharingDecision {
  /** Of the conditions that were read. */
  readonly version: number;
  readonly decision: Decision;
  /** When it was taken; empty where the account does not say. */
  readonly le: string;
  /** The backend knows it. */
  readonly transmise: boolean;
}
/** What this phone and the account agreed on last. */
export interface SharingBase {
  readonly device_id: string;
  readonly compte_id: string;
  readonly version: number;
  readonly champs: SharedTexts;
  /** What the teacher has kept on this phone although the account has another text. */
  readonly gardes?: SomeTexts;
  readonly synchronise_le: string;
}

const keys = {
  decision: 'profil_partage_decision',
  waiting: 'profil_partage_en_attente',
  changedAt: 'profil_partage_modifie_le',
  base: 'profil_partage_base',
  conflicts: 'profil_partage_conflits',
  choices: 'profil_partage_choix',
  proposedAt: 'profil_partage_propose_le',
} as const;

/** All that the sharing remembers across restarts. What can't be read counts as absent. */
export class SharingMemory {
  constructor(private readonly preferences: Preferences) {}

  get decision(): SharingDecision | undefined {
    return decisionOf(this.#read(keys.decision));
  }
  async decide(decision: SharingDecision): Promise<void> {
    // The answer of setText tells whether the decision was kept. A negative one becomes an error
    // with a text for the teacher, so that a caller who awaits this does not go on with a decision
    // that a restart would lose.
    if (!(await this.preferences.setText(keys.decision, JSON.stringify(decision))))
      throw new AppError(
        "Votre décision n'a pas pu être enregistrée sur le téléphone. Libérez de l'espace, puis réessayez.",
      );
  }

  /** Changes of this phone wait to be sent. */
  get waiting(): boolean {
    return this.preferences.getFlag(keys.waiting) === true;
  }
  async setWaiting(waiting: boolean): Promise<void> {
    // The getter reads a missing flag as false, so the key is removed instead of storing false.
    await (waiting ? this.preferences.setFlag(keys.waiting, true) : this.preferences.remove(keys.waiting));
  }

  get changedAt(): string | undefined {
    // utcOf answers an empty text for a moment that is missing or can't be read. The || turns it
    // into undefined, where ?? would let it through.
    return utcOf(this.preferences.getText(keys.changedAt)) || undefined;
  }
  async setChangedAt(moment: string): Promise<void> {
    await this.preferences.setText(keys.changedAt, moment);
  }

  /**
   * The texts are SomeTexts here although setBase takes SharedTexts: textsOf leaves out each key
   * without a text, so a reader has to expect gaps.
   */
  get base(): (Omit<SharingBase, 'champs'> & { readonly champs: SomeTexts }) | undefined {
    const stored = this.#read(keys.base);
    const fields = stored?.['champs'];
    // A base without its map of texts counts as absent as a whole. The other texts have a fallback
    // of their own, so a missing device_id alone gives an empty text and keeps the base.
    if (!stored || !isJsonMap(fields)) return undefined;
    return {
      device_id: textOf(stored['device_id']) ?? '',
      compte_id: textOf(stored['compte_id']) ?? '',
      version: versionIn(stored['version']),
      champs: textsOf(fields),
      gardes: textsOf(mapIn(stored['gardes'])),
      synchronise_le: textOf(stored['synchronise_le']) ?? '',
    };
  }
  async setBase(base: SharingBase): Promise<void> {
    await this.preferences.setText(keys.base, JSON.stringify(base));
  }
  get lastExchange(): Date | undefined {
    return safeParse(this.base?.synchronise_le ?? '');
  }

  get conflicts(): Partial<Record<SharedKey, Conflict>> {
    return this.#readEach(keys.conflicts, conflictOf);
  }
  async setConflicts(conflicts: Partial<Record<SharedKey, Conflict>>): Promise<void> {
    await this.preferences.setText(keys.conflicts, JSON.stringify(conflicts));
  }

  get choices(): Partial<Record<SharedKey, Choice>> {
    // Any choix other than ADMINISTRATION, even a missing one, is read as TELEPHONE.
    return this.#readEach(keys.choices, (stored) => ({
      choix: stored['choix'] === 'ADMINISTRATION' ? 'ADMINISTRATION' : 'TELEPHONE',
      ...conflictOf(stored),
    }));
  }
  async setChoices(choices: Partial<Record<SharedKey, Choice>>): Promise<void> {
    // An empty map removes the key. The getter answers an empty map for a missing key as well, so
    // readers see no difference.
    await (Object.keys(choices).length > 0
      ? this.preferences.setText(keys.choices, JSON.stringify(choices))
      : this.preferences.remove(keys.choices));
  }

  get proposedAt(): Date | undefined {
    return safeParse(this.preferences.getText(keys.proposedAt) ?? '');
  }
  async setProposedAt(moment: Date): Promise<void> {
    await this.preferences.setText(keys.proposedAt, moment.toISOString());
  }

  #read = (key: string): JsonMap | undefined => readJsonMap(this.preferences.getText(key));

  /**
   * Goes through sharedProfileKeys and not through what is stored, so unknown names are dropped.
   * An entry that is not a map is left out alone, and the others stay.
   */
  #readEach<T>(key: string, read: (stored: JsonMap) => T): Partial<Record<SharedKey, T>> {
    const stored = this.#read(key) ?? {};
    return Object.fromEntries(
      sharedProfileKeys.flatMap((name) => {
        const value = stored[name];
        return isJsonMap(value) ? [[name, read(value)]] : [];
      }),
    );
  }
}

/** The same object as the account sends it, but for its date. */
export function decisionOf(stored: JsonMap | undefined): SharingDecision | undefined {
  // le comes first, and recu_le serves only where le is null or absent. An undefined input becomes
  // an empty object, which the next check turns away.
  const { version, decision, le, recu_le, transmise } = stored ?? {};
  if (decision !== 'ACCEPTE' && decision !== 'REFUSE' && decision !== 'RETIRE') return undefined;
  // Only a real true counts as transmise; a missing value or the text "true" gives false.
  return { version: versionIn(version), decision, le: utcOf(le ?? recu_le), transmise: transmise === true };
}

/** Older versions kept local times. */
const utcOf = (moment: unknown): string => safeParse(textOf(moment) ?? '')?.toISOString() ?? '';

const conflictOf = (stored: JsonMap): Conflict => ({
  telephone: textOf(stored['telephone']) ?? '',
  administration: textOf(stored['administration']) ?? '',
});

/** The shared texts that are there. */
export const textsOf = (stored: JsonMap): SomeTexts =>
  Object.fromEntries(
    sharedProfileKeys.flatMap((key) => {
      const text = textOf(stored[key]);
      // Compared with undefined and not tested for truth, so that an empty text is kept as a text
      // of its own.
      return text === undefined ? [] : [[key, text]];
    }),
  );
