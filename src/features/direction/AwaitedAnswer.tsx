import { Info, RefreshCw } from 'lucide';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { TextButton } from '../../ui/TextButton';
import { DirectorNotice } from './DirectorNotice';

interface AwaitedAnswerProps {
  failure: string | undefined;
  onRetry: () => Promise<void>;
}

/** In place of an answer that is not there yet, or that can't be had. */
export const AwaitedAnswer = ({ failure, onRetry }: AwaitedAnswerProps) =>
  failure === undefined ? (
    <LoadingOrErrorPanel />
  ) : (
    <DirectorNotice icon={Info} text={failure}>
      <TextButton look="outlined" icon={RefreshCw} label="Réessayer" onTap={onRetry} />
    </DirectorNotice>
  );
