import type { App } from '../../../app';
import type { YearMonth } from '../../../core/days';
import { NoConnectionError } from '../../../core/errors';
import { Notifier } from '../../../core/notifier';
import { proposalIn, upToDate } from '../content/following';
import { normalizeReportContent, sameReport, type MonthlyReportContent } from '../content/reportContent';
import type { MonthlyReportRecord } from '../content/reportRecord';
import { finalisedText, type DirectorReportStore } from '../store/directorReportStore';
import { isReportFinalised, isReportStarted, type MonthlyReportLoadResult } from '../store/loadResult';
import { directorErrorText } from '../../../api/directorApi';

const autosaveDelay = 700;
/** Whoever saves waits no longer for the backend: the text is safe on the phone, and is sent all the same. */
const patience = 4000;

interface EditorState {
  readonly result: MonthlyReportLoadResult;
  /** An action is under way; while it `replaces` the content, nothing may be typed that its answer would undo. */
  readonly busy: false | 'saves' | 'replaces';
}

/** A report while its editor is open: every change is shown at once, and stored on the phone after a short pause. */
export class ReportEditing {
  readonly month: YearMonth;
  readonly content: Notifier<MonthlyReportContent>;
  readonly state: Notifier<EditorState>;
  /** What the content stands on: whoever saves over a newer report has a conflict. */
  #revision: number;
  #cancelAutosave: (() => void) | undefined;
  #isClosed = false;

  constructor(
    private readonly app: App,
    private readonly store: DirectorReportStore,
    result: MonthlyReportLoadResult,
    /** What the backend has of it, where the phone's text is shown first. */
    private readonly awaited?: Promise<MonthlyReportLoadResult>,
  ) {
    this.month = result.month;
    this.content = new Notifier(result.content);
    this.state = new Notifier<EditorState>({ result, busy: false });
    this.#revision = result.revision;
  }

  /** Finalised, or about to be replaced: nothing may be typed. */
  get isHeld(): boolean {
    const { result, busy } = this.state.value;
    return isReportFinalised(result) || busy === 'replaces';
  }

  /** The answer ends it: what was typed last is stored then. */
  begin(): () => void {
    this.#isClosed = false;
    const close = this.store.opened(this.month, this);
    const store = () => void this.#storeTyped();
    const stopHearing = this.store.onExchange(({ month, revision, proposed }) => {
      if (month !== this.month) return;
      if (proposed) this.content.value = upToDate(this.content.value, proposed);
      this.#revision = revision;
      const kept = this.store.keptReport(month);
      // while it still waits, nothing tells that the backend is within reach again
      const waits = kept.pendingLocal && !kept.conflict;
      this.#tell({ ...kept, offline: waits && this.state.value.result.offline });
    });
    const stopWatching = this.app.platform.lifecycle.onHidden(store);
    if (this.awaited) void this.#refresh(this.awaited);
    return () => {
      stopHearing();
      stopWatching();
      store();
      this.#isClosed = true;
      close();
    };
  }

