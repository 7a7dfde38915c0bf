import { Info } from 'lucide';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { DirectorNotice } from './DirectorNotice';

/** In place of an answer that is not there yet, or that can't be had. */
export const AwaitedAnswer = ({ failure }: { failure: string | undefined }) =>
  failure === undefined ? <LoadingOrErrorPanel /> : <DirectorNotice icon={Info} text={failure} />;
