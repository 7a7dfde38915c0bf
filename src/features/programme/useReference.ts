import { useEffect, useEffectEvent, useState } from 'react';
import { useApp } from '../../app';
import { networkErrorMessage } from '../../core/failureMessages';
import type { Level } from '../../core/levels';
import { useNotifier } from '../../ui/navigator';
import { referenceDocuments } from './referenceDocuments';

interface Read<T> {
  readonly value?: T;
  /** Why it can't be read. */
  readonly failure?: string;
}
export interface Reference<T> extends Read<T> {
  readonly loading: boolean;
  readonly retry: () => void;
}

/** What a reference document says of a level; read again as soon as a newer document has come. */
export function useReference<T>(level: Level | undefined, read: (level: Level) => Promise<T>): Reference<T> {
  const revision = useNotifier(useApp().service(referenceDocuments).revision);
  const [attempt, setAttempt] = useState(0);
  const [last, setLast] = useState<Read<T> & { readonly of: Level }>();
  const begin = useEffectEvent(read);
  useEffect(() => {
    if (!level) return;
    let current = true;
    const show = (found: Read<T>) => {
      if (current) setLast({ ...found, of: level });
    };
    begin(level).then(
      (value) => show({ value }),
      (failure) => show({ failure: networkErrorMessage(failure) }),
    );
    return () => void (current = false);
  }, [level, revision, attempt]);

  const found = last?.of === level ? last : undefined;
  return {
    ...(found && 'value' in found && { value: found.value as T }),
    ...(found?.failure && { failure: found.failure }),
    loading: level !== undefined && !found,
    retry: () => {
      setLast(undefined);
      setAttempt((count) => count + 1);
    },
  };
}
