import { RefreshCw, School } from 'lucide';
import { useState } from 'react';
import { directorErrorText } from '../../../api/directorApi';
import { useApp } from '../../../app';
import { isConnectionFailure } from '../../../core/failureMessages';
import { IconButton } from '../../../ui/IconButton';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { useLoaded } from '../../../ui/states/useLoaded';
import { sendPendingReports } from '../../monthlyReport';
import { MyAttachmentsSection } from '../../attachments';
import { PulledViews, directorStatus, DirectorNotice } from '../../direction';
import { DirectorRoleCard } from '../role/DirectorRoleCard';
import { DirectorHelp } from '../shared/DirectorHelp';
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
    const loaded = await status.fetchState();
    const { directeur } = loaded?.data ?? {};
    if (directeur) void sendPendingReports(app, directeur);
    return loaded;
  };
  const reading = useLoaded(load, {
    kept: (late) => (late ? status.keptState() : undefined),
    copied: true,
    reasonOf: (failure) => (isConnectionFailure(failure) ? nothingKept : directorErrorText(failure)),
  });
  const { value: state, failure, loading, retry } = reading;
  /** Grows when everything is to be read anew, and not only what stands above the tabs. */
  const [refreshed, setRefreshed] = useState(0);
  const refresh = async () => {
    await Promise.all([retry(), ...[...pulled].map((reload) => reload())]);
    setRefreshed((times) => times + 1);
  };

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
      onRefresh={refresh}
    >
      {loading ? (
        <LoadingOrErrorPanel />
      ) : !state ? (
        <DirectorNotice icon={School} text={failure ?? nothingKept} />
      ) : direction ? (
        <PulledViews value={pulled}>
          <DirectorHomeBody
            {...{ state, direction, tab }}
            refreshed={refreshed}
            onChanged={refresh}
            onCounted={retry}
            onTab={setTab}
          />
        </PulledViews>
      ) : (
        <>
          <DirectorRoleCard state={state} onChanged={refresh} />
          <MyAttachmentsSection state={state} onChanged={retry} />
        </>
      )}
    </Page>
  );
}
