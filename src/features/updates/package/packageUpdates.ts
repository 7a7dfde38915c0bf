/*
 * Carries an update from its announcement to Android's installer: it keeps the manifest, downloads
 * and verifies the package, asks for the install permission where needed and follows the
 * installer's events. Preparing in the background and updating on request share a single run, and
 * #wanted decides at its end whether to install or just to stay ready. #bring leaves the path of a
 * verified package in #readyPath, which #installReadyPackage needs. Progress and failures reach
 * the screens through the shared state, and a run made without being asked for keeps its phases to
 * itself.
 */
import { DownloadInterrupted, DownloadRefusal, downloadFile } from '../../../api/packageTransfer';
import { FileError } from '../../../core/errors';
import { readJsonMap } from '../../../data/json';
import { PackageError, StorageFullError, type InstallEvent } from '../../../platform/platform';
import { noRoomText } from '../texts';
import { UpdateController, type Found } from '../updateController';
import { isBusy, newerRelease, type Installation, type UpdateState } from '../updateState';
import { fetchManifest } from './fetchManifest';
import { installOutcome, refusalCodes } from './installTexts';
import { manifestJson, parseUpdateManifest, selectArchitectureVariant, type UpdateManifest } from './manifest';
import { ensureFreeSpace, packagePath, partialPath, removeStalePackages } from './packageFiles';
import { isCompletePackage, verifyPackage } from './verifyPackage';

/**
 * Holds the announcement with all its packages, so the choice for this phone can be made anew at
 * each start.
 */
const manifestKey = 'maj_integree_manifeste';
/** The digest of a package that was refused: it is fetched again only for a teacher who asks, not at each return. */
const refusedKey = 'maj_paquet_refuse';

/** New versions are packages that Android installs over the running application. */
export class PackageUpdates extends UpdateController {
  readonly installsPackages = true;
  /** As announced; the state holds the one for this phone. */
  #manifest: UpdateManifest | undefined;
  /**
   * The run in progress, if there is one. Later callers get the same promise, so two runs do not
   * write to one file.
   */
  #running: Promise<void> | undefined;
  /**
   * Replaced at the start of each run, since a controller that was aborted stays so.
   */
  #transfer = new AbortController();
  /** Whether the teacher asked for the update; otherwise it is only made ready. */
  #wanted = true;
  /**
   * Set once #bring has verified the file; without it nothing is installed.
   */
  #readyPath: string | undefined;

  /** Looks for a new version, then fetches it before it is asked for. */
  async keepUpToDate(): Promise<void> {
    await this.checkIfDue();
    await this.prepareInBackground();
  }

  /** The teacher comes back, perhaps from Android's settings. */
  async resume(): Promise<void> {
    this.change({});
    // Not awaited, so the check for a new version need not wait for an installation that goes on.
    void this.#resumeAfterPermission();
    await this.keepUpToDate();
  }

