import { useEffect, useState } from 'react';
import { useApp } from '../../app';
import { networkErrorMessage } from '../../core/failureMessages';
import { useNotifier, useRoute } from '../../ui/navigator';
import { account, type AccountState, type LinkCode } from './account';
import { confirmSignOut, connectThisDevice } from './accountDialogs';

/** Where the account is open, and what is done about it: one thing at a time, each followed by the state that it leads to. */
export function useAccountDevices() {
  const app = useApp();
  const screen = useRoute();
  const service = app.service(account);
  const [state, setState] = useState<AccountState>();
  const [code, setCode] = useState<LinkCode>();
  const [busy, setBusy] = useState(true);
  const [failure, setFailure] = useState<unknown>();
  /** `joining` while this phone joins another account; why it did not, beside the code. */
  const [join, setJoin] = useState<{ joining?: boolean; failure?: string }>({});

  const show = (next: AccountState) => {
    setState(next);
    if (!next.linkPending) setCode(undefined); // used meanwhile, or too old
  };
  const runAccountAction = async (action: () => Promise<AccountState>): Promise<boolean> => {
    setBusy(true);
    try {
      show(await action());
      setFailure(undefined);
      return true;
    } catch (reason) {
      // The button may stand far below the top of the page.
      if (state) screen.showTimedMessage(networkErrorMessage(reason));
      else setFailure(reason);
      return false;
    } finally {
      setBusy(false);
    }
  };
  const load = () => runAccountAction(service.fetchAccountDevices);
  // The banner above the screen opens the account here too, and another phone takes it at any time.
  const elsewhere = useNotifier(app.session.sessionElsewhere);
  const disconnected = useNotifier(app.session.accountDisconnected);
  useEffect(() => {
    let isNewest = true;
    service
      .fetchAccountDevices()
      .then((next) => isNewest && show(next), setFailure)
      .finally(() => setBusy(false));
    return () => void (isNewest = false);
  }, [service, elsewhere, disconnected]);

  return {
    ...{ state, code, busy, failure, join, load },
    switchSession: async () => {
      if (!state) return;
      const changed = state.ici ? await confirmSignOut(app, screen) : await connectThisDevice(app, screen, state);
      if (changed) await load();
    },
    createCode: () =>
      runAccountAction(async () => {
        setCode(await service.createLinkCode());
        return service.fetchAccountDevices();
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
