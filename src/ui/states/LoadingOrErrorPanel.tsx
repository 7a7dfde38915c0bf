import { RefreshCw, ServerCrash, WifiOff } from 'lucide';
import { BigButton } from '../BigButton';
import { useRoute } from '../navigation/useRoute';
import { ProgressRing } from '../ProgressRing';
import { EmptyState } from './EmptyState';
import css from './LoadingOrErrorPanel.module.css';
import { useLongWait } from './useLongWait';

export interface LoadingOrErrorPanelProps {
  /** What went wrong; none: still loading. */
  message?: string | undefined;
  onRetry?: () => unknown;
  /** What is awaited. */
  awaited?: string;
}

export function LoadingOrErrorPanel({ message, onRetry, awaited = 'Chargement…' }: LoadingOrErrorPanelProps) {
  const { connected } = useRoute().navigator.phone.network;
  if (message === undefined) return <Waiting awaited={awaited} />;
  return (
    <div role="alert">
      <EmptyState
        icon={connected ? ServerCrash : WifiOff}
        message={message}
        action={onRetry && <BigButton secondary icon={RefreshCw} label="Réessayer" minHeight={46} onTap={onRetry} />}
      />
    </div>
  );
}

const Waiting = ({ awaited }: { awaited: string }) => (
  <div className={css.loading} role="status">
    <ProgressRing size={30} stroke={3} />
    <p className="body-text">{awaited}</p>
    <LongWait />
  </div>
);

/** Stands where something is awaited: after a while it says why that takes long, and that nothing is lost by leaving. */
export const LongWait = () => useLongWait() && <p className={css.long}>{longText}</p>;

const longText =
  "Le réseau ne répond pas encore, ou le téléphone est très occupé. Vous pouvez attendre, ou revenir en arrière : rien n'est perdu.";
