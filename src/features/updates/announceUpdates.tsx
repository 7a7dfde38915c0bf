/*
 * Puts the update banner among the navigator's banners, covers the screen when the running version
 * is refused or a proposal is due, and keeps the notice of a new version in step with the update
 * state. The cover is worked out at once, while the notice waits for the controller to load. On
 * phones that install packages, checks, background fetching and the question about the install
 * permission follow. That question reads the same `shown` variable as the cover, so the two do not
 * compete for the screen.
 */
import type { App } from '../../app';
import { homeNotices, newVersion } from '../notifications';
import { PackageUpdates } from './package/packageUpdates';
import { BlockingUpdateScreen } from './screens/BlockingUpdateScreen';
import { UpdateBanner } from './screens/UpdateBanner';
import { UpdatePreparationDialog } from './screens/UpdatePreparationDialog';
import { UpdateProposalScreen } from './screens/UpdateProposalScreen';
import { updates } from './updates';
import { newerRelease } from './updateState';

/** Tells of new and refused versions, whatever screen is open; once for an application. */
export function announceUpdates(app: App): void {
  const { navigator, platform, version } = app;
  const controller = app.service(updates);
  navigator.banners.value = [...navigator.banners.value, <UpdateBanner key="updates" />];

  // The cover on screen now, undefined for none. While one is up, unsaved work no longer holds
  // back a change of cover.
  let shown: 'refused' | 'proposal' | undefined;
  const cover = () => {
    // What is typed and not saved could not be reached any more, and the update would lose it: both screens wait.
    if (!shown && navigator.holdsUnsavedWork) return;
    // A refused version wins over a proposal when both hold.
    const next = version.isBlockingUpdate ? 'refused' : controller.proposes ? 'proposal' : undefined;
    if (next === shown) return;
    shown = next;
    navigator.cover.value =
      next === 'refused' ? <BlockingUpdateScreen /> : next === 'proposal' ? <UpdateProposalScreen /> : null;
  };
  // Unsaved work is among the triggers, so a cover that was held back comes up once the work is
  // saved.
  for (const changing of [version.updateStatus, controller.state, navigator.unsavedWork]) changing.subscribe(cover);
  platform.lifecycle.onResumed(cover);

  const notice = app.service(newVersion);
  const tell = () => {
    const newer = newerRelease(controller.state.value) ?? null;
    // Undefined means nothing was told yet, null that there is nothing newer. A first call without
    // a newer version therefore still writes null and builds the notices; a second one stops here.
    if (newer?.versionCode === notice.value?.versionCode && notice.value !== undefined) return;
    notice.value = newer;
    void app.service(homeNotices).buildHomeNotices();
  };
  cover();
  void begin();

  async function begin() {
    await controller.load();
    tell();
    controller.state.subscribe(tell);
    if (!(controller instanceof PackageUpdates)) return;
    platform.lifecycle.onResumed(() => void controller.resume());
    platform.clock.after(4000, () => void controller.keepUpToDate());
    // A function, not a value: a cover may come up while the permission question is being decided,
    // so it is evaluated after that wait.
    const isQuiet = () => !shown && (version.updateStatus.value?.etat ?? 'A_JOUR') === 'A_JOUR';
    if (!(await controller.shouldProposeInstallPermission()) || !isQuiet()) return;
    const agreed = await navigator.show<boolean>(<UpdatePreparationDialog />);
    // Noted whatever the answer was, a refusal included.
    controller.notePermissionProposed();
    if (agreed) await controller.openInstallPermissionSettings();
  }
}
