/*
 * Renders one line that tells when the shown answer was received, and by wording and icon whether
 * it came from the backend or from the phone's copy.
 */
import { CloudOff, RefreshCw } from 'lucide';
import { AppIcon } from '../../ui/icons/AppIcon';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import type { DirectorFetchResult } from './directorStatus';
import { dateTimeLabel } from './formats';
import css from './direction.module.css';

interface FreshnessLineProps {
  answer: Pick<DirectorFetchResult, 'receivedAt' | 'fromOfflineCopy'>;
  /** Up to when the classes' own data go. */
  classesUntil?: unknown;
}

/** Above everything that a director reads: how fresh it is. */
export function FreshnessLine({ answer: { receivedAt, fromOfflineCopy }, classesUntil }: FreshnessLineProps) {
  const since = `${fromOfflineCopy ? 'Hors connexion — copie du' : 'Actualisé le'} ${dateTimeLabel(receivedAt)}`;
  // Dropped where there is no value, since dateTimeLabel would turn it into « jamais ».
  const classes = classesUntil ? ` · données des classes jusqu'au ${dateTimeLabel(classesUntil)}` : '';
  // React would write a false data attribute as "false", which a bare [data-offline] selector
  // still matches; undefined leaves it out.
  return (
    <p className={css.freshness} data-offline={fromOfflineCopy || undefined}>
      <AppIcon icon={fromOfflineCopy ? CloudOff : RefreshCw} size={16} colour="currentColor" />
      {frenchSpaces(since + classes)}
    </p>
  );
}
