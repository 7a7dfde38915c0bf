import { useState } from 'react';
import { useApp } from '../../app';
import { AppError } from '../../core/errors';
import { networkErrorMessage } from '../../core/failureMessages';
import { NoLocalCopy, type LoadResult } from '../../data/client/apiClient';
import { useNotifier } from '../../ui/navigator';
import { useLoaded, type Loaded } from '../../ui/states/useLoaded';
import {
  loadResults,
  resultsOnPhone,
  type ClassYear,
  type ResultsDocuments,
  type ResultsKind,
  type ResultsRequest,
} from '../marks';
import type { ResultProvenance } from '../synchronisation';
import { withoutGaps } from './withoutGaps';

/** The value as it was before it went, so that choices stay on the screen while others are loaded. */
export function useLast<T>(value: T | undefined): T | undefined {
  const [last, setLast] = useState(value);
  if (value !== undefined && value !== last) setLast(value);
  return value ?? last;
}

interface LoadingTexts {
  /** Told where neither the backend nor the phone says why. */
  readonly failed: string;
  /** The backend's own reason is shown where it gives one. */
  readonly withReason?: boolean;
}

export interface LoadedResults<K extends ResultsKind> extends Omit<Loaded<unknown>, 'value'> {
  readonly results: ResultsDocuments[K] | undefined;
  readonly from: ResultProvenance | undefined;
}

/** The results that a screen shows: the phone's own at once, what the backend knows better after them. */
export function useResults<K extends ResultsKind>(
  place: ClassYear,
  request: ResultsRequest<K>,
  { failed, withReason }: LoadingTexts,
): LoadedResults<K> {
  const app = useApp();
  const whole = ({ value, ...from }: LoadResult<ResultsDocuments[K]>) => ({
    results: withoutGaps(request.kind, value),
    from,
  });
  /** Averages are missing where the phone lacks marks of the class: those come only where the answer is late. */
  const kept = async (late: boolean) => {
    const own = await resultsOnPhone(app, place, request, { whole: !late });
    return own && whole(own);
  };
  const load = async () => {
    const loaded = await loadResults(app, place, request);
    // A list of pupils without a mark would be a wrong answer. One pupil's marks can still be entered.
    if (loaded.lacksMarks === 'all' && request.kind !== 'releveEleve') throw new NoLocalCopy();
    return whole(loaded);
  };
  const { value, ...read } = useLoaded(load, {
    kept,
    subject: JSON.stringify(request),
    revision: useNotifier(app.sync.decisions),
    reasonOf: (failure) =>
      failure instanceof NoLocalCopy || (withReason && failure instanceof AppError)
        ? networkErrorMessage(failure)
        : failed,
  });
  return { ...read, results: value?.results, from: value?.from };
}
