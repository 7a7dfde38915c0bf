/*
 * Turns the phase of the update into the instruction, the progress or the button that the teacher
 * needs at that moment. Buttons only call the controller; its next state then brings another
 * branch here. Phases that run show a bar, those that wait for Android explain what to tap, and
 * those that ended badly offer another try. The helpers below the component adapt the wording to
 * the Android version, the permission and the size of the download.
 */
import { CloudDownload, Pointer, RefreshCw, ShieldCheck } from 'lucide';
import { BigButton } from '../../../ui/BigButton';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { sizeText, transferText } from '../texts';
import type { Installation, UpdateState } from '../updateState';
import { useUpdates } from '../useUpdates';
import css from './Gate.module.css';
import { TransferProgress } from './TransferProgress';

/** What the teacher does next, or waits for. */
export function ProposalPhase() {
  const { controller, state } = useUpdates();
  // First start and retry are the same call; the controller decides from its state what remains to
  // be done.
  const start = () => controller.startUpdate();
  switch (state.phase) {
    case 'telechargement': {
      // Without a transfer text, the plain word stands alone instead of a label followed by
      // nothing.
      const transfer = transferText(state, 0);
      return (
        <>
          <p role="status">{frenchSpaces(transfer ? `Téléchargement : ${transfer}` : 'Téléchargement…')}</p>
          <TransferProgress state={state} />
          <p className={css.quiet}>
            {frenchSpaces(
              "Gardez l'application ouverte. Une coupure ne fait rien perdre : le téléchargement reprendra.",
            )}
          </p>
        </>
      );
    }
    case 'controle':
      return (
        <>
          <p role="status">Vérification du fichier…</p>
          <TransferProgress state={state} />
        </>
      );
    // The bar gets no value in this phase and moves without an end. Only an installation by
    // package speaks of Android; a browser saves and reloads.
    case 'installation':
      return (
        <>
          <TransferProgress state={state} />
          {controller.installsPackages ? (
            <ToDo
              text={
                isOlderAndroid(state.installation)
                  ? 'Android va afficher une fenêtre : appuyez sur « INSTALLER ».'
                  : "Installation en cours. L'application va se fermer quelques secondes. Si elle ne revient pas seule, rouvrez-la."
              }
            />
          ) : (
            <p role="status">Enregistrement, puis démarrage de la nouvelle version…</p>
          )}
        </>
      );
    // No button here: the next step happens in Android's own window.
    case 'confirmation':
      return <ToDo text="Dans la fenêtre d'Android, appuyez sur « INSTALLER » (ou « METTRE À JOUR »)." />;
    case 'autorisation':
      return (
        <>
          <ToDo
            text={
              "1. Appuyez sur « Autoriser » ci-dessous.\n2. Activez « Autoriser cette source ».\n3. Revenez en arrière : l'installation continue seule."
            }
          />
          <BigButton
            icon={ShieldCheck}
            minHeight={56}
            label="Autoriser"
            onTap={controller.openInstallPermissionSettings}
          />
        </>
      );
    // The three endings share one way out. The message tells them apart, and is left out when
    // there is none.
    case 'echec':
    case 'refusee':
    case 'annulee':
      return (
        <>
          {state.message && <p role="status">{frenchSpaces(state.message)}</p>}
          <BigButton
            icon={RefreshCw}
            minHeight={56}
            label="Réessayer"
            onTap={start}
            testId="proposition_maj_reessayer"
          />
        </>
      );
    // Phases not named above, such as 'aucune', land here with the first offer.
    default:
      return (
        <>
          <BigButton
            icon={CloudDownload}
            minHeight={56}
            label="Mettre à jour maintenant"
            onTap={start}
            testId="proposition_maj_mettre_a_jour"
          />
          <p className={css.quiet}>{frenchSpaces(costText(state))}</p>
          {state.installation && (
            <p className={css.quiet}>
              {frenchSpaces(
                controller.installsPackages
                  ? androidHint(state.installation)
                  : "L'application enregistre ce qui est en cours, puis se recharge en quelques secondes.",
              )}
            </p>
          )}
        </>
      );
  }
}

const ToDo = ({ text }: { text: string }) => <NoticeCard tone="neutre" icon={Pointer} message={text} />;

/**
 * Android 12 is 31. An unknown version is taken for 31 and so counts as recent, while 30 counts as
 * older.
 */
const isOlderAndroid = (installation: Installation | undefined) => (installation?.sdk ?? 31) < 31;

/**
 * A package already there wins over its size, as nothing is left to download. An unknown size, or
 * one of 0, gives no text.
 */
function costText({ packageReady, manifest }: UpdateState): string {
  if (packageReady) return 'La nouvelle version est déjà téléchargée.';
  return manifest?.sizeBytes ? `Téléchargement de ${sizeText(manifest.sizeBytes, 0)} (Wi-Fi ou données mobiles).` : '';
}

function androidHint(installation: Installation): string {
  // Since Android 8, which is 26, the permission is granted per application, hence the hint from
  // there on. An unknown version counts as 0 here and skips it. So 28 without the permission gets
  // this hint, 28 with it the "INSTALLER" one, and 33 with it the notice that the application will
  // close.
  if (!installation.canInstallPackages && (installation.sdk ?? 0) >= 26)
    return 'La première fois, Android vous demandera une autorisation : activez « Autoriser cette source », puis revenez en arrière. Ensuite, tout continue seul.';
  return isOlderAndroid(installation)
    ? 'Android affichera une fenêtre : appuyez sur « INSTALLER ».'
    : "L'application va se fermer quelques secondes pendant l'installation, puis elle sera à jour.";
}
