import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useApp } from '../../app';
import { networkErrorMessage } from '../../core/failureMessages';
import { useNotifier, useRoute } from '../../ui/navigator';
import { useLoaded } from '../../ui/states/useLoaded';
import { account, type AccountState, type LinkCode } from './account';
import { confirmJoining, confirmSignOut, connectThisDevice } from './accountDialogs';

/** Where the account is open, and what is done about it: one thing at a time, each followed by the state that it leads to. */
export function useAccountDevices() {
  const app = useApp();
  const screen = useRoute();
  const service = app.service(account);
  // The banner above the screen opens the account here too, and another phone takes it at any time.
  const elsewhere = useNotifier(app.session.sessionElsewhere);
  const disconnected = useNotifier(app.session.accountDisconnected);
  const { value, failure, retry } = useLoaded(service.fetchAccountDevices, {
    revision: `${elsewhere} ${disconnected}`,
    tellsFailure: true,
  });
  // What was done here since is newer than what was asked.
  const [since, setSince] = useState({ value, state: value });
  const state = since.value === value ? since.state : value;
  const show = (next: AccountState) => setSince({ value, state: next });
  const [code, setCode] = useState<LinkCode>();
  const [busy, setBusy] = useState(false);
  /** `joining` while this phone joins another account; why it did not, beside the code. */
  const [join, setJoin] = useState<{ joining?: boolean; failure?: string }>({});
  /** The account that this phone is leaving, until an answer tells that it has. */
  const leaving = useRef<string>(undefined);

  // The teacher types the code on the other phone, and then looks here for their classes.
  const shownCode = state?.linkPending ? code : undefined;
  const phones = state?.deviceCount ?? 0;
  const { clock } = app.platform;
  const looking = useRef(false);
  const lookForJoined = useEffectEvent(async () => {
    if (looking.current) return; // the network is slow
    looking.current = true;
    const next = await service.fetchAccountDevices().catch(() => undefined);
    looking.current = false;
    if (!next || next.deviceCount <= phones || !shownCode) return;
    setCode(undefined);
    show(next);
    screen.showTimedMessage("L'autre téléphone a rejoint votre compte.");
    void service.showAll();
  });
  useEffect(() => (shownCode ? clock.every(5000, () => void lookForJoined()) : undefined), [shownCode, clock]);

  const runAccountAction = async (action: () => Promise<AccountState>): Promise<void> => {
    setBusy(true);
    try {
      show(await action());
    } catch (reason) {
      screen.showFailure(networkErrorMessage(reason));
    } finally {
      setBusy(false);
    }
  };

  const createCode = () =>
    runAccountAction(async () => {
      setCode(await service.createLinkCode());
      return { ...state!, linkPending: true };
    });

  return {
    ...{ state, busy, failure, join, load: retry },
    /** None once it was used or is too old. */
    code: shownCode,
    switchSession: async () => {
      if (!state) return;
      const changed = state.ici
        ? await confirmSignOut(app, screen, shownCode ? undefined : createCode)
        : await connectThisDevice(app, screen, state);
      if (!changed) return;
      show({ ...state, ici: !state.ici, deconnecteIci: state.ici, ailleurs: false });
      void retry();
    },
    createCode,
    cancelCode: () => runAccountAction(service.cancelLinkCode),
    /** Answers whether this phone has joined the account. */
    joinAccount: async (typed: string) => {
      if (!(await confirmJoining(app, service.sharedWith(state!)))) return false;
      setBusy(true);
      setJoin({ joining: true });
      leaving.current ??= state!.identity;
      let joined: AccountState;
      try {
        joined = await service.useLinkCode(typed, leaving.current);
        show(joined);
        leaving.current = undefined;
        setJoin({});
      } catch (reason) {
        setJoin({ failure: networkErrorMessage(reason) });
        return false;
      } finally {
        setBusy(false);
      }
      setCode(undefined);
      const next = joined.ailleurs ? ' Touchez « Utiliser ici » pour y travailler.' : '';
      screen.showTimedMessage(`Ce téléphone a rejoint le compte.${next}`);
      return true;
    },
  };
}
