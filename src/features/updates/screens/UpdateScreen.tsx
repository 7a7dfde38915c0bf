/*
 * Lays out the update page around one shared state: versions, progress or message, buttons, news
 * and data. Opening it triggers one controller call, which either starts an update or only checks;
 * later calls come from taps and from the page's refresh. The phase decides what shows: the
 * progress card takes the busy phases and the confirmation, the message card the rest, and the
 * buttons change with them.
 */
import { CloudDownload, RefreshCw, ShieldCheck } from 'lucide';
import { useEffect, useRef } from 'react';
import { useApp } from '../../../app';
import { BigButton } from '../../../ui/BigButton';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { Page } from '../../../ui/pages/Page';
import { PageHeader } from '../../../ui/pages/PageHeader';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { ScreenHelpButton } from '../../help';
import { homeNotices } from '../../notifications';
import { transferText } from '../texts';
import { isBusy, newerRelease, type UpdatePhase, type UpdateState } from '../updateState';
import { useUpdates } from '../useUpdates';
import { DataCard } from './DataCard';
import { TransferProgress } from './TransferProgress';
import css from './UpdateScreen.module.css';
import { VersionsCard } from './VersionsCard';

/** « Mises à jour »: the installed version and the newest one, and how it comes here. */
export default function UpdateScreen({ startNow = false }: { startNow?: boolean }) {
  const { controller, state } = useUpdates();
  // Undefined when the announced version is the installed one, or when either is unknown. The news
  // list still shows then, under the title "Principales améliorations".
  const newer = newerRelease(state);
  useNoticeRead(newer?.versionCode);
  const begun = useRef(false);
  useEffect(() => {
    // The effect runs again if the controller or startNow changes; the ref keeps that from
    // starting a second update or check during the life of this page.
    if (begun.current) return;
    begun.current = true;
    // With startNow, a check runs first if no newer release is known, then the update starts.
    // Otherwise a check runs only when due: at least 12 hours since the last success and 1 hour
    // since the last attempt, or when one is already running, which is joined. The result is not
    // awaited, and a false from ensureUpdateStarted changes nothing here.
    void (startNow ? controller.ensureUpdateStarted() : controller.checkIfDue());
  }, [controller, startNow]);

  const news = state.manifest?.news ?? [];
  return (
    <Page header={<Header installsPackages={controller.installsPackages} />} onRefresh={controller.checkNow}>
      <VersionsCard state={state} />
      {(isBusy(state) || state.phase === 'confirmation') && <ProgressCard state={state} />}
      {state.message && !isBusy(state) && <MessageCard phase={state.phase} message={state.message} />}
      <Buttons />
      {state.manifest && news.length > 0 && (
        <SectionCard title={newer ? `Nouveautés de la version ${newer.version}` : 'Principales améliorations'}>
          <ul className={css.news}>
            {news.map((line) => (
              <li key={line}>{frenchSpaces(line)}</li>
            ))}
          </ul>
        </SectionCard>
      )}
      <DataCard
        installsPackages={controller.installsPackages}
        silent={state.installation?.silentInstallPossible === true}
      />
    </Page>
  );
}

/** Who sees the new version here needs no notice of it. */
function useNoticeRead(versionCode: number | undefined) {
  const app = useApp();
  useEffect(() => {
    // The key must match the one the notice was created with: version code 2 gives "maj:2".
    // Without a newer release no notice is touched.
    if (versionCode !== undefined) void app.service(homeNotices).markNoticeRead(`maj:${versionCode}`);
  }, [app, versionCode]);
}

