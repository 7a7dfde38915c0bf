import { useApp } from '../../app';
import type { Level } from '../../core/levels';
import { useNotifier } from '../../ui/navigator';
import { useLoaded, type Loaded } from '../../ui/states/useLoaded';
import { referenceDocuments } from './referenceDocuments';

/** What a reference document says of a level; read again as soon as a newer document has come. */
export function useReference<T>(level: Level | undefined, read: (level: Level) => Promise<T>): Loaded<T> {
  const revision = useNotifier(useApp().service(referenceDocuments).revision);
  return useLoaded(level && (() => read(level)), { subject: level, revision });
}