  async prepareInBackground(): Promise<void> {
    await this.load();
    const state = this.state.value;
    // Leaves alone a run in progress, a package that is ready and a phase in which the teacher is
    // waiting for something.
    if (this.#running || state.packageReady || isBusy(state)) return;
    const wanted = this.#wantedPackage;
    // The digest belongs to one file: a corrected package under the same version number has
    // another digest and is fetched again.
    if (!wanted || this.app.platform.preferences.getText(refusedKey) === wanted.sha256) return;
    this.#wanted = false;
    await this.#runOnce();
  }

  async startUpdate(): Promise<void> {
    this.#wanted = true;
    // A background run under way is not started over. It becomes visible from here on and, as
    // #wanted is read after the download, ends in the installation.
    if (this.#running && this.state.value.backgroundDownload)
      this.change({ phase: 'telechargement', message: undefined });
    await this.#runOnce();
  }

  override cancelDownload(): void {
    // A background transfer shows no phase and is therefore not stopped by this.
    if (this.state.value.phase === 'telechargement') this.#transfer.abort();
  }

  /** Whether to ask once, from the second day on, for the permission that makes later updates a matter of one tap. */
  async shouldProposeInstallPermission(): Promise<boolean> {
    await this.load();
    const { installation } = this.state.value;
    // Up to level 25 Android has one setting for all unknown sources and no permission for a
    // single application. An unknown level counts as 0, so nothing is asked then either.
    if (!installation || installation.canInstallPackages || (installation.sdk ?? 0) <= 25) return false;
    return this.records.mayProposePermission();
  }
  notePermissionProposed = (): void => this.records.notePermissionProposed();

  protected async begin(): Promise<void> {
    const { packages, preferences } = this.app.platform;
    const installation = await this.#readInstallation();
    packages.onEvent((event) => this.#handleInstallEvent(event));
    const { lastCheckAt } = this.records;
    try {
      // Without a kept text the empty object fails the first rule, so a first start takes the same
      // way as an unreadable manifest.
      this.#manifest = parseUpdateManifest(readJsonMap(preferences.getText(manifestKey)) ?? {});
    } catch {
      // none yet, or one that is no longer understood: the next check brings another
    }
    this.change({
      installation,
      manifest: this.#manifest && selectArchitectureVariant(this.#manifest, installation?.abis),
      ...(lastCheckAt && { lastCheckAt, checkStatus: 'reussie' }),
      ...(installation && this.launched(installation)),
    });
    // Needs the manifest read above to know which version to keep. Without one, every package file
    // goes. An unknown installed version counts as 0, so no file is then taken for installed.
    await removeStalePackages(this.app.platform, this.#manifest?.versionCode, installation?.versionCode ?? 0);
    this.noteDetection();
    // After the clean-up, so that a package just deleted is not called ready.
    await this.#refreshReady();
  }

  protected async seek(): Promise<Found> {
    const manifest = await fetchManifest(this.app.platform);
    // Being offline or getting no good manifest is a result, not an exception; the earlier
    // manifest stays in use.
    if (typeof manifest === 'string') return manifest;
    const kept = await this.app.platform.preferences.setText(manifestKey, JSON.stringify(manifestJson(manifest)));
    // Read afresh, because the version or the permission may have changed since the start. If that
    // fails the last known values serve.
    const installation = (await this.#readInstallation()) ?? this.state.value.installation;
    this.#manifest = manifest;
    const change = { installation, manifest: selectArchitectureVariant(manifest, installation?.abis) };
    this.change(change);
    // The manifest and the state must both be set by now: the wanted package is worked out from
    // them.
    await this.#refreshReady();
    return { kept, change };
  }

  /**
   * A failed reading gives undefined, so callers need no catch of their own. A missing version
   * code becomes 0, below any announced one.
   */
  #readInstallation = (): Promise<Installation | undefined> =>
    this.app.platform.packages.installed().then(
      (installed) =>
        installed && {
          ...installed,
          versionCode: installed.versionCode ?? 0,
          versionName: installed.versionName ?? '',
        },
      () => undefined,
    );

  /** The package that this phone needs, while it is newer than what is installed. */
  get #wantedPackage(): UpdateManifest | undefined {
    const { installation } = this.state.value;
    return this.#manifest && newerRelease(this.state.value)
      ? selectArchitectureVariant(this.#manifest, installation?.abis)
      : undefined;
  }

  async #refreshReady(): Promise<void> {
    const wanted = this.#wantedPackage;
    const size = wanted && (await this.app.platform.files.size(packagePath(wanted.versionCode)).catch(() => undefined));
    // Compares the size alone, which is quick enough to repeat: 4999 of 5000 bytes is not ready.
    // #bring looks closer before anything is installed.
    const packageReady = size !== undefined && size === wanted?.sizeBytes;
    if (packageReady !== this.state.value.packageReady) this.change({ packageReady });
  }

  /**
   * The field is cleared on success and on failure alike; otherwise a later call would get the
   * finished run back and do nothing.
   */
  #runOnce = (): Promise<void> =>
    (this.#running ??= this.#run().finally(() => {
      this.#running = undefined;
    }));

  async #run(): Promise<void> {
    await this.load();
    const wanted = this.#wantedPackage;
    // Looked at again after loading, because the state may have become busy or the wanted version
    // may be installed by now.
    if (isBusy(this.state.value) || !wanted) return;
    this.#transfer = new AbortController();
    // An object and not a plain value, so that the stage reached inside #bring is known here when
    // it throws.
    const progress = { stage: 'telechargement' as 'telechargement' | 'controle' };
    try {
      await this.#bring(wanted, progress);
      this.change({ packageReady: true, backgroundDownload: false });
      // Read after the transfer, so a tap made meanwhile counts.
      if (this.#wanted) await this.#installReadyPackage();
      else this.recordEvent('telechargement', 'pret');
    } catch (failure) {
      this.#fail(failure, progress.stage, wanted);
    } finally {
      // Still set here after a failed background download, which would otherwise seem to go on.
      if (this.state.value.backgroundDownload) this.change({ backgroundDownload: false });
    }
  }

  /** The whole package, verified, on the phone. */
  async #bring(wanted: UpdateManifest, progress: { stage: 'telechargement' | 'controle' }): Promise<void> {
    const { platform } = this.app;
    const { versionCode, sizeBytes } = wanted;
    const whole = packagePath(versionCode);
    const partial = partialPath(versionCode);
    const all = { receivedBytes: sizeBytes, totalBytes: sizeBytes };
    await removeStalePackages(platform, versionCode, this.state.value.installation?.versionCode ?? 0);
    // A package from an earlier run spares the transfer and the check for space, but its content
    // and signature are looked at again against the application installed now.
    if (await isCompletePackage(platform, whole, wanted)) {
      progress.stage = 'controle';
      this.#enter('controle', all);
      await verifyPackage(platform, whole, wanted, this.state.value.installation, { alreadyChecked: true });
    } else {
      // Removed before the space is measured, so that the room it took counts as free.
      await platform.files.delete(whole);
      await ensureFreeSpace(platform, wanted);
      this.change({ packageReady: false, backgroundDownload: !this.#wanted });
      this.#enter('telechargement', { receivedBytes: 0, totalBytes: sizeBytes });
      await downloadFile(platform, {
        address: wanted.apkUrl,
        size: sizeBytes,
        path: partial,
        signal: this.#transfer.signal,
        onProgress: (receivedBytes) => this.change({ receivedBytes, totalBytes: sizeBytes }),
      });
      // Set before verifying, so that a refusal there is recorded under this stage and not under
      // the download.
      progress.stage = 'controle';
      this.#enter('controle', all);
      await verifyPackage(platform, partial, wanted, this.state.value.installation);
      // The final name is given after verification. A file that failed it, or a transfer cut
      // short, stays under the partial name until then.
      await platform.files.move(partial, whole);
    }
    this.#readyPath = whole;
  }

  /** What is made ready without being asked for shows no phase. */
  #enter(phase: 'telechargement' | 'controle', bytes: Pick<UpdateState, 'receivedBytes' | 'totalBytes'>): void {
    // Without a request the spread adds no phase and no message, while the byte counts are still
    // updated.
    this.change({ ...bytes, ...(this.#wanted && { phase, message: undefined }) });
  }

  #fail(failure: unknown, stage: string, { sha256 }: UpdateManifest): void {
    // A stop is neither recorded nor shown as a failure. The next run goes on from the bytes that
    // arrived.
    if (failure instanceof DownloadInterrupted) {
      const message = "Téléchargement interrompu. Il reprendra là où il s'est arrêté.";
      this.change({ phase: 'aucune', message });
      return;
    }
    // Not every DownloadRefusal condemns the file: lack of space raises one too, and the package
    // may then be fetched again later.
    const refused = failure instanceof DownloadRefusal && failure.refused;
    if (refused) this.#noteRefusal(sha256);
    this.recordEvent(stage, refused ? 'refus' : 'echec');
    // A failure in the background is recorded but not shown.
    if (this.#wanted) this.change({ phase: refused ? 'refusee' : 'echec', message: failureText(failure) });
  }

  #noteRefusal(sha256: string): void {
    void this.app.platform.preferences.setText(refusedKey, sha256);
    this.change({ packageReady: false });
  }

  async #installReadyPackage(): Promise<void> {
    const { files, packages } = this.app.platform;
    const path = this.#readyPath;
    const wanted = this.#wantedPackage;
    if (!path || !wanted) return;
    // Read again because the teacher may have changed the permission in Android's settings since
    // the last look.
    const installation = await this.#readInstallation();
    if (installation) this.change({ installation });
    // When the installation could not be read, the installer is tried anyway and reports for
    // itself.
    if (installation && !installation.canInstallPackages) {
      this.recordEvent('autorisation', 'attente');
      this.change({
        phase: 'autorisation',
        message:
          "Pour installer la mise à jour, Android doit autoriser cette application à installer des applications. Activez « Autoriser cette source », puis revenez : l'installation continuera.",
      });
      // Ends the run with the package kept. #resumeAfterPermission takes it up from this phase
      // when the teacher comes back.
      return;
    }
    this.change({ phase: 'installation', message: undefined });
    try {
      // Before the installer is called: Android replaces the running application, and writing
      // still under way could be cut off.
      await this.app.endWriting();
      await packages.install(path, { sha256: wanted.sha256, versionCode: wanted.versionCode });
    } catch (failure) {
      // A refused file would be refused again, so it is deleted and its digest noted. After any
      // other error it stays, and a retry needs no download.
      const refused = failure instanceof PackageError && refusalCodes.has(failure.code);
      if (refused) {
        await files.delete(path).catch(() => {});
        this.#noteRefusal(wanted.sha256);
      }
      this.recordEvent('installation', refused ? 'refus' : 'echec');
      // False for errors that do not come from the installer, which then get the general text; an
      // installer error with an empty message gets the shorter one.
      const told = failure instanceof PackageError && (failure.message || 'Installation impossible.');
      this.change({
        phase: refused ? 'refusee' : 'echec',
        message: told || "L'installation n'a pas pu démarrer. Réessayez.",
      });
    }
  }

  async #resumeAfterPermission(): Promise<void> {
    if (this.state.value.phase !== 'autorisation') return;
    const installation = await this.#readInstallation();
    // The phase is checked a second time because it may have changed while the permission was
    // being read, and the installation must not start twice.
    if (installation?.canInstallPackages && this.state.value.phase === 'autorisation')
      await this.#installReadyPackage();
  }

  /**
   * Events may come long after the run that started the installation has ended, so they change the
   * state directly and do not touch #running.
   */
  #handleInstallEvent(event: InstallEvent): void {
    const { change, event: recorded } = installOutcome(event);
    if (recorded) this.recordEvent(...recorded);
    this.change(change);
  }
}

/**
 * Refusals carry a text meant for the teacher. Whatever is not recognised here is told as a lost
 * connection, including a server that answered with an error until the attempts ran out.
 */
function failureText(failure: unknown): string {
  if (failure instanceof DownloadRefusal) return failure.message;
  if (failure instanceof StorageFullError) return noRoomText;
  if (failure instanceof FileError) return "Le fichier de mise à jour n'a pas pu être enregistré sur le téléphone.";
  return "La connexion a été interrompue. Appuyez sur « Réessayer » : le téléchargement reprendra là où il s'est arrêté.";
}
