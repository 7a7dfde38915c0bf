import { releaseNotes } from '../../core/releaseNotes';
import { UpdateController, type Found } from './updateController';
import { noRoomText } from './texts';
import type { AnnouncedRelease, UpdateState } from './updateState';

const triedKey = 'maj_version_essayee';

/** The browser fetches new versions by itself: to install one is to load the application again. */
export class ReloadUpdates extends UpdateController {
  readonly installsPackages = false;

  /** Asks first where something typed would be lost, and ends all writing. */
  async startUpdate(): Promise<void> {
    await this.load();
    const { navigator } = this.app;
    if (navigator.holdsUnsavedWork && !navigator.cover.value && !(await navigator.backTo('home'))) return;
    const { manifest } = this.state.value;
    if (manifest) await this.app.platform.preferences.setNumber(triedKey, manifest.versionCode);
    this.change({ phase: 'installation', message: undefined });
    try {
      await this.app.restart();
    } finally {
      this.change({ phase: 'aucune' });
      this.#learn(await this.#read());
    }
  }

  protected async begin(): Promise<void> {
    const { device, updates } = this.app.platform;
    const { lastCheckAt } = this.records;
    const installation = { versionCode: Number(device.version.build) || 0, versionName: device.version.name };
    this.change({
      installation,
      ...(lastCheckAt && { lastCheckAt, checkStatus: 'reussie' }),
      ...this.launched(installation),
    });
    if (lastCheckAt) this.change({ manifest: this.#installed() });
    updates.onChange(() => void this.#read().then((change) => this.#learn(change)));
    this.#learn(await this.#read());
  }

  protected async seek(): Promise<Found> {
    const { updates, network } = this.app.platform;
    try {
      await updates.check();
    } catch {
      return network.connected ? 'erreur' : 'horsLigne';
    }
    return { kept: true, change: { manifest: this.#installed(), ...(await this.#read()) } };
  }

  #learn(change: Partial<UpdateState>): void {
    this.change(change);
    this.noteDetection();
  }

  /** What the browser has by now. A version that was loaded and did not come is told as a failure: it may be put off. */
  async #read(): Promise<Partial<UpdateState>> {
    const { updates, preferences } = this.app.platform;
    const next = await updates.next();
    if (this.state.value.phase === 'installation') return {}; // it ends with this page
    const change = {
      packageReady: updates.ready,
      backgroundDownload: updates.fetching,
      lacksRoom: false,
      ...(this.state.value.phase === 'echec' && { message: undefined }),
    };
    const lacksRoom = !next && !updates.fetching && updates.lacksRoom?.what === 'next';
    if (lacksRoom) return { ...change, lacksRoom, manifest: undefined, phase: 'echec', message: noRoomText };
    if (!next) return { ...change, phase: updates.fetching ? 'telechargement' : 'aucune' };
    const manifest: AnnouncedRelease = { versionCode: next.build, version: next.name, news: next.news };
    const isInstalled = next.build <= this.state.value.installation!.versionCode;
    if (isInstalled || preferences.getNumber(triedKey) !== next.build) return { ...change, manifest, phase: 'aucune' };
    const message = "La nouvelle version n'a pas pu démarrer. Réessayez, ou fermez l'application puis rouvrez-la.";
    return { ...change, manifest, phase: 'echec', message };
  }

  /** Where the server has nothing newer, this one is the newest. */
  #installed(): AnnouncedRelease {
    const { versionCode, versionName } = this.state.value.installation!;
    return { versionCode, version: versionName, news: releaseNotes.lines };
  }
}
