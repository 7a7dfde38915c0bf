import { MonitorSmartphone } from 'lucide-react';
import { useState } from 'react';
import { useApp } from '../../app';
import { AppIcon } from '../../ui/icons/AppIcon';
import { useNotifier } from '../../ui/navigator';
import { ProgressRing } from '../../ui/ProgressRing';
import { useTap } from '../../ui/useTap';
import { account } from './account';
import css from './SessionBanner.module.css';

/** Above every screen while the account is not open on this phone. */
export function SessionBanner() {
  const app = useApp();
  const elsewhere = useNotifier(app.session.sessionElsewhere);
  const disconnected = useNotifier(app.session.accountDisconnected);
  const blocked = useNotifier(app.version.updateStatus)?.etat === 'MAJ_BLOQUANTE';
  return !blocked && (elsewhere || disconnected) && <Banner disconnected={disconnected} />;
}

/** Apart, so that a refusal is forgotten once the account is open here. */
function Banner({ disconnected }: { disconnected: boolean }) {
  const app = useApp();
  const [busy, setBusy] = useState(false);
  const [refusal, setRefusal] = useState<string>();
  const openHere = useTap(async () => {
    setBusy(true);
    setRefusal(undefined);
    try {
      setRefusal(await app.service(account).takeSessionHere());
    } finally {
      setBusy(false);
    }
  });
  const where = disconnected ? 'Votre compte est déconnecté.' : 'Votre compte est ouvert sur votre autre appareil.';
  return (
    <aside className={css.banner} data-testid="bandeau_session_ailleurs">
      <AppIcon icon={MonitorSmartphone} size={22} />
      <p role="status">{refusal ?? `${where} Vos modifications restent enregistrées ici.`}</p>
      <button
        type="button"
        className={`ink ${css.action}`}
        disabled={busy}
        onClick={openHere}
        data-testid="bandeau_utiliser_ici"
      >
        {busy ? (
          <ProgressRing size={16} stroke={2} color="currentColor" />
        ) : disconnected ? (
          'Connecter'
        ) : (
          'Utiliser ici'
        )}
      </button>
    </aside>
  );
}
