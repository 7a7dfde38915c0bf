import { useCallback, useEffect, useState } from 'react';
import { useApp } from '../../app';
import type { ClassYear, ResultsKind, ResultsRequest } from '../marks';
import { ResultsLoading, type LoadingTexts, type LoadOptions } from './resultsLoading';

/** The value as it was before it went, so that choices stay on the screen while others are loaded. */
export function useLast<T>(value: T | undefined): T | undefined {
  const [last, setLast] = useState(value);
  if (value !== undefined && value !== last) setLast(value);
  return value ?? last;
}

export interface LoadedResults<K extends ResultsKind> {
  readonly view: ResultsLoading<K>['view'];
  readonly load: (options?: LoadOptions) => Promise<void>;
}

/** Loads the results at once, and again whenever others are asked for. */
export function useResults<K extends ResultsKind>(
  place: ClassYear,
  request: ResultsRequest<K>,
  texts: LoadingTexts,
): LoadedResults<K> {
  const app = useApp();
  const [loading] = useState(() => new ResultsLoading<K>(app, place, texts));
  const name = JSON.stringify(request);
  const load = useCallback(
    (options?: LoadOptions) => loading.load(JSON.parse(name) as ResultsRequest<K>, options),
    [loading, name],
  );
  useEffect(() => void load(), [load]);
  return { view: loading.view, load };
}
