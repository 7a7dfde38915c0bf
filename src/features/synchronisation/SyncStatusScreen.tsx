import { useApp } from '../../app';
import { NoteBox } from '../../ui/cards/NoteBox';
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { BlockedCard } from './BlockedCard';
import { StatusCard } from './StatusCard';
import { orphansText } from './statusTexts';
import { useAct } from './useAct';
import { useSyncStatus } from './useSyncStatus';
import { useWaitingChanges } from './useWaitingChanges';

/** Where the teacher's changes stand, and what they decide about those that the backend did not take. */
export default function SyncStatusScreen() {
  const { api, sync } = useApp();
  const status = useSyncStatus();
  const { blocked, ofModules, problem } = useWaitingChanges(status);
  const act = useAct();
  const openAgain = async () => {
    await api.getMainStore(true);
    await sync.publishStatus();
  };
  return (
    <Page header={<ScreenHeader title="Synchronisation" />}>
      {status ? (
        <>
          <StatusCard status={status} ofModules={ofModules} act={act} />
          {status.orphanCount > 0 && <NoteBox warning text={orphansText(status.orphanCount)} />}
          {problem && <NoteBox warning text={problem} />}
          {blocked.map((each) => (
            <BlockedCard key={each.op_id} blocked={each} act={act} />
          ))}
        </>
      ) : (
        <LoadingOrErrorPanel message={problem} onRetry={() => void openAgain()} />
      )}
    </Page>
  );
}
