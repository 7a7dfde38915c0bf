import { useEffect, useEffectEvent, useState } from 'react';

export interface Loaded<T> {
  /** Nothing while it is loading, and where that failed. */
  readonly value?: T;
  readonly failed: boolean;
  readonly retry: () => void;
}

/** What a screen reads once, when it opens: content that comes with the application. */
export function useLoaded<T>(load: () => Promise<T>): Loaded<T> {
  const [state, setState] = useState<{ value?: T; failed: boolean }>({ failed: false });
  const [attempt, setAttempt] = useState(0);
  const begin = useEffectEvent(load);
  useEffect(() => {
    begin().then(
      (value) => setState({ value, failed: false }),
      (failure: unknown) => {
        console.warn(failure);
        setState({ failed: true });
      },
    );
  }, [attempt]);
  const retry = () => {
    setState({ failed: false });
    setAttempt(attempt + 1);
  };
  return { ...state, retry };
}
