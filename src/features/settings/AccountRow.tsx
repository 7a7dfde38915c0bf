/*
 * Shows one of two rows, to connect or to disconnect this phone, depending on the account state
 * last fetched. The state is fetched on mounting, when either session flag reports, and after a
 * successful connection or sign-out. While it is unknown, the disconnect row stands there and
 * invites a retry.
 */
import { LogIn, LogOut } from 'lucide';
import { useCallback, useEffect, useMemo, useState } from 'react';
import { useApp } from '../../app';
import { oneMoreRun } from '../../core/oneMoreRun';
import { routes } from '../../routes';
import { HubRow } from '../../ui/cards/HubRow';
import { useRoute } from '../../ui/navigator';
import { account, confirmSignOut, connectThisDevice, type AccountState } from '../account';

/** Opens or closes the account on this phone; it is open on one at a time. */
export function AccountRow() {
  const app = useApp();
  const screen = useRoute();
  const [state, setState] = useState<AccountState>();
  const ask = useCallback(async () => {
    // Stored for the row and also returned, so that a tap can use the answer at once without
    // waiting for a render.
    const told = await app.service(account).fetchAccountDevices();
    setState(told);
    return told;
  }, [app]);
  // Failures are swallowed here, and the row keeps the state it had.
  const load = useMemo(() => oneMoreRun(() => ask().then(nothing, nothing)), [ask]);
  useEffect(() => {
    void load();
    const { sessionElsewhere, accountDisconnected } = app.session;
    const ends = [sessionElsewhere, accountDisconnected].map((flag) => flag.subscribe(() => void load()));
    return () => ends.forEach((end) => end());
  }, [app, load]);

  // Needs a known state: undefined must not pass for a closed account.
  if (state && !state.ici)
    return (
      <HubRow
        icon={LogIn}
        tint="vert"
        title="Connecter cet appareil"
        subtitle={whyClosed(state)}
        onTap={async () => {
          if (await connectThisDevice(app, screen, state)) void load();
        }}
        testId="ligne_connexion_compte"
      />
    );
  return (
    <HubRow
      icon={LogOut}
      tint="peche"
      title="Déconnecter cet appareil"
      subtitle={
        state ? 'Pour continuer sur votre autre appareil' : 'Connexion internet nécessaire : touchez pour réessayer'
      }
      onTap={async () => {
        // With no state yet, the tap asks first. If the account turns out not to be open here,
        // nothing is confirmed and the row changes to the connect one.
        const { ici } = state ?? (await ask());
        const openDevices = () => void app.navigator.open(routes.accountDevices);
        if (ici && (await confirmSignOut(app, screen, openDevices))) void load();
      }}
      testId="ligne_connexion_compte"
    />
  );
}

const nothing = () => {};

/**
 * The teacher's own sign-out comes first, even when the account is also open elsewhere.
 */
function whyClosed({ deconnecteIci, ailleurs }: AccountState): string {
  if (deconnecteIci) return 'Vous vous êtes déconnecté ici';
  return ailleurs ? 'Votre compte est ouvert sur votre autre appareil' : 'Votre compte est déconnecté';
}
