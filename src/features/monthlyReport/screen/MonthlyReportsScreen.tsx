import { RefreshCw } from 'lucide';
import { useEffect, useEffectEvent } from 'react';
import { useApp } from '../../../app';
import { monthOfDay, type YearMonth } from '../../../core/days';
import { routes } from '../../../routes';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { IconButton } from '../../../ui/IconButton';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { useDirectorAnswer, type Direction } from '../../director';
import { monthlyReports, type DirectorReportStore } from '../store/directorReportStore';
import { isReportStarted } from '../store/loadResult';
import { CurrentReportCard } from './CurrentReportCard';
import { ReportHistory } from './ReportHistory';

const offlineText =
  'Hors connexion : vous pouvez remplir et enregistrer vos rapports sur cet appareil. Ils seront envoyés automatiquement au retour de la connexion. La finalisation demande une connexion.';
const modelText =
  "Modèle de travail inspiré du canevas de l'IEPP ; il ne remplace pas les consignes particulières de votre IEPP. Les rubriques facultatives peuvent rester vides.";

/** The report of this month, and those before it with their versions. */
export default function MonthlyReportsScreen({ direction }: { direction: Direction }) {
  const app = useApp();
  const { value: store, error } = useDirectorAnswer(() => app.service(monthlyReports)(direction));
  return store ? <Reports store={store} /> : <LoadingOrErrorPanel message={error} />;
}

function Reports({ store }: { store: DirectorReportStore }) {
  const app = useApp();
  const month = monthOfDay(app.platform.clock.today());
  const { value, error, loading, reload } = useDirectorAnswer(async () => {
    await store.sendPendingReports();
    const current = await store.loadMonthlyReport(month);
    const { offline, reports } = await store.listReports();
    return { current, reports, offline: offline || current.offline };
  });
  const online = useEffectEvent((connected: boolean) => connected && void reload());
  useEffect(() => app.platform.network.onChange((connected) => online(connected)), [app]);

  const openReport = async (opened: YearMonth) => {
    await app.navigator.open(routes.monthlyReport, { store, month: opened });
    await reload();
  };
  // what was just written is never shown as it was before, however slow the network, or where the backend fails
  const kept = store.keptReport(month);
  const current = (loading || error !== undefined) && isReportStarted(kept) ? kept : value?.current;
  return (
    <Page
      header={
        <ScreenHeader
          title="Rapport mensuel du directeur"
          actions={<IconButton icon={RefreshCw} label="Actualiser" onTap={reload} />}
        />
      }
      onRefresh={reload}
    >
      {error !== undefined && <NoticeCard tone="erreur" message={error} />}
      {value?.offline && <NoticeCard tone="alerte" message={offlineText} />}
      {current ? (
        <>
          <CurrentReportCard report={current} onOpen={openReport} />
          <ReportHistory store={store} reports={value?.reports ?? store.knownReports()} onOpen={openReport} />
          <p className="body-text">{modelText}</p>
        </>
      ) : (
        loading && <LoadingOrErrorPanel />
      )}
    </Page>
  );
}
