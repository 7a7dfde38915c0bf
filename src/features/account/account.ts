import type { JsonObject } from '../../api/exchange';
import { SessionClient } from '../../api/sessionClient';
import type { App } from '../../app';
import { AppError } from '../../core/errors';
import { networkErrorMessage } from '../../core/failureMessages';
import { mapIn } from '../../data/json';
import { activeSchool, classHub, noteBroughtSchools } from '../schools';

/** The teacher's account as one of its phones sees it. */
export interface AccountState {
  /** Open on this phone. */
  readonly ici: boolean;
  /** Open on another phone. */
  readonly ailleurs: boolean;
  /** Signed out on this phone by the teacher. */
  readonly deconnecteIci: boolean;
  readonly deviceCount: number;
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
  | { readonly state: 'modificationsEnAttente'; readonly pending: number };

/** Fetched when needed: the banner about the account is there from the start. */
const sending = () => import('../../data/moduleRecords/allModules');

/** The account, open on one phone at a time: `app.service(account)`. */
export const account = (app: App) => {
  const { requests, session, sync } = app;
  const client = new SessionClient(requests);
  /** Sends all that waits here, and counts what could not leave. */
  const sendAndCount = async (): Promise<number> => {
    const { sendEverything, countUnsentRecords } = await sending();
    await sendEverything(app);
    return (sync.status.value?.pendingCount ?? 0) + (await countUnsentRecords(app));
  };
  /** Sends what waited here, and shows what the account has. */
  const beginHere = async (): Promise<void> => {
    session.takenHere();
    await (await sending()).sendEverything(app);
    // the other phone has gone on meanwhile, or this one has only just joined
    void app
      .service(activeSchool)
      .refreshActiveSchool()
      .then(() => app.service(classHub).load());
  };
  return {
    /** Opens the account on this phone and sends what waited here; answers the refusal to show, if any. */
    async takeSessionHere(): Promise<string | undefined> {
      try {
        await client.takeSession();
      } catch (failure) {
        return networkErrorMessage(failure);
      }
      await beginHere();
      return undefined;
    },

    /** Signs this phone out once all is sent; `force` leaves unsent changes here, for when the teacher comes back. */
    async releaseSession({ force = false } = {}): Promise<SignOutOutcome> {
      const pending = await sendAndCount();
      if (pending > 0 && !force) return { state: 'modificationsEnAttente', pending };
      try {
        await client.releaseSession();
      } catch (failure) {
        return { state: 'refus', message: networkErrorMessage(failure) };
      }
      session.releasedHere();
      return { state: 'deconnecte' };
    },

    fetchAccountDevices: async () => stateOf(await client.request('GET', '/compte/appareils')),

    /** A code that another phone types to join the account. */
    async createLinkCode(): Promise<LinkCode> {
      const { code, duree_minutes: minutes } = await client.request('POST', '/compte/liaison/creer');
      if (typeof code !== 'string' || !code) throw new AppError("Le serveur n'a pas pu répondre. Réessayez plus tard.");
      return { code, minutes: typeof minutes === 'number' ? minutes : 10 };
    },
    /** What was made here comes along: the backend must know of it first, or would refuse it under the new account. */
    async useLinkCode(code: string) {
      if ((await sendAndCount()) > 0) throw new AppError(unsentBeforeJoining);
      await noteBroughtSchools(app);
      const joined = stateOf(await client.request('POST', '/compte/liaison/utiliser', { code: code.trim() }));
      if (joined.ici) await beginHere(); // it was open on no other phone
      return joined;
    },
    cancelLinkCode: async () => stateOf(await client.request('POST', '/compte/liaison/annuler')),
  };
};

const unsentBeforeJoining =
  'Des modifications de ce téléphone ne sont pas encore sauvegardées sur le serveur. Ouvrez « Synchronisation » pour les envoyer, puis réessayez.';

function stateOf(data: JsonObject): AccountState {
  const session = mapIn(data['session']);
  const { appareils, peut_lier: canLink, liaison_en_cours: linkPending } = data;
  return {
    ici: session['ici'] === true,
    ailleurs: session['ailleurs'] === true,
    deconnecteIci: session['deconnecte_ici'] === true,
    deviceCount: Array.isArray(appareils) ? appareils.length : 0,
    canLink: canLink === true,
    linkPending: linkPending === true,
  };
}
