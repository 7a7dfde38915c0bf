import { useEffect, useState } from 'react';
import { useApp } from '../../app';
import { useRoute } from '../../ui/navigator';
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

  const run = async (action: () => Promise<AccountState>): Promise<boolean> => {
    setBusy(true);
    setFailure(undefined);
    try {
      setState(await action());
      return true;
    } catch (reason) {
      setFailure(reason);
      return false;
    } finally {
      setBusy(false);
    }
  };
  const load = () =>
    run(async () => {
      const next = await service.fetchAccountDevices();
      if (!next.linkPending) setCode(undefined); // used meanwhile, or too old
      return next;
    });
  useEffect(() => {
    service
      .fetchAccountDevices()
      .then(setState, setFailure)
      .finally(() => setBusy(false));
  }, [service]);

  return {
    ...{ state, code, busy, failure, load },
    switchSession: async () => {
      if (!state) return;
      const changed = state.ici ? await confirmSignOut(app, screen) : await connectThisDevice(app, screen, state);
      if (changed) await load();
    },
    createCode: () =>
      run(async () => {
        setCode(await service.createLinkCode());
        return service.fetchAccountDevices();
      }),
    cancelCode: () =>
      run(async () => {
        const next = await service.cancelLinkCode();
        setCode(undefined);
        return next;
      }),
    /** Answers whether this phone has joined the account. */
    joinAccount: async (typed: string) => {
      const joined = await run(() => service.useLinkCode(typed));
      if (!joined) return false;
      setCode(undefined);
      screen.showTimedMessage('Ce téléphone a rejoint le compte.');
      return true;
    },
  };
}
