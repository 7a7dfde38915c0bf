import { useEffect, useRef, type ReactNode } from 'react';
import { useApp } from '../../app';
import { useNotifier } from '../../ui/navigator';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import { ProgressBar } from '../../ui/states/ProgressBar';
import type { ResultsDocuments, ResultsKind } from '../marks';
import { DataStateIndicators, useSyncStatus } from '../synchronisation';
import css from './ShownResults.module.css';
import type { LoadedResults } from './useResults';

interface ShownResultsProps<K extends ResultsKind> {
  of: LoadedResults<K>;
  children: (results: ResultsDocuments[K]) => ReactNode;
}

/** Results with where they come from, or why there are none. */
export function ShownResults<K extends ResultsKind>({ of, children }: ShownResultsProps<K>) {
  const { platform } = useApp();
  const { results, from, loading, failure } = useNotifier(of.view);
  const { load } = of;
  const pending = useSyncStatus()?.pendingCount;
  const waiting = useRef(false);
  useEffect(() => {
    if (pending === 0 && waiting.current) void load(); // what was typed here has just been sent: the backend counts it
    waiting.current = (pending ?? 0) > 0;
  }, [pending, load]);
  if (!results)
    return (
      <LoadingOrErrorPanel
        message={loading ? undefined : failure}
        offline={!platform.network.connected}
        onRetry={() => void of.load()}
      />
    );
  return (
    <>
      {loading ? (
        <div className={css.loading}>
          <ProgressBar height={3} label="Actualisation" />
        </div>
      ) : (
        from && <DataStateIndicators from={from} />
      )}
      {children(results)}
    </>
  );
}
