import { createContext, use, useEffect, useEffectEvent, useState, type ReactNode } from 'react';
import type { DirectorApi } from '../../api/directorApi';
import { useApp } from '../../app';
import { AwaitedAnswer } from './AwaitedAnswer';
import { directorStatus, type DirectorFetchResult } from './directorStatus';
import type { Reload } from './useDecidedHere';
import { useDirectorAnswer } from './useDirectorAnswer';

/** The views that load again when the page around them is pulled down. */
export const PulledViews = createContext<Set<() => Promise<void>>>(new Set());

interface DirectorCachedViewProps<Data> {
  establishment: string;
  /** Under which the answer is kept. That of the entry before stays in sight until this one's is there. */
  entry: string;
  fetch: (api: DirectorApi) => Promise<Data>;
  children: (answer: DirectorFetchResult<Data>, reload: Reload<Data>, awaited: AwaitedEntry | undefined) => ReactNode;
}
/** What is shown is that of the entry before; `failure` tells why no other came. */
export interface AwaitedEntry {
  readonly failure?: string | undefined;
}

/** One answer of the director's space, loaded when it is first shown. */
export function DirectorCachedView<Data extends object>({
  establishment,
  entry,
  fetch,
  children,
}: DirectorCachedViewProps<Data>) {
  const pulled = use(PulledViews);
  const { value, failure, reload } = useDirectorAnswer(establishment, entry, fetch);
  const again = useEffectEvent(() => reload());
  useEffect(() => {
    const pull = () => again();
    pulled.add(pull);
    return () => void pulled.delete(pull);
  }, [pulled]);
  const { purges } = useApp().service(directorStatus);
  const [last, setLast] = useState({ value, entry, purges });
  if (value && value !== last.value) setLast({ value, entry, purges });
  if (value) return children(value, reload, undefined);
  // the end of the role takes away what was read before it
  if (last.value && last.entry !== entry && last.purges === purges) return children(last.value, reload, { failure });
  return <AwaitedAnswer failure={failure} onRetry={() => reload()} />;
}
