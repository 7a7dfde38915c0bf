import { useEffect, useEffectEvent, useState } from 'react';
import { directorErrorText } from '../../../api/directorApi';

interface Loaded<T> {
  /** The last one that came: it stays while another is loading, and where that fails. */
  readonly value?: T | undefined;
  readonly error?: string;
  readonly loading: boolean;
}

/** Loads at once, and again when `name` changes: what came for another name is not given. */
export function useDirectorAnswer<T>(load: () => Promise<T>, name = '') {
  const [newest] = useState(() => new Newest());
  const [state, setState] = useState<Loaded<T> & { name: string }>({ name, loading: true });
  const ask = () => {
    const isNewest = newest.begin();
    return load().then(
      (value) => {
        if (isNewest()) setState({ name, value, loading: false });
      },
      (failure: unknown) => {
        if (!isNewest()) return;
        const error = directorErrorText(failure);
        setState((before) => ({ name, value: before.name === name ? before.value : undefined, error, loading: false }));
      },
    );
  };
  const begin = useEffectEvent(ask);
  useEffect(() => void begin(), [name]);
  const reload = (): Promise<void> => {
    setState(({ value }) => ({ name, value, loading: true }));
    return ask();
  };
  const current: Loaded<T> = state.name === name ? state : { loading: true };
  return {
    ...current,
    reload,
    /** The same without `loading`: what is shown stays until the answer is there. */
    update: ask,
  };
}

/** An answer that arrives after a later question is dropped. */
class Newest {
  #last = 0;
  begin(): () => boolean {
    const mine = ++this.#last;
    return () => mine === this.#last;
  }
}
