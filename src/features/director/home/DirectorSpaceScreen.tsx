import { RefreshCw, School } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import { IconButton } from '../../../ui/IconButton';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { sendPendingReports } from '../../monthlyReport';
import { MyAttachmentsSection } from '../../attachments';
import { PulledViews } from '../kept/DirectorCachedView';
import { directorStatus } from '../kept/directorStatus';
import { useDirectorAnswer } from '../kept/useDirectorAnswer';
import { DirectorRoleCard } from '../role/DirectorRoleCard';
import { DirectorHelp } from '../shared/DirectorHelp';
import { DirectorNotice } from '../shared/DirectorNotice';
import { DirectorHomeBody } from './DirectorHomeBody';
import { directorTabs } from './tabs';

const nothingKept = "L'Espace Directeur n'est pas encore disponible, ou aucune donnée n'est gardée sur cet appareil.";

/** The school as its director reads it; whoever directs none may ask for the role here. */
export default function DirectorSpaceScreen() {
  const app = useApp();
  const status = app.service(directorStatus);
  const [tab, setTab] = useState(directorTabs[0]!.key);
  const [pulled] = useState(() => new Set<() => Promise<void>>());
  const load = async () => {
    const loaded = await status.load();
    const { directeur } = loaded?.data ?? {};
    if (directeur && !loaded?.fromOfflineCopy) void sendPendingReports(app, directeur);
    return loaded;
  };
  const { value: state, error, loading, reload: refresh, update } = useDirectorAnswer(load, '', status.keptState);

  const { directeur: direction } = state?.data ?? {};
  return (
    <Page
      header={
        <ScreenHeader
          title="Espace Directeur"
          actions={
            <>
              <DirectorHelp />
              <IconButton icon={RefreshCw} label="Actualiser" onTap={refresh} />
            </>
          }
        />
      }
      onRefresh={() => (pulled.size > 0 ? Promise.all([...pulled].map((reload) => reload())) : refresh())}
    >
      {loading ? (
        <LoadingOrErrorPanel />
      ) : !state ? (
        <DirectorNotice icon={School} text={error ?? nothingKept} />
      ) : direction ? (
        <PulledViews value={pulled}>
          <DirectorHomeBody {...{ state, direction, tab }} onChanged={refresh} onCounted={update} onTab={setTab} />
        </PulledViews>
      ) : (
        <>
          <DirectorRoleCard state={state} onChanged={refresh} />
          <MyAttachmentsSection state={state} onChanged={update} />
        </>
      )}
    </Page>
  );
}
