import type { App } from '../../../app';
import { isWithin } from '../../../core/clock';
import { ServerRefusal } from '../../../core/errors';
import { Notifier } from '../../../core/notifier';
import { collapseSpaces } from '../../../core/plainLetters';
import { valueAt } from '../../../core/valueAt';
import {
  fieldOfSharedKey,
  hasRequiredIdentityFields,
  sharedProfileKeys,
  teacherProfile,
  type SharedKey,
} from '../../../data/teacherProfile';
import { accountClient } from './accountClient';
import { mergeProfiles, type Choice, type Conflict, type SharedTexts, type SomeTexts } from './mergeProfiles';
import { SharingMemory, type Decision, type SharingDecision } from './sharingMemory';

export interface ProfileSharingStatus {
  readonly state: 'nonDemande' | 'refuse' | 'retire' | 'enAttente' | 'synchronise' | 'conflit' | 'erreur';
  readonly lastSync?: Date | undefined;
  /** Why the backend refused. */
  readonly message?: string | undefined;
  readonly conflictCount: number;
}
export interface PendingConflict extends Conflict {
  readonly fieldKey: SharedKey;
}

/** Of the conditions of sharing: an answer to older ones is asked for again. */
const conditions = 4;
const [hour, week] = [3_600_000, 7 * 24 * 3_600_000];
const retryAfter = 5 * 60_000;

/**
 * Keeps the profile in step with the teacher's account, once they agree: `app.service(profileSharing)`. Nothing of the
 * profile leaves the phone before, nor after they have withdrawn.
 */
export const profileSharing = (app: App) => new ProfileSharing(app);

class ProfileSharing {
  readonly status = new Notifier<ProfileSharingStatus>({ state: 'nonDemande', conflictCount: 0 });
  readonly #memory: SharingMemory;
  readonly #account: ReturnType<typeof accountClient>;
  #started = false;
  #running: Promise<void> | undefined;
  #again = false;
  #forced = false;
  #stopRetry = () => {};

  constructor(private readonly app: App) {
    this.#memory = new SharingMemory(app.platform.preferences);
    this.#account = accountClient(app.requests);
    this.#publish();
  }

