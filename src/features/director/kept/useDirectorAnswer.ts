import { useEffect, useEffectEvent, useState } from 'react';
import { directorErrorText } from '../../../api/directorApi';
import { useApp } from '../../../app';
import { newest } from '../../../core/newest';
import type { DirectorFetchResult } from './directorStatus';

interface Loaded<T> {
  /** The last one that came: it stays while another is loading, and where that fails. */
  readonly value?: T | undefined;
  readonly error?: string;
  readonly loading: boolean;
}

/**
 * Loads at once, and again when `name` changes: what came for another name is not given. Where nothing came, or only a
 * copy, it asks again by itself once there is a network. A slow one keeps nobody waiting: `kept` gives the copy to read
 * until the answer is there.
 */
export function useDirectorAnswer<T>(load: () => Promise<T>, name = '', kept?: () => Promise<T | undefined>) {
  const [begin] = useState(newest);
  const { clock, network } = useApp().platform;
  const [state, setState] = useState<Loaded<T> & { name: string }>({ name, loading: true });
  const ask = () => {
    const isNewest = begin();
    let answered = false;
    const showCopy = async () => {
      const copy = await kept?.();
      if (copy === undefined || answered || !isNewest()) return;
      setState((before) => (before.loading ? { name, value: copy, loading: false } : before));
    };
    const stopTimer = clock.after(patience, showCopy);
    const loaded = load().finally(() => {
      answered = true;
      stopTimer();
    });
    return loaded.then(
      (value) => {
        if (isNewest()) setState({ name, value, loading: false });
      },
      (failure: unknown) => {
        if (!isNewest()) return;
        const error = directorErrorText(failure);
        setState((before) => {
          // what is refused is not read from a copy either
          const value = before.name === name && !isCopy(before.value) ? before.value : undefined;
          return { name, value, error, loading: false };
        });
      },
    );
  };
  const askFirst = useEffectEvent(ask);
  useEffect(() => void askFirst(), [name]);
  const reload = (): Promise<void> => {
    setState(({ value }) => ({ name, value, loading: true }));
    return ask();
  };
  const current: Loaded<T> = state.name === name ? state : { loading: true };
  const askWhereMissing = useEffectEvent(() => {
    const { value, error } = current;
    if (value === undefined ? error !== undefined : isCopy(value)) void ask();
  });
  useEffect(() => network.onChange((connected) => connected && askWhereMissing()), [network]);
  return {
    ...current,
    reload,
    /** The same without `loading`: what is shown stays until the answer is there. */
    update: ask,
  };
}

const patience = 2000;

const isCopy = (value: unknown) => (value as Partial<DirectorFetchResult<unknown>> | null)?.fromOfflineCopy === true;
