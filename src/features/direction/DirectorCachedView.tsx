import { Info } from 'lucide';
import { createContext, use, useEffect, useEffectEvent, type ReactNode } from 'react';
import type { DirectorApi } from '../../api/directorApi';
import type { JsonObject } from '../../api/exchange';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { DirectorNotice } from './DirectorNotice';
import type { DirectorFetchResult } from './directorStatus';
import { useDirectorAnswer } from './useDirectorAnswer';

type Reload = () => Promise<void>;
/** The views that load again when the page around them is pulled down. */
export const PulledViews = createContext<Set<Reload>>(new Set());

interface DirectorCachedViewProps<Data> {
  establishment: string;
  /** Under which the answer is kept. */
  entry: string;
  fetch: (api: DirectorApi) => Promise<JsonObject>;
  children: (answer: DirectorFetchResult<Data>, reload: Reload) => ReactNode;
  /** Below the reason why nothing came: the way to something that may. */
  otherwise?: ReactNode;
}

/** One answer of the director's space, loaded when it is first shown. */
export function DirectorCachedView<Data>({
  establishment,
  entry,
  fetch,
  children,
  otherwise,
}: DirectorCachedViewProps<Data>) {
  const pulled = use(PulledViews);
  const { value, failure, retry } = useDirectorAnswer<Data>(establishment, entry, fetch);
  const again = useEffectEvent(() => retry());
  useEffect(() => {
    const pull = () => again();
    pulled.add(pull);
    return () => void pulled.delete(pull);
  }, [pulled]);
  if (value) return children(value, retry);
  if (failure === undefined) return <LoadingOrErrorPanel />;
  return (
    <>
      <DirectorNotice icon={Info} text={failure} />
      {otherwise}
    </>
  );
}