  /** Follows the profile, the network and the account from now on. */
  start(): void {
    if (this.#started) return;
    this.#started = true;
    this.#profile.onSaved(() => void this.#markLocalChange());
    this.app.platform.network.onChange((connected) => connected && void this.#catchUp());
    void this.#catchUp();
  }

  /** Ends with the run that is under way. `forced` asks the account even where nothing seems to wait. */
  requestSync(forced = false): Promise<void> {
    this.#forced ||= forced;
    if (!this.#started) return Promise.resolve();
    if (this.#running) this.#again = true;
    this.#running ??= this.#run().finally(() => {
      this.#running = undefined;
      if (!this.#again) return;
      this.#again = false;
      void this.requestSync();
    });
    return this.#running;
  }

  get isSharingAccepted(): boolean {
    const { decision, version = 0 } = this.#memory.decision ?? {};
    return decision === 'ACCEPTE' && version >= conditions;
  }

  /** What the teacher still has to choose, in the order of the fields. */
  get pendingConflicts(): readonly PendingConflict[] {
    if (!this.isSharingAccepted) return [];
    const { conflicts, choices } = this.#memory;
    return sharedProfileKeys.flatMap((key) =>
      conflicts[key] && !choices[key] ? [{ fieldKey: key, ...conflicts[key] }] : [],
    );
  }

  /** The teacher has read the conditions and decided, or withdraws. */
  async recordSharingDecision(decision: Decision): Promise<void> {
    const le = this.#now();
    const accepted = decision === 'ACCEPTE';
    const written = Promise.all([
      this.#memory.decide({ version: conditions, decision, le, transmise: false }),
      this.#memory.setWaiting(accepted),
      accepted && this.#memory.setChangedAt(le),
    ]);
    this.#publish();
    void this.requestSync();
    await written;
  }

  /** Does nothing where the account has got another text since the teacher saw it. */
  async recordConflictChoice({ fieldKey: key, ...seen }: PendingConflict, choix: Choice['choix']): Promise<void> {
    const conflict = this.#memory.conflicts[key];
    if (conflict?.administration !== seen.administration) return;
    const written = [
      this.#memory.setChoices({ ...this.#memory.choices, [key]: { choix, ...seen } }),
      this.#memory.setWaiting(true),
    ];
    if (choix === 'ADMINISTRATION') written.push(this.#applyRemoteValues({ [key]: seen.administration }));
    this.#publish();
    void this.requestSync();
    await Promise.all(written);
  }

  /** Whether to ask the teacher now: once a week until they decide, and only about a profile that is complete. */
  shouldProposeSharing(): boolean {
    if (!hasRequiredIdentityFields(this.#profile.currentTeacherProfile.value)) return false;
    if ((this.#memory.decision?.version ?? 0) >= conditions) return false;
    const { proposedAt } = this.#memory;
    return !proposedAt || !this.#isWithin(week, proposedAt);
  }
  markSharingProposed = (): Promise<void> => this.#memory.setProposedAt(this.app.platform.clock.now());

  get #profile() {
    return this.app.service(teacherProfile);
  }
  #now = (): string => this.app.platform.clock.now().toISOString();
  #isWithin = (milliseconds: number, since: Date): boolean =>
    isWithin(milliseconds, since.getTime(), this.app.platform.clock);

  /** A phone whose teacher has not been asked may belong to an account that has accepted. */
  async #catchUp(): Promise<void> {
    if (!this.#memory.decision) await this.#adoptAccountConsent().catch(() => {}); // asked again at the next occasion
    await this.requestSync(true);
  }

  async #adoptAccountConsent(): Promise<void> {
    const { decision } = await this.#account.fetchProfile();
    if (decision?.decision === 'ACCEPTE' && decision.version >= 2 && !this.#memory.decision)
      await this.#memory.decide(decision);
  }

  async #markLocalChange(): Promise<void> {
    await Promise.all([this.#memory.setWaiting(true), this.#memory.setChangedAt(this.#now())]);
    this.#publish();
    await this.requestSync();
  }

  async #run(): Promise<void> {
    try {
      await this.#synchronise();
      this.#publish();
    } catch (failure) {
      const refusal = failure instanceof ServerRefusal ? failure : undefined;
      const { decision } = this.#memory;
      if (refusal?.code === 'CONSENTEMENT_REQUIS' && decision)
        await this.#memory.decide({ ...decision, transmise: false }).catch(() => {}); // it holds until the next start
      this.#stopRetry();
      this.#stopRetry = this.app.platform.clock.after(retryAfter, () => void this.requestSync());
      this.#publish(refusal);
    }
  }

  async #synchronise(): Promise<void> {
    const memory = this.#memory;
    const { decision } = memory;
    if (!decision) return;
    const forced = this.#forced;
    this.#forced = false;
    if (!decision.transmise) {
      await this.#account.sendConsent(decision);
      // A decision taken since is sent by the run that it has asked for.
      if (JSON.stringify(memory.decision) !== JSON.stringify(decision)) return;
      await memory.decide({ ...decision, transmise: true });
    }
    if (!this.isSharingAccepted || (!forced && !memory.waiting && this.#isInStep())) return;
    const { changedAt } = memory;
    const device = await this.app.identity.getDeviceId();
    for (let attempt = 0; attempt < 3; attempt++) {
      if (!(await this.#mergeAndPush(device))) continue;
      if (memory.changedAt === changedAt && Object.keys(memory.choices).length === 0) await memory.setWaiting(false);
      return;
    }
    throw new Error('the account changes all the time');
  }

  /** Nothing to send, and the account was asked less than an hour ago. */
  #isInStep(): boolean {
    const { base, lastExchange } = this.#memory;
    const here = this.#phoneTexts();
    return (
      lastExchange !== undefined &&
      this.#isWithin(hour, lastExchange) &&
      sharedProfileKeys.every((key) => here[key] === collapseSpaces(base?.gardes?.[key] ?? base?.champs[key]))
    );
  }

  /** False where the account's profile changed between reading and writing it. */
  async #mergeAndPush(device: string): Promise<boolean> {
    const memory = this.#memory;
    const received = await this.#account.fetchProfile();
    if (await this.#isWithdrawn(received.decision)) return true;
    const base = memory.base?.device_id === device && memory.base.compte_id === received.id ? memory.base : undefined;
    const [phone, choices] = [this.#phoneTexts(), memory.choices];
    const merge = mergeProfiles({
      phone,
      account: collapsed(received.texts),
      base: base?.champs,
      kept: base?.gardes,
      choices,
    });
    let { version } = received;
    let agreed = merge.base;

    if (Object.keys(merge.send).length > 0 || merge.resolutions.length > 0) {
      const written = await this.#account.pushProfile({
        version_attendue: version,
        champs: merge.send,
        modifie_le: memory.changedAt ?? this.#now(),
        version_base: base?.version ?? 0,
        ...(merge.resolutions.length > 0 && { resolutions: merge.resolutions }),
      });
      if (!written) return false;
      version = written.version || version;
      agreed = eachKey((key) =>
        collapseSpaces(merge.conflicts[key] ? agreed[key] : (written.texts[key] ?? agreed[key])),
      );
    }
    // All that were read are sent or outdated; one made meanwhile stays.
    const isNew = ([key, choice]: [string, Choice]) => JSON.stringify(choice) !== JSON.stringify(valueAt(choices, key));
    await memory.setChoices(Object.fromEntries(Object.entries(memory.choices).filter(isNew)));

    // A field that the teacher has changed meanwhile is compared again by the next run.
    const now = this.#phoneTexts();
    const isChanged = (key: SharedKey) => merge.apply[key] !== undefined && now[key] !== phone[key];
    await this.#applyRemoteValues(
      Object.fromEntries(Object.entries(merge.apply).filter(([key]) => !isChanged(key as SharedKey))),
    );
    await memory.setConflicts(merge.conflicts);
    await memory.setBase({
      device_id: device,
      compte_id: received.id,
      version,
      champs: eachKey((key) => (isChanged(key) ? phone[key] : agreed[key])),
      gardes: merge.kept,
      synchronise_le: this.#now(),
    });
    return true;
  }

  /** The teacher may have withdrawn during the request, or on another phone: the account knows the last decision. */
  async #isWithdrawn(there: SharingDecision | undefined): Promise<boolean> {
    if (this.#memory.decision?.transmise && there && there.decision !== 'ACCEPTE') await this.#memory.decide(there);
    return !this.isSharingAccepted;
  }

  #phoneTexts = (): SharedTexts => collapsed(this.#profile.sharedTexts());

  #applyRemoteValues = (values: SomeTexts): Promise<void> =>
    this.#profile.takeFromAccount(
      Object.fromEntries(Object.entries(values).map(([key, text]) => [fieldOfSharedKey(key as SharedKey), text])),
    );

  #publish(refusal?: ServerRefusal): void {
    const { decision, lastExchange, waiting } = this.#memory;
    const conflictCount = this.pendingConflicts.length;
    const is = (state: ProfileSharingStatus['state']) => {
      this.status.value = { state, conflictCount, lastSync: lastExchange, message: refusal?.message };
    };
    if (!decision || decision.version < conditions) is('nonDemande');
    else if (!this.isSharingAccepted) is(decision.decision === 'RETIRE' ? 'retire' : 'refuse');
    else if (conflictCount > 0) is('conflit');
    else if (refusal) is('erreur');
    else is(waiting || !lastExchange ? 'enAttente' : 'synchronise');
  }
}

const eachKey = (text: (key: SharedKey) => string): SharedTexts =>
  Object.fromEntries(sharedProfileKeys.map((key) => [key, text(key)])) as SharedTexts;
const collapsed = (texts: SomeTexts): SharedTexts => eachKey((key) => collapseSpaces(texts[key]));
