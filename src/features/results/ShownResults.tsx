import { useEffect, useEffectEvent, useRef, useState, type ReactNode } from 'react';
import { useApp } from '../../app';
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
  const { clock, network } = useApp().platform;
  const { results, from, asking, failure, retry } = of;
  const pending = useSyncStatus()?.pendingCount;
  const waiting = useRef(false);
  const askAgain = useEffectEvent(() => void retry());
  useEffect(() => {
    if (pending === 0 && waiting.current) askAgain(); // what was typed here has just been sent: the backend counts it
    waiting.current = (pending ?? 0) > 0;
  }, [pending]);
  const copied = from?.fromLocalCopy;
  useEffect(() => (copied ? network.onChange((connected) => connected && askAgain()) : undefined), [copied, network]);
  // Where the answer is late the teacher has begun to tap: from then on nothing moves any more.
  const [isLate, setLate] = useState(false);
  useEffect(() => (asking ? clock.after(400, () => setLate(true)) : undefined), [asking, clock]);
  if (!results) return <LoadingOrErrorPanel message={failure} onRetry={retry} />;
  return (
    <>
      {asking && (
        <div className={css.loading}>
          <ProgressBar height={3} label="Actualisation" />
        </div>
      )}
      {from && (isLate || !asking) && (
        <div className={css.state} data-held={isLate || undefined}>
          <DataStateIndicators from={from} />
        </div>
      )}
      {children(results)}
    </>
  );
}
