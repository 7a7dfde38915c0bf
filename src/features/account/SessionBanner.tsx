/*
 * Watches whether the session is elsewhere or signed out, and offers in a banner to take it back
 * on this phone. Both cases share one action and differ in their words.
 */
import { MonitorSmartphone } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../app';
import { Banner } from '../../ui/Banner';
import { useNotifier } from '../../ui/navigator';
import { account } from './account';

/** Above every screen while the account is not open on this phone. */
export function SessionBanner() {
  const app = useApp();
  const elsewhere = useNotifier(app.session.sessionElsewhere);
  const disconnected = useNotifier(app.session.accountDisconnected);
  // A blocking update hides the banner, whatever the session's state.
  const blocked = useNotifier(app.version.updateStatus)?.etat === 'MAJ_BLOQUANTE';
  return !blocked && (elsewhere || disconnected) && <AccountElsewhere disconnected={disconnected} />;
}

/** Apart, so that a refusal is forgotten once the account is open here. */
function AccountElsewhere({ disconnected }: { disconnected: boolean }) {
  const app = useApp();
  const [busy, setBusy] = useState(false);
  const [refusal, setRefusal] = useState<string>();
  const openHere = async () => {
    setBusy(true);
    // The last refusal goes before a new try, so the usual text is back while it runs.
    setRefusal(undefined);
    try {
      // A text is the reason of a refusal and takes the banner's place; undefined leaves the usual
      // words.
      setRefusal(await app.service(account).takeSessionHere());
    } finally {
      // Also reached when the call throws; otherwise the button would stay busy.
      setBusy(false);
    }
  };
  const where = disconnected ? 'Votre compte est déconnecté.' : 'Votre compte est ouvert sur votre autre appareil.';
  return (
    <Banner
      icon={MonitorSmartphone}
      text={refusal ?? `${where} Vos modifications restent enregistrées ici.`}
      action={{
        label: disconnected ? 'Connecter' : 'Utiliser ici',
        busy,
        onTap: openHere,
        testId: 'bandeau_utiliser_ici',
      }}
      testId="bandeau_session_ailleurs"
    />
  );
}
