import { useState } from 'react';
import { useApp } from '../../app';
import { networkErrorMessage } from '../../core/failureMessages';
import { useNotifier, useRoute } from '../../ui/navigator';
import { useLoaded } from '../../ui/states/useLoaded';
import { account, type AccountState, type LinkCode } from './account';
import { confirmSignOut, connectThisDevice } from './accountDialogs';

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

  return {
    ...{ state, busy, failure, join, load: retry },
    /** None once it was used or is too old. */
    code: state?.linkPending ? code : undefined,
    switchSession: async () => {
      if (!state) return;
      const changed = state.ici ? await confirmSignOut(app, screen) : await connectThisDevice(app, screen, state);
      if (!changed) return;
      show({ ...state, ici: !state.ici, deconnecteIci: state.ici, ailleurs: false });
      void retry();
    },
    createCode: () =>
      runAccountAction(async () => {
        setCode(await service.createLinkCode());
        return { ...state!, linkPending: true };
      }),
    cancelCode: () => runAccountAction(service.cancelLinkCode),
    /** Answers whether this phone has joined the account. */
    joinAccount: async (typed: string) => {
      setBusy(true);
      setJoin({ joining: true });
      try {
        show(await service.useLinkCode(typed));
        setJoin({});
      } catch (reason) {
        setJoin({ failure: networkErrorMessage(reason) });
        return false;
      } finally {
        setBusy(false);
      }
      setCode(undefined);
      screen.showTimedMessage('Ce téléphone a rejoint le compte.');
      return true;
    },
  };
}