function Buttons() {
  const { controller, state } = useUpdates();
  const { phase, checkStatus } = state;
  // Starting is withheld while an update runs or Android waits for an answer. The authorisation
  // phase counts as free, but it is caught earlier by its own button.
  const free = !isBusy(state) && phase !== 'confirmation';
  // After a failure or a refusal the same call is worded as a retry; after a cancellation it is
  // worded as an installation.
  const label =
    phase === 'echec' || phase === 'refusee'
      ? 'Réessayer'
      : phase === 'annulee'
        ? 'Installer la mise à jour'
        : 'Mettre à jour';
  // The check button stays in place but loses its action during a check or a busy phase. A tap
  // during a check would only join it, since checkNow shares its running promise.
  return (
    <div className={css.buttons}>
      {phase === 'autorisation' ? (
        <BigButton
          icon={ShieldCheck}
          label="Autoriser l'installation"
          onTap={controller.openInstallPermissionSettings}
          testId="maj_autoriser"
        />
      ) : (
        newerRelease(state) &&
        free && (
          <BigButton
            icon={CloudDownload}
            label={label}
            onTap={() => controller.startUpdate()}
            testId="maj_mettre_a_jour"
          />
        )
      )}
      <BigButton
        secondary
        icon={RefreshCw}
        label={checkStatus === 'enCours' ? 'Vérification…' : 'Vérifier les mises à jour'}
        onTap={checkStatus === 'enCours' || isBusy(state) ? undefined : controller.checkNow}
        testId="maj_verifier"
      />
    </div>
  );
}

function ProgressCard({ state }: { state: UpdateState }) {
  const { controller } = useUpdates();
  // Covers the four phases for which the page shows this card; another phase would give an empty
  // line. While the total size is below 1 byte, transferText returns nothing and the plain
  // "Téléchargement…" stands in.
  const texts: Partial<Record<UpdatePhase, string>> = {
    telechargement: transferText(state) ?? 'Téléchargement…',
    controle: "Vérification de l'intégrité et de la signature…",
    confirmation: state.message ?? "Confirmez l'installation dans la fenêtre d'Android.",
    installation: "Préparation de l'installation…",
  };
  return (
    <SurfaceCard testId="maj_progression">
      <div className={css.progress}>
        <p className="emphasis" role="status">
          {frenchSpaces(texts[state.phase] ?? '')}
        </p>
        <TransferProgress state={state} />
        {state.phase === 'telechargement' && controller.cancelDownload && (
          <TextButton label="Annuler" onTap={() => controller.cancelDownload?.()} testId="maj_annuler" />
        )}
      </div>
    </SurfaceCard>
  );
}

function MessageCard({ phase, message }: { phase: UpdatePhase; message: string }) {
  if (phase === 'confirmation') return null; // the progress card says it
  // The last case takes in every phase not named before it, such as "aucune". The message that
  // launched() builds after an installation comes without a phase, so under "aucune" it appears as
  // a success.
  const look =
    phase === 'echec' || phase === 'refusee'
      ? ({ tone: 'erreur' } as const)
      : phase === 'autorisation'
        ? ({ tone: 'attente', icon: ShieldCheck } as const)
        : phase === 'annulee'
          ? ({ tone: 'attente' } as const)
          : ({ tone: 'succes' } as const);
  return <NoticeCard message={message} {...look} testId="maj_message" />;
}

function Header({ installsPackages }: { installsPackages: boolean }) {
  // The help has four steps where Android installs a package and three where the application
  // reloads itself.
  const steps = [
    'Cet écran compare la version installée à la dernière version disponible.',
    ...(installsPackages
      ? [
          "Touchez « Mettre à jour » : le fichier est téléchargé puis sa signature est vérifiée avant l'installation.",
          "Android peut demander d'autoriser l'installation : acceptez dans la fenêtre qui s'ouvre, puis revenez.",
        ]
      : [
          "Une nouvelle version se télécharge toute seule. Touchez « Mettre à jour » : l'application se recharge en quelques secondes.",
        ]),
    'Vos données (classes, élèves, fiches) sont conservées pendant la mise à jour.',
  ];
  return (
    <PageHeader
      title="Mises à jour"
      subtitle="Gardez votre application à jour."
      showBack
      actions={<ScreenHelpButton title="Mises à jour" steps={steps} />}
    />
  );
}
