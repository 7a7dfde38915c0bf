/*
 * Shows the facts of the update state as a list, with an icon and a sentence that sum them up. It
 * keeps no state and starts nothing: all is derived from the state it is given.
 */
import { CircleCheck, CloudDownload, Info } from 'lucide';
import { dayOf } from '../../../core/clock';
import { formatDateWithTime, formatShortDate } from '../../../core/days';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { sizeText, versionText } from '../texts';
import { isCheckImpossible, newerRelease, stateSummaryText, type UpdateState } from '../updateState';
import css from './UpdateScreen.module.css';

/** The installed version beside the newest one that is known. */
export function VersionsCard({ state }: { state: UpdateState }) {
  const { installation, manifest, lastCheckAt, checkStatus } = state;
  const newer = newerRelease(state);
  // The order matters: a known newer release wins even if the last check failed. Being offline
  // with a known release and installation still gives the green icon, which is why a separate line
  // below says that the information is old.
  const [icon, colour] = newer
    ? [CloudDownload, 'var(--miel)']
    : isCheckImpossible(state) || state.lacksRoom || checkStatus === 'jamais'
      ? [Info, 'var(--bleu)']
      : [CircleCheck, 'var(--vert)'];
  // A row whose value is undefined is left out, so the date and size rows come and go, while the
  // first two have a placeholder. The size is that of a newer release only, since nothing is
  // fetched otherwise; it is compared with undefined so that 0 would still read "0,0 Mo".
  const facts: readonly (readonly [string, string | undefined])[] = [
    ['Version installée', installation ? versionText(installation.versionName, installation.versionCode) : '…'],
    ['Dernière version', manifest ? versionText(manifest.version, manifest.versionCode) : 'Inconnue'],
    ['Publiée le', manifest?.publishedAt && formatShortDate(dayOf(manifest.publishedAt))],
    ['Taille', newer?.sizeBytes === undefined ? undefined : sizeText(newer.sizeBytes)],
    ['Dernière vérification', lastCheckAt && formatDateWithTime(lastCheckAt)],
  ];
  return (
    <SurfaceCard testId="maj_carte_etat">
      <div className={css.versions}>
        <AppIcon icon={icon} size={32} colour={colour} />
        <dl className={css.facts}>
          {facts.map(
            ([name, value]) =>
              value && (
                <div key={name}>
                  <dt>{name}</dt>
                  <dd>{value}</dd>
                </div>
              ),
          )}
          <div className={css.state}>
            <dt>État</dt>
            <dd>
              <span role="status">{frenchSpaces(stateSummaryText(state))}</span>
            </dd>
          </div>
          {checkStatus === 'horsLigne' && manifest && (
            <div className={css.offline}>{frenchSpaces('Hors connexion : dernières informations connues.')}</div>
          )}
        </dl>
      </div>
    </SurfaceCard>
  );
}
