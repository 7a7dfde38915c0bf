import type { JsonObject } from '../../api/exchange';
import { SessionClient } from '../../api/sessionClient';
import type { App } from '../../app';
import { AppError } from '../../core/errors';
import { networkErrorMessage } from '../../core/failureMessages';
import { sharesName } from '../../core/labels';
import { classLevelOf, isKindergartenLevel } from '../../core/levels';
import { distrustCopies } from '../../data/client/schoolData';
import { mapIn, textOf, textsIn } from '../../data/json';
import { teacherProfile } from '../../data/teacherProfile';
import { hasOtherPhones, otherPhonesKey } from '../../data/otherPhones';
import { activeSchool, classHub } from '../schools';

/** The teacher's account as one of its phones sees it. */
export interface AccountState {
  /** Which account it is: another one after this phone has joined it. */
  readonly identity: string;
  /** Open on this phone. */
  readonly ici: boolean;
  /** Open on another phone. */
  readonly ailleurs: boolean;
  /** Signed out on this phone by the teacher. */
  readonly deconnecteIci: boolean;
  readonly deviceCount: number;
  /** Whose phones have it, as far as they told. */
  readonly teachers: readonly string[];
  /** This phone may let another one join. */
  readonly canLink: boolean;
  /** A link code waits to be used. */
  readonly linkPending: boolean;
}

export interface LinkCode {
  readonly code: string;
  readonly minutes: number;
}

export type SignOutOutcome =
  | { readonly state: 'deconnecte' }
  | { readonly state: 'refus'; readonly message: string }
  | { readonly state: 'modificationsEnAttente'; readonly left: readonly string[] };

