/*
 * Renders up to three notices above results, from the flags of a load and the current
 * synchronisation status. The flags decide about origin and staleness; the status adds its own
 * notice, even while no provenance is given.
 */
import { CloudOff, RefreshCw, RefreshCwOff, Smartphone } from 'lucide-react';
import type { ReactNode } from 'react';
import { useApp } from '../../../app';
import { formatMoment } from '../../../core/days';
import type { LoadResult } from '../../../data/client/apiClient';
import { syncStatusSummary } from '../../../data/sync/status';
import { AppIcon, type Icon } from '../../../ui/icons/AppIcon';
import { useNotifier } from '../../../ui/navigator';
import { offlineCopyText } from '../../../ui/states/OfflineNotice';
import css from './ProvenanceNotices.module.css';

/**
 * A load's outcome without its value, so documents of different types can share these notices.
 */
export type Provenance = Omit<LoadResult<unknown>, 'value'>;

/** Above computed results: where they come from, whether they still hold, and what waits to be sent. */
export function ProvenanceNotices({ of }: { of: Provenance | undefined }) {
  // Results computed on the phone hide the notice of the local copy even when both flags are set.
  // The warning about recomputing depends on neither and can follow either.
  const status = useNotifier(useApp().sync.status);
  return (
    <div className={css.notices}>
      {of?.computedOnPhone && (
        <Notice icon={Smartphone}>
          {of.computedWithPendingChanges
            ? 'Calculé sur ce téléphone — modifications en attente de synchronisation.'
            : 'Calculé sur ce téléphone à partir des données enregistrées.'}
        </Notice>
      )}
      {of?.fromLocalCopy && !of.computedOnPhone && <Notice icon={CloudOff}>{offlineCopyText(of.localCopyDate)}</Notice>}
      {of?.resultsToRecompute && (
        <Notice icon={RefreshCwOff} warns>
          {staleResultsText(of.localCopyDate)}
        </Notice>
      )}
      {status && <Notice icon={RefreshCw}>{syncStatusSummary(status)}</Notice>}
    </div>
  );
}

/**
 * React leaves out an attribute that is undefined, so a notice without `warns` carries no
 * data-warns.
 */
const Notice = ({ icon, warns, children }: { icon: Icon; warns?: boolean; children: ReactNode }) => (
  <p className={css.notice} data-warns={warns} role="note">
    <AppIcon icon={icon} size={15} />
    {children}
  </p>
);

/**
 * Without a date the whole parenthesis is dropped and the full stop stays.
 */
const staleResultsText = (calculatedAt: Date | undefined): string =>
  `Résultats à recalculer : des notes ont changé depuis le dernier calcul. Les notes affichées sont à jour ; moyennes et rangs seront recalculés après la synchronisation${
    calculatedAt ? ` (dernier calcul du serveur le ${formatMoment(calculatedAt)})` : ''
  }.`;