  change(edit: (content: MonthlyReportContent) => MonthlyReportContent): void {
    // « Annuler » stays for a while: the editor may be left by then, or the report final
    const tell = (text: string) => this.app.navigator.showTimedMessage(text);
    if (this.#isClosed)
      return void this.store
        .changeLater(this.month, edit)
        .catch((failure: unknown) => tell(directorErrorText(failure)));
    if (isReportFinalised(this.state.value.result)) return tell(finalisedText);
    if (this.isHeld) return;
    this.content.value = edit(this.content.value);
    this.#cancelAutosave?.();
    this.#cancelAutosave = this.app.platform.clock.after(autosaveDelay, () => void this.#storeTyped());
  }

  /** Sends the content as it stands; the director may go on writing. */
  save = (): Promise<MonthlyReportLoadResult> =>
    this.#run('saves', async () => {
      const result = await this.#storedAnd(() => this.store.sendLocalCopy(this.month), { mayGoOn: true });
      this.#tell(result);
      return result;
    });

  finalise = () => this.#replace(() => this.#storedAnd(() => this.store.finalise(this.month)));
  correct = (reason: string) => this.#replace(() => this.store.startCorrection(this.month, reason));
  resolveConflict = (mine: boolean, reason?: string) =>
    this.#replace(() => this.#storedAnd(() => this.store.resolveConflict(this.month, { mine, reason })));

  /** What is printed: with what was typed since it was last stored. */
  documentRecord(): MonthlyReportRecord {
    const { serverReport, pendingLocal } = this.state.value.result;
    return {
      ...(serverReport ?? { version: 1 }),
      ...(pendingLocal && { statut: 'BROUILLON' }),
      mois: this.month,
      contenu: this.content.value,
    };
  }

  #replace = (work: () => Promise<MonthlyReportLoadResult>): Promise<MonthlyReportLoadResult> =>
    this.#run('replaces', async () => {
      const result = await work();
      this.#show(result);
      return result;
    });

  async #run<T>(busy: EditorState['busy'], work: () => Promise<T>): Promise<T> {
    this.#stopAutosave();
    this.state.value = { ...this.state.value, busy };
    try {
      return await work();
    } catch (failure) {
      this.#tell({ ...this.store.keptReport(this.month), offline: failure instanceof NoConnectionError });
      throw failure;
    } finally {
      this.state.value = { ...this.state.value, busy: false };
    }
  }

  /** A full phone keeps nothing, but the text may still reach the backend. */
  async #storedAnd(
    send: () => Promise<MonthlyReportLoadResult>,
    { mayGoOn = false } = {},
  ): Promise<MonthlyReportLoadResult> {
    const notStored = await this.#store().then(
      () => undefined,
      (failure: unknown) => ({ failure }),
    );
    const sent = send();
    if (mayGoOn && !notStored) return this.#inTime(sent);
    const result = await sent;
    if (notStored && result.pendingLocal) throw notStored.failure;
    return result;
  }

  /** What is answered later is told by the editor. */
  #inTime = (sent: Promise<MonthlyReportLoadResult>): Promise<MonthlyReportLoadResult> =>
    new Promise((resolve, reject) => {
      const goOn = () => {
        resolve({ ...this.store.keptReport(this.month), offline: true });
        void this.#refresh(sent);
      };
      const stopWaiting = this.app.platform.clock.after(patience, goOn);
      sent.finally(stopWaiting).then(resolve, reject);
    });

  /** A newer report takes the place of a content that nobody has touched. */
  async #refresh(awaited: Promise<MonthlyReportLoadResult>): Promise<void> {
    const opened = this.content.value;
    try {
      const result = await awaited;
      if (this.content.value === opened) this.#show(result);
      else this.#tell(result);
    } catch (failure) {
      this.#tell({ ...this.state.value.result, error: directorErrorText(failure) });
    }
  }

  #store = () => this.store.saveLocalCopy(this.month, this.content.value, this.#revision);

  #stopAutosave(): boolean {
    const wasWaiting = this.#cancelAutosave !== undefined;
    this.#cancelAutosave?.();
    this.#cancelAutosave = undefined;
    return wasWaiting;
  }

  async #storeTyped(): Promise<void> {
    if (!this.#stopAutosave()) return;
    try {
      const result = await this.#store();
      this.#tell({ ...result, offline: this.state.value.result.offline });
    } catch (failure) {
      // the text stays on the screen, and is stored with the next change
      this.app.navigator.showTimedMessage(directorErrorText(failure));
    }
  }

  #show(result: MonthlyReportLoadResult): void {
    this.#revision = result.revision;
    this.content.value = result.content;
    this.#tell(result);
  }

  #tell(result: MonthlyReportLoadResult): void {
    this.state.value = { ...this.state.value, result };
    const { contenu, revision } = result.serverReport ?? {};
    if (!contenu || revision !== this.#revision || result.conflict) return;
    // what the month before and the lists say by now, beside what is being written
    const now = upToDate(this.content.value, proposalIn(normalizeReportContent(contenu)));
    if (!sameReport(now, this.content.value)) this.content.value = now;
  }
}

/**
 * What the phone holds is on the screen at once: a slow network only delays what the backend has to say of it. What it
 * proposes for a month that is not begun may still come first, for else it would replace a text that is being read.
 */
export async function openReport(app: App, store: DirectorReportStore, month: YearMonth): Promise<ReportEditing> {
  const awaited = store.loadMonthlyReport(month);
  awaited.catch(() => {}); // told by the editor, if it is still there
  const kept = store.keptReport(month);
  const soon = isReportStarted(kept)
    ? undefined
    : await Promise.race([awaited, new Promise<void>((late) => void app.platform.clock.after(400, late))]);
  return soon ? new ReportEditing(app, store, soon) : new ReportEditing(app, store, kept, awaited);
}

/** For a version that is only read: nothing of it is ever stored or sent. */
export const readReport = (app: App, store: DirectorReportStore, version: MonthlyReportRecord): ReportEditing =>
  new ReportEditing(app, store, {
    ...{ month: version.mois, content: normalizeReportContent(version.contenu), revision: 0, serverReport: version },
    ...{ pendingLocal: false, alerts: [], offline: false },
  });
