/*
 * Lists the director's reports and leads to their editor. The screen first gets the store of the
 * given direction; `Reports` then loads this month, sends what waits on the phone and reads the
 * list, with the phone's own copies to fall back on. Pulling down, the refresh button, a returning
 * connection and coming back from the editor all go through the same `retry`.
 */
import { RefreshCw } from 'lucide';
import { useEffect, useEffectEvent } from 'react';
import { useApp } from '../../../app';
import { monthOfDay, type YearMonth } from '../../../core/days';
import { NoConnectionError } from '../../../core/errors';
import { routes } from '../../../routes';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { IconButton } from '../../../ui/IconButton';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../../ui/states/LoadingOrErrorPanel';
import { useLoaded } from '../../../ui/states/useLoaded';
import type { Direction } from '../../direction';
import type { MonthlyReportRecord } from '../content/reportRecord';
import { monthlyReports, type DirectorReportStore } from '../store/directorReportStore';
import { directorErrorText } from '../../../api/directorApi';
import { CurrentReportCard } from './CurrentReportCard';
import { ReportHistory } from './ReportHistory';

const offlineText =
  'Hors connexion : vous pouvez remplir et enregistrer vos rapports sur cet appareil. Ils seront envoyés automatiquement au retour de la connexion. La finalisation demande une connexion.';
const modelText =
  "Modèle de travail inspiré du canevas de l'IEPP ; il ne remplace pas les consignes particulières de votre IEPP. Les rubriques facultatives peuvent rester vides.";

/** The report of this month, and those before it with their versions. */
export default function MonthlyReportsScreen({ direction }: { direction: Direction }) {
  const app = useApp();
  const { value: store, failure } = useLoaded(() => app.service(monthlyReports)(direction));
  return store ? <Reports store={store} /> : <LoadingOrErrorPanel message={failure} />;
}

function Reports({ store }: { store: DirectorReportStore }) {
  const app = useApp();
  const month = monthOfDay(app.platform.clock.today());
  // What can be shown without the backend. It has the same shape as the answer of `load`, so the
  // page draws both alike.
  const kept = () => ({ current: store.keptReport(month), reports: store.knownReports() });
  const load = async () => {
    const { offline } = await store.loadMonthlyReport(month); // sends what waits of it
    // Being offline does not make the store's load fail, it is only marked in the result. Throwing
    // here turns it into a failure for `useLoaded` and skips the two requests below.
    if (offline) throw new NoConnectionError();
    // Sent before the list is read, so that the list already has these reports. The current one is
    // read from the store last, after everything that may have changed it.
    await store.sendPendingReports();
    const { reports } = await store.listReports();
    return { current: store.keptReport(month), reports };
  };
  const { value, failure, fromPhone, retry } = useLoaded(load, {
    kept,
    reasonOf: directorErrorText,
    tellsFailure: true,
  });
  // An effect event sees `fromPhone` and `retry` of the latest render, so the subscription below
  // can last as long as `app` does instead of being renewed on each render.
  const sendWaiting = useEffectEvent((connected: boolean) => connected && !fromPhone && void retry());
  useEffect(() => app.platform.network.onChange((connected) => sendWaiting(connected)), [app]);
  const openReport = async (opened: YearMonth, notChosen?: MonthlyReportRecord) => {
    // Goes on once the editor is left, and then loads again, because the report may have been
    // changed there. `notChosen` is passed on only where the caller gave one.
    await app.navigator.open(routes.monthlyReport, { store, month: opened, ...(notChosen && { notChosen }) });
    void retry({ changed: true });
  };
  return (
    <Page
      header={
        <ScreenHeader
          title="Rapport mensuel du directeur"
          actions={<IconButton icon={RefreshCw} label="Actualiser" onTap={() => retry()} />}
        />
      }
      onRefresh={retry}
    >
      {failure !== undefined && !fromPhone && <NoticeCard tone="erreur" message={failure} />}
      {fromPhone && <NoticeCard tone="alerte" message={offlineText} />}
      {value && (
        <>
          <CurrentReportCard report={value.current} onOpen={openReport} />
          <ReportHistory store={store} reports={value.reports} onOpen={openReport} />
          <p className="body-text">{modelText}</p>
        </>
      )}
    </Page>
  );
}
