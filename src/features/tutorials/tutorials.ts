/*
 * Keeps the catalogue, what the teacher has seen and opened, and the tutorial of the day, and
 * publishes them together in `state`. `#load` reads the catalogue and `#refresh` builds the state
 * from it and the preferences, choosing the tutorial as it does so. Between refreshes,
 * `markTutorialSeen` and `#noteOpenedScreens` change only their own set, so the proposal stays put
 * while the teacher uses the application.
 */
import type { App } from '../../app';
import { isKindergartenLevel } from '../../core/levels';
import { Notifier } from '../../core/notifier';
import { referenceDocuments } from '../programme';
import { activeClass } from '../schools';
import { readCatalogue, type Catalogue, type Tutorial } from './catalogue';
import { screenName } from './screens';
import { choiceText, tutorialOfTheDay } from './tutorialOfTheDay';

export interface TutorialState extends Catalogue {
  /** Those played to their last step. */
  readonly seen: ReadonlySet<string>;
  /** The screens that the teacher has used, as the catalogue names them. */
  readonly openedScreens: ReadonlySet<string>;
  /**
   * Undefined once all that can be offered were seen.
   */
  readonly tutorialOfTheDay: Tutorial | undefined;
}

/**
 * Names in the phone's preferences: two sorted lists and one text, such as '2026-10-05|b'. Under a
 * changed name, what was stored is no longer found.
 */
const keys = { seen: 'tutoriels_vus', screens: 'tutoriels_ecrans_ouverts', today: 'tutoriels_du_jour' };

export const tutorials = (app: App): Tutorials => new Tutorials(app);

class Tutorials {
  /** Nothing while there is no tutorial. */
  readonly state = new Notifier<TutorialState | undefined>(undefined);
  #catalogue: Catalogue | undefined;
  /**
   * Shared by callers that come while a load is under way.
   */
  #loading: Promise<void> | undefined;

  constructor(private readonly app: App) {
    // A return chooses again from the catalogue in memory, or tries to load it if that has not
    // worked yet.
    app.platform.lifecycle.onResumed(() => (this.#catalogue ? this.#refresh() : void this.ensureLoaded()));
    // Goes straight to `#load`, since `ensureLoaded` would stop at the catalogue it already has.
    app.service(referenceDocuments).revision.subscribe(() => void this.#load());
    app.navigator.routes.subscribe(() => this.#noteOpenedScreens());
  }

  /** Never fails: without the catalogue there are no tutorials, and the next call tries again. */
  ensureLoaded(): Promise<void> {
    if (this.#catalogue) return Promise.resolve();
    // Cleared at the end so that a failed load can be tried again; `#load` catches its own
    // failures, so this promise does not reject.
    return (this.#loading ??= this.#load().finally(() => (this.#loading = undefined)));
  }

  /** The tutorial of the day stays, as seen, until the application is opened again. */
  async markTutorialSeen(id: string): Promise<void> {
    const { preferences } = this.app.platform;
    // Read from the preferences and not from the state, so that it also works before the catalogue
    // is there.
    const seen = new Set(preferences.getList(keys.seen));
    if (seen.has(id)) return;
    seen.add(id);
    // Published before the write, so the screens need not wait for storage.
    if (this.state.value) this.state.value = { ...this.state.value, seen };
    await preferences.setList(keys.seen, [...seen].toSorted());
  }

  async #load(): Promise<void> {
    try {
      this.#catalogue = readCatalogue(await this.app.service(referenceDocuments).read('tutoriels'));
      this.#refresh();
    } catch (failure) {
      // An earlier catalogue and its state stay in use.
      console.warn('Tutoriels :', failure);
    }
  }

  #refresh(): void {
    // Covers both a catalogue that is absent and one without tutorials.
    if (!this.#catalogue?.tutorials.length) {
      this.state.value = undefined;
      return;
    }
    const { clock, preferences } = this.app.platform;
    const known = {
      ...this.#catalogue,
      seen: new Set(preferences.getList(keys.seen)),
      openedScreens: new Set(preferences.getList(keys.screens)),
    };
    const stored = preferences.getText(keys.today);
    const inKindergarten = isKindergartenLevel(this.app.service(activeClass).activeClassNotifier.value?.level);
    // Narrows only the choice: the published list and its counts keep the primary tutorials in a
    // kindergarten class too.
    const offered = known.tutorials.filter(({ onlyPrimary }) => !onlyPrimary || !inKindergarten);
    const chosen = tutorialOfTheDay({ ...known, tutorials: offered }, stored, clock.today());
    const choice = chosen && choiceText(clock.today(), chosen.id);
    // Written only when it differs, so the first choice of a day holds for later refreshes. With
    // nothing left to propose, the old text stays.
    if (choice && choice !== stored) void preferences.setText(keys.today, choice);
    this.state.value = { ...known, tutorialOfTheDay: chosen };
  }

  #noteOpenedScreens(): void {
    const state = this.state.value;
    if (!state) return;
    // Only screens that some tutorial names are worth keeping.
    const wanted = new Set(state.tutorials.flatMap(({ ecrans }) => ecrans));
    // Looks at all routes now open; those without a name drop out through the empty list.
    const opened = this.app.navigator.routes.value.flatMap(({ to }) => screenName(to) ?? []);
    const added = opened.filter((name) => wanted.has(name) && !state.openedScreens.has(name));
    // Most navigation ends here, with no new state and no write.
    if (added.length === 0) return;
    const openedScreens = new Set([...state.openedScreens, ...added]);
    // The proposal is carried over, though its screen may just have been opened; the card then
    // merely loses its 'Nouveau pour vous'.
    this.state.value = { ...state, openedScreens };
    void this.app.platform.preferences.setList(keys.screens, [...openedScreens].toSorted());
  }
}
