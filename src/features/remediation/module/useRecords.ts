import { useEffect, useEffectEvent, useState } from 'react';
import { networkErrorMessage } from '../../../core/failureMessages';
import { useNotifier } from '../../../ui/navigator';
import type { ModuleContext } from './moduleContext';

export interface ReadRecords<T> {
  /** What was read last; nothing until then. */
  readonly value?: T;
  /** Why it can't be read now. */
  readonly failure?: string;
  readonly retry: () => void;
}

/** What a screen shows of the records, read again after every change: its own, and those of a synchronisation. */
export function useRecords<T, Context extends Pick<ModuleContext, 'changes'>>(
  context: Context,
  read: (context: Context) => Promise<T>,
): ReadRecords<T> {
  const changes = useNotifier(context.changes);
  const [attempt, setAttempt] = useState(0);
  const [state, setState] = useState<Omit<ReadRecords<T>, 'retry'>>({});
  const begin = useEffectEvent(read);
  useEffect(() => {
    let current = true;
    begin(context).then(
      (value) => current && setState({ value }),
      (failure) => current && setState({ failure: networkErrorMessage(failure) }),
    );
    return () => void (current = false);
  }, [context, changes, attempt]);
  return { ...state, retry: () => setAttempt(attempt + 1) };
}
