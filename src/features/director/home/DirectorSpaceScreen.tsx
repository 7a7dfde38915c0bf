/*
 * Loads the director's state and chooses what to show: a wait, a notice, the school with its tabs,
 * or the request for the role. It owns what must outlast the views below it, namely the chosen tab
 * and the set of reload functions that they share through PulledViews. A full refresh reloads the
 * state and runs those functions together, whereas `reload` alone renews only the state.
 */
import { RefreshCw, School } from 'lucide';
import { useEffect, useState } from 'react';
import { useApp } from '../../../app';
import { IconButton } from '../../../ui/IconButton';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { sendPendingReports } from '../../monthlyReport';
import { MyAttachmentsSection } from '../../attachments';
import { DirectorNotice, noDirectorState, PulledViews, useDirectorState } from '../../direction';
import { DirectorRoleCard } from '../role/DirectorRoleCard';
import { DirectorHelp } from '../shared/DirectorHelp';
import { DirectorHomeBody } from './DirectorHomeBody';
import { directorTabs } from './tabs';

/** The school as its director reads it; whoever directs none may ask for the role here. */
export default function DirectorSpaceScreen() {
  const app = useApp();
  const [tab, setTab] = useState(directorTabs[0]!.key);
  // Made once and then the same set for as long as the screen lives. Changing its content causes
  // no render; refresh simply reads what is in it at that moment.
  const [pulled] = useState(() => new Set<() => Promise<void>>());
  const { value: state, failure, loading, reload } = useDirectorState();
  // Undefined on an offline copy, so pending reports are sent only once a fresh state has shown a
  // direction.
  const directing = state && !state.fromOfflineCopy ? state.data.directeur : undefined;
  useEffect(() => {
    if (directing) void sendPendingReports(app, directing);
  }, [app, directing]);
  /** Grows when everything is to be read anew, and not only what stands above the tabs. */
  const [refreshed, setRefreshed] = useState(0);
  // The count grows only after all the reloads have succeeded. DirectorHomeBody then forgets the
  // opened tabs except the present one, so the others are mounted anew when next seen; the present
  // one is renewed by its own function in `pulled`.
  const refresh = async () => {
    await Promise.all([reload(), ...[...pulled].map((pull) => pull())]);
    setRefreshed((times) => times + 1);
  };

  // Undefined both without a state and for someone who directs no school; the render tells the two
  // apart by testing `state` first.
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
        <DirectorNotice icon={School} text={failure ?? noDirectorState} />
      ) : direction ? (
        <PulledViews value={pulled}>
          <DirectorHomeBody
            {...{ state, direction, tab }}
            refreshed={refreshed}
            onChanged={refresh}
            onCounted={reload}
            onTab={setTab}
          />
        </PulledViews>
      ) : (
        <>
          <DirectorRoleCard state={state} onChanged={reload} />
          <MyAttachmentsSection state={state} onChanged={reload} />
        </>
      )}
    </Page>
  );
}
