import { RefreshCw, ServerCrash, WifiOff } from 'lucide';
import { BigButton } from '../BigButton';
import { EmptyState } from './EmptyState';
import css from './LoadingOrErrorPanel.module.css';
import { ProgressRing } from '../ProgressRing';

export interface LoadingOrErrorPanelProps {
  /** What went wrong; none: still loading. */
  message?: string;
  /** The phone has no connection. */
  offline?: boolean;
  onRetry?: () => void;
}

export const LoadingOrErrorPanel = ({ message, offline, onRetry }: LoadingOrErrorPanelProps) =>
  message === undefined ? (
    <div className={css.loading} role="status">
      <ProgressRing size={30} stroke={3} />
      <p className="body-text">Chargement…</p>
    </div>
  ) : (
    <div role="alert">
      <EmptyState
        icon={offline ? WifiOff : ServerCrash}
        message={message}
        action={onRetry && <BigButton secondary icon={RefreshCw} label="Réessayer" minHeight={46} onTap={onRetry} />}
      />
    </div>
  );
