import { useEffect, useEffectEvent, useRef, useState, type ReactNode } from 'react';
import { useApp } from '../../app';
import { LateNotice } from '../../ui/states/LateNotice';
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
  const { api, navigator, platform } = useApp();
  const { network } = platform;
  const { results, from, asking, failure, retry } = of;
  const pending = useSyncStatus()?.pendingCount;
  const waiting = useRef(false);
  const askAgain = useEffectEvent(() => void retry());
  const isIncomplete = from?.lacksMarks !== undefined || from?.resultsToRecompute;
  const readMarks = useEffectEvent(({ why }: { why: 'received' | 'restored' }) => {
    if (isIncomplete || why === 'restored') void retry({ changed: true });
  });
  useEffect(() => api.marksChanged.add(readMarks), [api]);
  // A parent's number that was missing may have been typed.
  const readAgain = useEffectEvent(() => void retry({ changed: true }));
  useEffect(() => navigator.messages.acted.subscribe(readAgain), [navigator]);
  useEffect(() => {
    if (pending === 0 && waiting.current) askAgain(); // what was typed here has just been sent: the backend counts it
    waiting.current = (pending ?? 0) > 0;
  }, [pending]);
  const copied = from?.fromLocalCopy;
  useEffect(() => (copied ? network.onChange((connected) => connected && askAgain()) : undefined), [copied, network]);
  // Most often the answer comes at once, and leaves nothing to say. Once said, it stands while the backend is asked again.
  const [isTold, setTold] = useState(false);
  if (!asking && results && !isTold) setTold(true);
  if (!results) return <LoadingOrErrorPanel message={failure} onRetry={retry} />;
  return (
    <>
      {asking && (
        <div className={css.loading}>
          <ProgressBar height={3} label="Actualisation" />
        </div>
      )}
      <LateNotice>{from && (isTold || isIncomplete) && <DataStateIndicators from={from} />}</LateNotice>
      {children(results)}
    </>
  );
}
