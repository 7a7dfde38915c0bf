/*
 * Shows a strip that announces a new version and lets the update run from it. The backend's status
 * decides whether the strip exists and how pressing it is; the controller's phase then decides its
 * text, its button and its bar. One search function serves the first tap and the retries, and
 * falls back to the backend's address when the controller could not start anything.
 */
import { CloudDownload } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../../app';
import { Banner, type BannerProps } from '../../../ui/Banner';
import { useNotifier } from '../../../ui/navigator';
import { statusDisplayMessage, transferText } from '../texts';
import { isBusy, newerRelease, type UpdateState } from '../updateState';
import { useUpdates } from '../useUpdates';
import { TransferProgress } from './TransferProgress';

/** Above every screen while the backend recommends a new version, or will soon require it. */
export function UpdateBanner() {
  const status = useNotifier(useApp().version.updateStatus);
  // Kept in this component only, so the strip can return once the banner is mounted anew. It has
  // no effect on an update that will soon be required, which gets no close button.
  const [dismissed, setDismissed] = useState(false);
  if (status?.etat === 'MAJ_REQUISE_BIENTOT')
    return <Strip urgent text={statusDisplayMessage(status, 'Une mise à jour est requise prochainement.')} />;
  if (status?.etat === 'MAJ_RECOMMANDEE' && !dismissed)
    return (
      <Strip
        text={statusDisplayMessage(status, 'Une nouvelle version est disponible.')}
        onClose={() => setDismissed(true)}
      />
    );
  return null;
}

function Strip({ text, ...banner }: Pick<BannerProps, 'text' | 'urgent' | 'onClose'>) {
  const { platform, version } = useApp();
  const { controller, state } = useUpdates();
  const [searching, setSearching] = useState(false);
  const [outcome, setOutcome] = useState<string>();

  const search = async () => {
    setOutcome(undefined);
    setSearching(true);
    try {
      // False means that no update was started here; the address from the backend is then opened
      // instead, if it is https.
      if (!(await controller.ensureUpdateStarted())) {
        const address = version.updateStatus.value?.url_telechargement ?? '';
        if (address.startsWith('https:')) await platform.outside.openLink(address);
      }
    } finally {
      // Also reached when the search or the link throws, so the button doesn't stay busy.
      setSearching(false);
    }
    // Read from the controller, because the state captured by this render dates from before the
    // search.
    const found = controller.state.value;
    // With a version found or work under way, the phase and the button already tell enough; an
    // outcome is set only where nothing came of it.
    if (newerRelease(found) || isBusy(found)) return;
    setOutcome(
      found.checkStatus === 'horsLigne'
        ? 'Pas de connexion : réessayez une fois connecté.'
        : "La nouvelle version n'est pas encore disponible au téléchargement. Réessayez plus tard.",
    );
  };
  const retry = { label: 'Réessayer', onTap: search, testId: 'bandeau_maj_reessayer' };
  const running = isBusy(state);
  // Phases that need a button of their own. One without an entry, such as 'annulee', gets the
  // usual start button unless the update is busy.
  const actions: Partial<Record<UpdateState['phase'], BannerProps['action']>> = {
    telechargement: controller.cancelDownload && {
      label: 'Annuler',
      // Some controllers have no cancelDownload; the entry is then undefined and the strip shows
      // no cancel button.
      onTap: () => controller.cancelDownload?.(),
      testId: 'bandeau_maj_annuler',
    },
    autorisation: {
      label: 'Autoriser',
      onTap: controller.openInstallPermissionSettings,
      testId: 'bandeau_maj_autoriser',
    },
    echec: retry,
    refusee: retry,
  };
  const begin = { label: 'Mettre à jour', onTap: search, busy: searching, testId: 'bandeau_maj_mettre_a_jour' };
  // While work runs or Android asks for confirmation, the start button is withheld so that it
  // can't be tapped twice.
  const busyOrAsking = running || state.phase === 'confirmation';
  // The texts have a fixed rank: the phase, then a running search, then the outcome of the last
  // one, then the backend's own words.
  return (
    <Banner
      {...banner}
      icon={CloudDownload}
      text={phaseText(state) ?? (searching ? 'Recherche de la nouvelle version…' : (outcome ?? text))}
      action={actions[state.phase] ?? (busyOrAsking ? undefined : begin)}
      testId="bandeau_mise_a_jour"
    >
      {running && (
        <div data-testid="bandeau_maj_progression">
          <TransferProgress state={state} height={4} />
        </div>
      )}
    </Banner>
  );
}

/**
 * Undefined means that the phase has nothing to say, which lets the strip fall back to its other
 * texts.
 */
function phaseText(state: UpdateState): string | undefined {
  switch (state.phase) {
    case 'telechargement': {
      const transfer = transferText(state);
      return transfer ? `Téléchargement : ${transfer}` : 'Téléchargement de la mise à jour…';
    }
    case 'controle':
      return 'Vérification du fichier…';
    case 'installation':
      return 'Installation de la mise à jour…';
    case 'confirmation':
      return "Confirmez l'installation dans la fenêtre d'Android.";
    case 'autorisation':
      return state.message ?? "Autorisez l'installation de la mise à jour.";
    // The message holds the precise reason, such as a refused signature; the general sentence
    // serves only without one.
    case 'echec':
    case 'refusee':
      return state.message ?? "La mise à jour n'a pas abouti.";
    default:
      return undefined;
  }
}
