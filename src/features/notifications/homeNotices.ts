/*
 * Gathers notices from three sources, keeps the marks for read and put away in the preferences,
 * and publishes the sorted list together with the count for the bell. Each source replaces only
 * its own kind, and `undefined` from a source means that nothing is known, which leaves the
 * earlier notices and marks alone. Marks are dropped once a source answers without their key, so
 * the stored lists don't grow for ever. Every change goes through the same publishing step, which
 * keeps list and count in agreement.
 */
import { Smartphone } from 'lucide';
import { fetchAnnouncements } from '../../api/homeRequests';
import type { App } from '../../app';
import { Notifier } from '../../core/notifier';
import { isYearOver } from '../../core/schoolYears';
import { classHub } from '../schools';
import { buildAnnouncementNotices, type HomeNotice } from './announcements';
import { newVersion } from './newVersion';
import { parentNotices } from './parentNotices';
import { unreadNotices } from './unreadNotices';

/**
 * Sources don't decide whether a notice is read; that is worked out from the marks at each
 * publishing.
 */
type Built = Omit<HomeNotice, 'read'>;

const readKey = 'centre_messages_lus';
const deletedKey = 'centre_messages_supprimes';

/** What the application has to tell the teacher: `app.service(homeNotices)`. */
export const homeNotices = (app: App): HomeNotices => new HomeNotices(app);

class HomeNotices {
  /** Those not read first; without those put away. */
  readonly notices = new Notifier<readonly HomeNotice[]>([]);
  readonly building = new Notifier(false);
  /** The messages of the team could not be had: there may be more than is shown. */
  readonly incomplete = new Notifier(false);
  readonly #read: Set<string>;
  readonly #deleted: Set<string>;
  /** By kind, in the order in which they are shown. */
  readonly #built = new Map<string, readonly Built[]>([
    ['annonce:', []],
    ['maj:', []],
    ['parents:', []],
  ]);
  /**
   * Set when somebody asks during a build. However many ask, one more turn follows, because a
   * build that starts after the last of them sees all that they knew.
   */
  #again = false;

  constructor(private readonly app: App) {
    const { preferences } = app.platform;
    this.#read = new Set(preferences.getList(readKey));
    this.#deleted = new Set(preferences.getList(deletedKey));
  }

  /** Gathers them anew. Whoever asks meanwhile gets one more turn after this one. */
  buildHomeNotices = async (): Promise<void> => {
    if (this.building.value) {
      this.#again = true;
      return;
    }
    this.building.value = true;
    try {
      // Started first and awaited last, so the request runs while the local sources are handled.
      // Its failure is already turned into `undefined`, so it can't reject unattended in the
      // meantime.
      const asked = this.#announcements();
      // what the phone knows by itself waits for no network
      await this.#take('maj:', this.#update());
      await this.#take('parents:', await this.#parents());
      const announcements = await asked;
      await this.#take('annonce:', announcements);
      // An empty list from the backend is an answer too and counts as complete; only `undefined`
      // sets this.
      this.incomplete.value = !announcements;
    } finally {
      // Has to be cleared before the next turn starts, or that call would find a build under way
      // and return at once.
      this.building.value = false;
      if (this.#again) {
        this.#again = false;
        void this.buildHomeNotices();
      }
    }
  };

  /** A source that fails leaves what is known of its kind. */
  async #take(kind: string, notices: readonly Built[] | undefined): Promise<void> {
    // An empty list passes here and clears the kind, unlike `undefined`.
    if (!notices) return;
    // Setting a key that exists keeps its place in the map, so announcements stay first although
    // they arrive last.
    this.#built.set(kind, notices);
    const current = new Set(notices.map(({ key }) => key));
    // With marks for `annonce:1`, `annonce:2` and `parents:C`, a new list that holds only
    // `annonce:2` makes `annonce:1` gone. The mark of the class stays, as its prefix is another.
    // If `annonce:1` ever returns, it is unread and shown again.
    const gone = [...this.#read, ...this.#deleted].filter((key) => key.startsWith(kind) && !current.has(key));
    for (const key of gone) {
      this.#read.delete(key);
      this.#deleted.delete(key);
    }
    this.#publish();
    if (gone.length > 0) await this.#save();
  }

  markNoticeRead = (...keys: string[]): Promise<void> => this.#change(() => keys.forEach((key) => this.#read.add(key)));
  markAllNoticesRead = (): Promise<void> => this.markNoticeRead(...this.notices.value.map(({ key }) => key));
  delete = (...keys: string[]): Promise<void> => this.#change(() => keys.forEach((key) => this.#deleted.add(key)));
  /** As they were, read or not. */
  restoreNotices = (...keys: string[]): Promise<void> =>
    this.#change(() => keys.forEach((key) => this.#deleted.delete(key)));

  /**
   * The list changes at once; the promise ends when the marks are stored.
   */
  #change(change: () => void): Promise<void> {
    change();
    this.#publish();
    return this.#save();
  }

  #publish(): void {
    // The sort is stable, so among the read and among the unread the order of the kinds holds. A
    // read announcement and an unread class notice give the class notice first.
    const shown = [...this.#built.values()]
      .flat()
      .filter(({ key }) => !this.#deleted.has(key))
      .map((notice) => ({ ...notice, read: this.#read.has(notice.key) }))
      .sort((one, other) => Number(one.read) - Number(other.read));
    this.notices.value = shown;
    const unread = shown.filter(({ read }) => !read);
    this.app.service(unreadNotices).value = {
      count: unread.length,
      newVersion: unread.some(({ key }) => key.startsWith('maj:')),
    };
  }

  async #save(): Promise<void> {
    const { preferences } = this.app.platform;
    await Promise.all([
      preferences.setList(readKey, [...this.#read]),
      preferences.setList(deletedKey, [...this.#deleted]),
    ]);
  }

  #announcements(): Promise<readonly Built[] | undefined> {
    return fetchAnnouncements(this.app.requests).then(buildAnnouncementNotices, () => undefined);
  }

  #update(): readonly Built[] | undefined {
    const { device } = this.app.platform;
    const found = this.app.service(newVersion).value;
    // `null` means that somebody looked and found none, which removes an old notice. `undefined`
    // means that nobody has looked since the start, so the read mark of an earlier session must be
    // kept.
    if (!found) return found === null ? [] : undefined;
    const notice: Built = {
      key: `maj:${found.versionCode}`,
      title: 'Nouvelle version disponible',
      text: `La version ${found.version} est disponible (vous utilisez la ${device.version.name}). Installez-la depuis l'application, sans perdre vos données.`,
      icon: Smartphone,
      colour: '#176b63',
      action: 'telechargerMiseAJour',
      actionLabel: 'Mettre à jour maintenant',
      actionData: {},
    };
    return [notice];
  }

  async #parents(): Promise<readonly Built[] | undefined> {
    const hub = this.app.service(classHub);
    const today = this.app.platform.clock.today();
    const entries = await hub.classes().then(
      (classes) => classes.entries.filter(({ schoolYear }) => !isYearOver(schoolYear, today)),
      () => undefined,
    );
    // Notices are rebuilt only if the classes could be had and the hub holds them. An empty list
    // of entries is truthy and does clear the kind.
    return entries && hub.state.value.classes && parentNotices(entries);
  }
}
