import type { App } from '../../app';
import { Notifier } from '../../core/notifier';
import { daysLeft, mayPostpone, shouldShowProposal, type Postponement } from './postponement';
import { UpdateRecords } from './updateRecords';
import { initialState, isBusy, newerRelease, type UpdateState } from './updateState';

/** What a check found, or why it found nothing. */
export type Found = { readonly kept: boolean; readonly change: Partial<UpdateState> } | 'horsLigne' | 'erreur';

/**
 * The one owner of the application's update: what is installed, what is announced, and where an update stands. How a
 * version comes and is installed differs between a browser and a host that installs packages.
 */
export abstract class UpdateController {
  readonly state = new Notifier<UpdateState>(initialState);
  /** Whether Android installs a package; otherwise the application is loaded again. */
  abstract readonly installsPackages: boolean;
  protected readonly records: UpdateRecords;
  #loading: Promise<void> | undefined;
  #checking: Promise<void> | undefined;
  #postponed: Postponement | undefined;

  constructor(protected readonly app: App) {
    this.records = new UpdateRecords(app.platform);
  }

  /** Reads what the phone knows, once. */
  load = (): Promise<void> => (this.#loading ??= this.begin());

  /** Starts what the teacher asked for. */
  abstract startUpdate(): Promise<void>;
  /** Only where a download can be stopped. */
  cancelDownload?(): void;
  openInstallPermissionSettings = (): Promise<void> =>
    this.app.platform.packages.openInstallPermission().catch(() => {
      const text = "Les réglages ne s'ouvrent pas. Ouvrez-les sur le téléphone, puis autorisez l'installation.";
      this.app.navigator.showTimedMessage(text);
    });

  /** Asks for the newest version now; whoever asks meanwhile waits for the same answer. */
  checkNow = (): Promise<void> =>
    (this.#checking ??= this.#check().finally(() => {
      this.#checking = undefined;
    }));

  async checkIfDue(): Promise<void> {
    await this.load();
    if (this.#checking || this.records.isCheckDue()) await this.checkNow();
  }

  /** Looks for a new version where none is known, and starts it. False where the phone does not say what is installed. */
  async ensureUpdateStarted(): Promise<boolean> {
    await this.load();
    if (!this.state.value.installation) return false;
    if (!newerRelease(this.state.value) && !isBusy(this.state.value)) await this.checkNow();
    if (newerRelease(this.state.value)) void this.startUpdate();
    return true;
  }

  get proposes(): boolean {
    return shouldShowProposal(this.state.value, this.#postponed, this.#now());
  }
  get mayPostpone(): boolean {
    return mayPostpone(this.state.value, this.#now());
  }
  get daysLeft(): number {
    return daysLeft(this.state.value, this.#now());
  }

  postponeUpdate = (): void => {
    const { manifest } = this.state.value;
    if (!manifest || !this.mayPostpone) return;
    this.#postponed = { versionCode: manifest.versionCode, at: this.#now() };
    this.recordEvent('proposition', 'reportee');
    this.change({});
  };

  protected abstract begin(): Promise<void>;
  protected abstract seek(): Promise<Found>;

  protected change(change: Partial<UpdateState>): void {
    this.state.value = { ...this.state.value, ...change };
  }

  protected recordEvent(stage: string, outcome: string): void {
    const { manifest, installation } = this.state.value;
    const versionCode = manifest?.versionCode ?? installation?.versionCode;
    if (versionCode !== undefined) this.records.noteEvent(versionCode, stage, outcome);
  }

  /** The first launch in a new version is told, here and to the backend. */
  protected launched({ versionCode, versionName }: { versionCode: number; versionName: string }): Partial<UpdateState> {
    if (versionCode < 1 || !this.records.noteLaunch(versionCode)) return {};
    this.records.noteEvent(versionCode, 'installation', 'reussie');
    return { justInstalled: true, message: `Mise à jour installée : version ${versionName}.` };
  }

  /** To be called whenever another release may be known. */
  protected noteDetection(): void {
    const newer = newerRelease(this.state.value);
    if (newer) this.change({ detectedAt: this.records.detectionOf(newer.versionCode) });
  }

  #now = () => this.app.platform.clock.now();

  async #check(): Promise<void> {
    await this.load();
    this.change({ checkStatus: 'enCours' });
    void this.records.noteAttempt();
    const found = await this.seek();
    if (typeof found === 'string') {
      this.change({ checkStatus: found });
      return;
    }
    if (found.kept) void this.records.noteCheck();
    this.change({ ...found.change, checkStatus: 'reussie', lastCheckAt: this.#now() });
    this.noteDetection();
  }
}
