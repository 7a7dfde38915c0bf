/*
 * Keeps the tips, the readings and the tip of the day together in one observable state. Loading
 * reads the `bon_a_savoir` document, joins the stored readings to it and lets the rotation pick
 * the day's tip from the active entries. A first request, a return to the application and a new
 * revision of the reference documents can each start this. The rotation is stored as soon as it
 * changes, so a restart on the same day finds the same tip.
 */
import type { App } from '../../app';
import { Notifier } from '../../core/notifier';
import { drawBelow } from '../../core/random';
import { referenceDocuments } from '../programme';
import { loadReadTips, saveReadTips, type ReadTip } from './readTips';
import { advanceTipRotation, currentTip, readTipRotation } from './rotation';
import { readTipsFile, type TipCategory, type TipEntry } from './tipsFile';

export interface TipsState {
  readonly entries: readonly TipEntry[];
  readonly categories: readonly TipCategory[];
  readonly read: readonly ReadTip[];
  readonly tipOfTheDay?: TipEntry | undefined;
}

const rotationKey = 'bon_a_savoir_rotation';
const olderKey = 'bon_a_savoir_sujet_courant';

/** « Bon à savoir »: the tips, those that were read, and the one of the day. */
export const tips = (app: App): Tips => new Tips(app);

class Tips {
  /** Nothing until the file was read once. */
  readonly state = new Notifier<TipsState | undefined>(undefined);
  #loading: Promise<void> | undefined;

  constructor(private readonly app: App) {
    // Coming back may mean another day, so the tip is chosen anew; where no load has succeeded
    // yet, it is tried again.
    app.platform.lifecycle.onResumed(() => (this.state.value ? this.#refreshTipOfTheDay() : void this.ensureLoaded()));
    // Goes past the check in `ensureLoaded`, which would stop at the state already there and keep
    // the old entries.
    app.service(referenceDocuments).revision.subscribe(() => void this.#load());
  }

  /** Never fails: without the file there are no tips, and the next call tries again. */
  ensureLoaded(): Promise<void> {
    if (this.state.value) return Promise.resolve();
    // Callers that come during a load share its promise. It is cleared at the end, also after a
    // failure, so that a later call can start afresh.
    return (this.#loading ??= this.#load().finally(() => (this.#loading = undefined)));
  }

  /** The first reading counts. */
  async markTipRead(id: string): Promise<void> {
    const state = this.state.value;
    if (!state || state.read.some((tip) => tip.id === id)) return;
    const { clock, preferences } = this.app.platform;
    const read = [...state.read, { id, dateLecture: clock.now() }];
    // Set before the save is awaited: a second call for the same tip meanwhile finds it here and
    // stops.
    this.state.value = { ...state, read };
    await saveReadTips(preferences, read);
  }

  async #load(): Promise<void> {
    try {
      const file = readTipsFile(await this.app.service(referenceDocuments).read('bon_a_savoir'));
      // Looked up after the file has arrived, so a tip marked as read during a reload is not lost
      // to an older stored list.
      const read = this.state.value?.read ?? loadReadTips(this.app.platform.preferences);
      this.state.value = this.#withTipOfTheDay({ ...file, read });
    } catch (failure) {
      console.warn('[bon à savoir]', failure);
    }
  }

  #refreshTipOfTheDay(): void {
    if (this.state.value) this.state.value = this.#withTipOfTheDay(this.state.value);
  }

  #withTipOfTheDay(state: TipsState): TipsState {
    const { clock, random, preferences } = this.app.platform;
    const stored = preferences.getText(rotationKey);
    const ids = state.entries.filter(({ active }) => active).map(({ id }) => id);
    const draw = (count: number) => drawBelow(random, count);
    const rotation = advanceTipRotation(readTipRotation(stored), ids, clock.today(), draw);
    const text = JSON.stringify(rotation);
    // For the rest of the day the rotation comes out the same, and nothing is written.
    if (text !== stored) void preferences.setText(rotationKey, text);
    if (preferences.keys(olderKey).includes(olderKey)) void preferences.remove(olderKey);
    const id = currentTip(rotation);
    const tipOfTheDay = state.entries.find((entry) => entry.id === id);
    // The same object goes back where the tip has not changed. Entries are compared by identity,
    // and a fresh load brings new ones.
    return tipOfTheDay === state.tipOfTheDay ? state : { ...state, tipOfTheDay };
  }
}

/** The title of a category, or its id where it has none. */
export const categoryTitle = (state: TipsState | undefined, id: string): string =>
  state?.categories.find((category) => category.id === id)?.title ?? id;
