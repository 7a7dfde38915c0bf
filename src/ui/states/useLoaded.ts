import { useEffect, useEffectEvent, useState } from 'react';
import { AppError } from '../../core/errors';
import { networkErrorMessage } from '../../core/failureMessages';

export interface Loaded<T> {
  /** Nothing until it is there, and where it can't be had. */
  readonly value?: T;
  /** Why it can't be had, ready to show. */
  readonly failure?: string;
  readonly loading: boolean;
  readonly retry: () => void;
}

/**
 * What a screen reads when it opens; nothing while there is nothing to load. It is read anew for another `subject`, and
 * again after each change of `revision`: what is shown stays until then. An answer that comes too late is dropped.
 */
export function useLoaded<T>(load: (() => Promise<T>) | undefined, subject?: unknown, revision?: unknown): Loaded<T> {
  const [last, setLast] = useState<{ value?: T; failure?: string; subject: unknown }>();
  const [attempt, setAttempt] = useState(0);
  const begin = useEffectEvent(() => load?.());
  useEffect(() => {
    let current = true;
    begin()?.then(
      (value) => current && setLast({ value, subject }),
      (failure: unknown) => {
        if (!(failure instanceof AppError)) console.warn(failure);
        if (current) setLast({ failure: networkErrorMessage(failure), subject });
      },
    );
    return () => void (current = false);
  }, [subject, revision, attempt]);

  const shown = last && last.subject === subject ? last : undefined;
  const retry = () => {
    if (shown?.failure) setLast(undefined);
    setAttempt((count) => count + 1);
  };
  return { value: shown?.value, failure: shown?.failure, loading: !!load && !shown, retry };
}
