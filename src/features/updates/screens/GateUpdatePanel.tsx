/*
 * Offers the update itself within a blocking page, as one block that changes with the state of the
 * controller. The order of the branches is the rule: running work hides everything else, then
 * comes the missing permission, then a newer version, and only then lack of room or a search. When
 * none applies, a browser gets a reload button and an installation by package gets nothing.
 */
import { CloudDownload, RefreshCw, ShieldCheck } from 'lucide';
import { useApp } from '../../../app';
import { BigButton } from '../../../ui/BigButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { isBusy, newerRelease, percentage, type UpdateState } from '../updateState';
import { useUpdates } from '../useUpdates';
import css from './Gate.module.css';
import { TransferProgress } from './TransferProgress';

/** The update inside the screen that blocks an old version. */
export function GateUpdatePanel() {
  const app = useApp();
  const { controller, state } = useUpdates();
  // Until the controller has told which version is installed, there is nothing to compare a
  // release with.
  if (!state.installation) return null;
  // While Android's confirmation is awaited, the start button is left out and just the message
  // remains, so a second start can't be tapped here.
  const newer = newerRelease(state);
  const searching = state.checkStatus === 'enCours';
  return (
    <div className={css.phase} data-testid="porte_maj_integree">
      {isBusy(state) ? (
        <>
          <p role="status">{frenchSpaces(runningText(state))}</p>
          <TransferProgress state={state} />
        </>
      ) : state.phase === 'autorisation' ? (
        <>
          <p>{frenchSpaces(state.message ?? '')}</p>
          <BigButton
            icon={ShieldCheck}
            label="Autoriser l'installation"
            onTap={controller.openInstallPermissionSettings}
          />
        </>
      ) : newer ? (
        <>
          {state.message && <p role="status">{frenchSpaces(state.message)}</p>}
          {state.phase !== 'confirmation' && (
            <BigButton
              icon={CloudDownload}
              label={`Mettre à jour maintenant (${newer.version})`}
              onTap={() => controller.startUpdate()}
            />
          )}
        </>
      ) : state.lacksRoom ? (
        <p role="status">{frenchSpaces(state.message ?? '')}</p>
      ) : searching ? (
        <p role="status">Recherche de la nouvelle version…</p>
      ) : (
        // A browser may have the new version without having told of it.
        !controller.installsPackages && (
          <BigButton icon={RefreshCw} label="Recharger l'application" onTap={() => app.restart()} />
        )
      )}
    </div>
  );
}

/**
 * Called only for a busy state; a phase other than the two named here is told as a download.
 */
function runningText(state: UpdateState): string {
  if (state.phase === 'controle') return 'Vérification du fichier…';
  if (state.phase === 'installation') return 'Installation…';
  // Compared with undefined and not by truthiness, so a download at its start still reads "0 %";
  // without a percentage the number is left out.
  const percent = percentage(state);
  return percent === undefined ? 'Téléchargement…' : `Téléchargement : ${percent} %`;
}
