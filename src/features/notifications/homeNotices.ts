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
  #built: readonly Built[] = [];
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
      // A source that fails leaves what is known of its kind.
      const [announcements, parents] = await Promise.all([this.#announcements(), this.#parents()]);
      const sources = [announcements, this.#update(), parents];
      this.incomplete.value = !announcements.notices;
      this.#built = sources.flatMap(
        ({ kind, notices }) => notices ?? this.#built.filter(({ key }) => key.startsWith(kind)),
      );
      const told = sources.filter(({ notices }) => notices).map(({ kind }) => kind);
      const current = new Set(this.#built.map(({ key }) => key));
      const isGone = (key: string) => told.some((kind) => key.startsWith(kind)) && !current.has(key);
      const gone = [...this.#read, ...this.#deleted].filter(isGone);
      for (const key of gone) {
        this.#read.delete(key);
        this.#deleted.delete(key);
      }
      this.#publish();
      if (gone.length > 0) await this.#save();
    } finally {
      this.building.value = false;
      if (this.#again) {
        this.#again = false;
        void this.buildHomeNotices();
      }
    }
  };

  markNoticeRead = (...keys: string[]): Promise<void> => this.#change(() => keys.forEach((key) => this.#read.add(key)));
  markAllNoticesRead = (): Promise<void> => this.markNoticeRead(...this.notices.value.map(({ key }) => key));
  delete = (...keys: string[]): Promise<void> => this.#change(() => keys.forEach((key) => this.#deleted.add(key)));
  /** As they were, read or not. */
  restoreNotices = (...keys: string[]): Promise<void> =>
    this.#change(() => keys.forEach((key) => this.#deleted.delete(key)));

  #change(change: () => void): Promise<void> {
    change();
    this.#publish();
    return this.#save();
  }

  #publish(): void {
    const shown = this.#built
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

  async #announcements() {
    const notices = await fetchAnnouncements(this.app.requests).then(buildAnnouncementNotices, () => undefined);
    return { kind: 'annonce:', notices };
  }

  #update() {
    const { device } = this.app.platform;
    const found = this.app.service(newVersion).value;
    if (!found) return { kind: 'maj:', notices: found === null ? [] : undefined };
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
    return { kind: 'maj:', notices: [notice] };
  }

  async #parents() {
    const hub = this.app.service(classHub);
    const today = this.app.platform.clock.today();
    const entries = await hub.classes().then(
      (classes) => classes.entries.filter(({ schoolYear }) => !isYearOver(schoolYear, today)),
      () => undefined,
    );
    return { kind: 'parents:', notices: entries && hub.state.value.classes && parentNotices(entries) };
  }
}
