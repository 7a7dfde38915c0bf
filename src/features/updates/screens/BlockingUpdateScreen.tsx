/*
 * Shows the page that stands in the way of a version the backend no longer accepts. The backend's
 * status supplies the text and perhaps an address, while the update controller supplies the search
 * and the installation through the panel. The address is a second way, offered once the
 * controller's own search has led nowhere. Checking again asks both sources at once, since either
 * may have changed.
 */
import { CloudDownload, ExternalLink, RefreshCw } from 'lucide';
import { useEffect } from 'react';
import { useApp } from '../../../app';
import { mayOpen } from '../../../core/links';
import { publisher } from '../../../core/publisher';
import { useNotifier } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { statusDisplayMessage } from '../texts';
import { isBusy, newerRelease } from '../updateState';
import { useUpdates } from '../useUpdates';
import { Gate } from './Gate';
import css from './Gate.module.css';
import { GateUpdatePanel } from './GateUpdatePanel';

/** Over everything while the backend refuses this version: the way out is a new one. */
export function BlockingUpdateScreen() {
  const { version } = useApp();
  const { controller } = useUpdates();
  const status = useNotifier(version.updateStatus);
  // Searches as soon as the page appears, without waiting for a tap. The void keeps the promise
  // from being returned to React, which takes an effect's return value for a cleanup function.
  useEffect(() => void controller.checkNow(), [controller]);
  return (
    <Gate icon={CloudDownload} title="Mise à jour requise" testId="ecran_maj_bloquante">
      <p>
        {frenchSpaces(
          statusDisplayMessage(
            status,
            "Cette version de l'application n'est plus autorisée. Téléchargez et installez la nouvelle version pour continuer.",
          ),
        )}
      </p>
      <GateUpdatePanel />
      <Fallback address={status?.url_telechargement ?? ''} />
      <TextButton
        icon={RefreshCw}
        label="Vérifier à nouveau"
        onTap={() => Promise.all([version.fetchVersionEvaluation(), controller.checkNow()])}
      />
      <p className={css.quiet}>
        {frenchSpaces("Vos données sont conservées : l'application se rouvrira normalement après la mise à jour.")}
      </p>
    </Gate>
  );
}

/** Where the application can't find the new version by itself. */
function Fallback({ address }: { address: string }) {
  const { outside } = useApp().platform;
  const { state } = useUpdates();
  // True once a check has ended, whether it succeeded or failed.
  const searched = state.checkStatus !== 'jamais' && state.checkStatus !== 'enCours';
  // Hidden while the panel above has something to offer, to explain or to wait for. Without a
  // known installation that panel shows nothing, so the fallback then appears at once, whatever
  // the check status.
  if (state.installation && (newerRelease(state) || state.lacksRoom || isBusy(state) || !searched)) return null;
  // The address comes from the backend: it must be https and also pass mayOpen, otherwise the
  // contact text takes the button's place.
  return address.startsWith('https:') && mayOpen(address) ? (
    <TextButton
      icon={ExternalLink}
      look="outlined"
      label="Télécharger depuis le site (secours)"
      onTap={() => outside.openLink(address)}
      testId="porte_lien_secours"
    />
  ) : (
    <p>
      {frenchSpaces('Contactez le service client pour obtenir la nouvelle version :')}
      <br />
      {publisher.email}
    </p>
  );
}
