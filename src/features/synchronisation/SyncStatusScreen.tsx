/*
 * Brings together the status, the sheets and module records that still wait, and the blocked
 * changes with their choices. useSyncStatus feeds useWaitingChanges, and one act from useAct is
 * shared by the cards, so they all lose their handlers together while it is absent. Visits to
 * other screens are awaited, then followed by a sending or a refresh. Without a status, only a
 * loading or error panel shows.
 */
import { FileText, ListChecks } from 'lucide';
import { useApp } from '../../app';
import { sendEverything } from '../../data/moduleRecords/allModules';
import type { RecordModule } from '../../data/moduleRecords/modules';
import { routes } from '../../routes';
import { BigButton } from '../../ui/BigButton';
import { NavigationTile } from '../../ui/cards/NavigationTile';
import { NoteBox } from '../../ui/cards/NoteBox';
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { staysOnPhoneText } from '../account';
import { sheetList, type ListedSheet } from '../sheetCopies';
import { sheetName } from '../sheets';
import { AllBlockedCards } from './AllBlockedCards';
import { BlockedCard } from './BlockedCard';
import { StatusCard } from './StatusCard';
import { orphansText } from './statusTexts';
import { useAct } from './useAct';
import { useSyncStatus } from './useSyncStatus';
import { useWaitingChanges } from './useWaitingChanges';

/** Where the teacher's changes stand, and what they decide about those that the backend did not take. */
export default function SyncStatusScreen() {
  const app = useApp();
  const { api, sync, navigator } = app;
  const status = useSyncStatus();
  // A problem found here is shown as a warning among the cards once there is a status, and in the
  // loading panel before that.
  const { blocked, ofModules, sheets, toCheck, problem } = useWaitingChanges(status);
  const act = useAct();
  // The store is asked for again first and the status published after it; if opening fails,
  // nothing is published.
  const openAgain = async () => {
    await api.getMainStore(true);
    await sync.publishStatus();
  };
  const settle = async ({ path }: RecordModule) => {
    // Only remediation has its own review; any other path leads to the kindergarten screen, so a
    // further module to check would need its own case here.
    await navigator.open(path === 'remediation' ? routes.remediationReview : routes.kindergarten);
    // Runs after the awaited visit, so that choices made there are part of what is sent. Without
    // act the sending is skipped.
    await act?.(() => sendEverything(app)); // what was decided
  };
  const openSheet = async ({ entry }: ListedSheet) => {
    // The entry goes along as the route's parameter; the list is refreshed only after this await.
    await navigator.open(routes.sheetViewer, { sheet: entry });
    await act?.(() => app.service(sheetList).refresh()); // it may have been saved there
  };
  return (
    <Page header={<ScreenHeader title="Synchronisation" />}>
      {status ? (
        <>
          <StatusCard status={status} ofModules={ofModules} act={act} />
          {sheets.map((sheet) => (
            <NavigationTile
              key={sheet.id}
              icon={FileText}
              title={sheetName(sheet)}
              subtitle="Vos corrections ne sont que sur ce téléphone."
              onTap={() => openSheet(sheet)}
            />
          ))}
          {toCheck.map((module) => (
            <BigButton
              key={module.path}
              icon={ListChecks}
              label={`Vérifier les éléments ${module.name}`}
              onTap={() => settle(module)}
            />
          ))}
          {status.orphanCount > 0 && <NoteBox warning text={orphansText(status.orphanCount)} />}
          {problem && <NoteBox warning text={problem} />}
          <AllBlockedCards blocked={blocked} act={act} />
          {blocked.map((each) => (
            <BlockedCard key={each.op_id} blocked={each} act={act} />
          ))}
          <NoteBox text={staysOnPhoneText} />
        </>
      ) : (
        <LoadingOrErrorPanel message={problem} onRetry={() => void openAgain()} />
      )}
    </Page>
  );
}
