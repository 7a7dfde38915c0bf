import type { App } from '../../app';
import { AppError } from '../../core/errors';
import { networkErrorMessage } from '../../core/failureMessages';
import { newest } from '../../core/newest';
import { Notifier } from '../../core/notifier';
import { NoLocalCopy, type LoadResult } from '../../data/client/apiClient';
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

export interface ResultsView<K extends ResultsKind> {
  readonly results?: ResultsDocuments[K] | undefined;
  readonly from?: ResultProvenance;
  readonly loading: boolean;
  /** Why there is nothing to show. */
  readonly failure?: string | undefined;
}

export interface LoadingTexts {
  /** Told where neither the backend nor the phone says why. */
  readonly failed: string;
  /** The backend's own reason is shown where it gives one. */
  readonly withReason?: boolean;
}
export interface LoadOptions {
  /** Marks were typed here since: averages without them must not stay. */
  readonly changed?: boolean;
  /** Told in place of the reason. */
  readonly failed?: string;
}

/** A network that answers sooner spares the teacher results without averages. */
const patience = 1000;

/** The results that a screen shows: the phone's own at once, what the backend knows better after them. */
export class ResultsLoading<K extends ResultsKind> {
  readonly view = new Notifier<ResultsView<K>>({ loading: true });
  readonly #beginLoad = newest();
  #shown = '';

  constructor(
    private readonly app: App,
    private readonly place: ClassYear,
    private readonly texts: LoadingTexts,
  ) {}

  async load(request: ResultsRequest<K>, { changed = false, failed }: LoadOptions = {}): Promise<void> {
    const isNewest = this.#beginLoad();
    const name = JSON.stringify(request);
    const take = ({ value, ...from }: LoadResult<ResultsDocuments[K]>, loading: boolean) => {
      this.#shown = name;
      this.view.value = { results: withoutGaps(request.kind, value), from, loading };
    };
    const { results, from } = this.view.value;
    this.view.value = { results, ...(from && { from }), loading: true };

    let arrived = false;
    const showOwn = async (whole: boolean) => {
      const own = await resultsOnPhone(this.app, this.place, request, { whole }).catch(() => undefined);
      if (own && isNewest() && !arrived) take(own, true);
      return own !== undefined;
    };
    const complete = await showOwn(!changed);
    if (!isNewest()) return;
    if (!complete && this.#shown !== name) this.view.value = { loading: true };
    const stopWaiting = complete ? () => {} : this.app.platform.clock.after(patience, () => void showOwn(false));
    try {
      const best = await loadResults(this.app, this.place, request);
      arrived = true;
      if (isNewest()) take(best, false);
    } catch (failure) {
      arrived = true;
      if (isNewest()) this.#fail(failed ?? this.#reasonOf(failure));
    } finally {
      stopWaiting();
    }
  }

  #fail(reason: string): void {
    const { results, from } = this.view.value;
    if (!results) {
      this.view.value = { loading: false, failure: reason };
      return;
    }
    this.view.value = { results, ...(from && { from }), loading: false };
    this.app.navigator.showTimedMessage(reason);
  }

  #reasonOf(failure: unknown): string {
    const told = failure instanceof NoLocalCopy || (this.texts.withReason && failure instanceof AppError);
    return told ? networkErrorMessage(failure) : this.texts.failed;
  }
}