/** The account, open on one phone at a time: `app.service(account)`. */
export const account = (app: App) => {
  const { requests, session } = app;
  const client = new SessionClient(requests);
  const teacher = () => app.service(teacherProfile).currentTeacherProfile.value.fullName;
  /** Sends all that was typed here, and names what could not leave: before this phone closes a door behind it. */
  const sendAndName = async (): Promise<string[]> => {
    const [{ sendAndNameUnsent }, { sendAndNameReports }, { sendAndNameSheets }] = await Promise.all([
      import('../../data/unsentWork'),
      import('../monthlyReport'),
      import('../sheets'),
    ]);
    // together: on a silent network each waits for half a minute
    const [unsent, sheets] = await Promise.all([sendAndNameUnsent(app), sendAndNameSheets(app)]);
    return [...unsent, ...(await sendAndNameReports(app)), ...sheets];
  };
  /** Sends what waited here, and shows what the account has. */
  const beginHere = async (): Promise<void> => {
    session.takenHere();
    await distrustCopies(app.api).catch(console.warn);
    await (await import('../../data/moduleRecords/allModules')).sendEverything(app);
    void showAll();
  };
  /** The account has more than this phone knows: another one has gone on, or has joined. */
  const showAll = async (): Promise<void> => {
    await app.service(activeSchool).refreshActiveSchool();
    await app.service(classHub).load();
    const { sheetList } = await import('../sheetCopies');
    // the next lesson may be without network
    await Promise.all([app.service(sheetList).load(), receiveObservations().catch(console.warn)]);
  };
  /** Whom another phone has observed is not judged again here. */
  const receiveObservations = async (): Promise<void> => {
    const { entries } = await app.service(classHub).classes();
    const places = entries
      .filter(({ record }) => isKindergartenLevel(classLevelOf(record)))
      .map(({ schoolId, record }) => ({ school_id: schoolId, classroom_id: record.classroom_id }));
    if (places.length === 0) return;
    const { kindergartenRecords } = await import('../../data/moduleRecords/moduleRecords');
    await app.service(kindergartenRecords).synchronise(places);
    await app.service(classHub).reread(); // they tell two classes of one name apart
  };
  const noted = async (answer: JsonObject): Promise<AccountState> => {
    const state = stateOf(answer);
    const hasOthers = state.deviceCount > 1;
    if (state.deviceCount > 0 && hasOthers !== service.hasOtherPhones())
      await app.platform.preferences.setFlag(otherPhonesKey, hasOthers);
    return state;
  };
  const service = {
    /** Opens the account on this phone and sends what waited here; answers the refusal to show, if any. */
    async takeSessionHere(): Promise<string | undefined> {
      try {
        await noted(await client.takeSession());
      } catch (failure) {
        return networkErrorMessage(failure);
      }
      await beginHere();
      return undefined;
    },

    /** Signs this phone out once all is sent; `force` leaves unsent changes here, for when the teacher comes back. */
    async releaseSession({ force = false } = {}): Promise<SignOutOutcome> {
      const left = await sendAndName();
      if (left.length > 0 && !force) return { state: 'modificationsEnAttente', left };
      try {
        await client.releaseSession();
      } catch (failure) {
        return { state: 'refus', message: networkErrorMessage(failure) };
      }
      session.releasedHere();
      return { state: 'deconnecte' };
    },

    /** Another teacher whose phone has the account too. */
    sharedWith: ({ teachers }: AccountState) => teachers.find((name) => !sharesName(name, teacher())),

    fetchAccountDevices: async () => noted(await client.request('GET', '/compte/appareils')),
    /** As last heard: what is never sent may lie on another phone. */
    hasOtherPhones: (): boolean => hasOtherPhones(app.platform.preferences),

    /** A code that another phone types to join the account. */
    async createLinkCode(): Promise<LinkCode> {
      const { code, duree_minutes } = await client.request('POST', '/compte/liaison/creer', {
        enseignant: teacher(),
      });
      if (typeof code !== 'string' || !code) throw new AppError("Le serveur n'a pas pu répondre. Réessayez plus tard.");
      const minutes = typeof duree_minutes === 'number' ? duree_minutes : 10;
      await distrustCopies(app.api, minutes).catch(console.warn);
      return { code, minutes };
    },
    /**
     * The account of this phone, whose identity is `from`, becomes one with that of the code; all that both have stays.
     * What was typed here is sent before.
     */
    async useLinkCode(code: string, from: string): Promise<AccountState> {
      let left = await sendAndName();
      if (left.length > 0 && (session.sessionElsewhere.value || session.accountDisconnected.value)) {
        await client.takeSession(); // the phone where it was open may exist no more
        session.takenHere();
        left = await sendAndName();
      }
      if (left.length > 0) {
        const { unsentText } = await import('../../data/unsentWork');
        throw new AppError(`${unsentText(left)} Ouvrez « Synchronisation » pour les envoyer, puis réessayez.`);
      }
      const joined = await client
        .request('POST', '/compte/liaison/utiliser', { code: code.trim(), enseignant: teacher() })
        .then(noted, async (failure: unknown) => {
          // the answer may have been lost, now or the last time
          const now = await service.fetchAccountDevices().catch(() => undefined);
          if (!now || now.identity === from) throw failure;
          return now;
        });
      if (joined.ici) await beginHere(); // it was open on no other phone
      else if (joined.ailleurs) session.takenElsewhere();
      return joined;
    },
    /** Another phone has joined with what it had. */
    showAll,
    cancelLinkCode: async () => stateOf(await client.request('POST', '/compte/liaison/annuler')),
  };
  return service;
};

function stateOf(data: JsonObject): AccountState {
  const session = mapIn(data['session']);
  const { appareils, peut_lier: canLink, liaison_en_cours: linkPending } = data;
  return {
    identity: textOf(data['identite']) ?? '',
    ici: session['ici'] === true,
    ailleurs: session['ailleurs'] === true,
    deconnecteIci: session['deconnecte_ici'] === true,
    deviceCount: Array.isArray(appareils) ? appareils.length : 0,
    teachers: textsIn(data['enseignants']),
    canLink: canLink === true,
    linkPending: linkPending === true,
  };
}
