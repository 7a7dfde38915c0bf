import type { App } from '../app';
import { isWithin } from '../core/clock';

/**
 * All that concerns updates is fetched once there is one: a new version lies ready, the backend says something of this
 * one, or it has just been installed.
 */
export function watchUpdates(app: App): void {
  const { clock, device, lifecycle, packages, preferences, updates } = app.platform;
  const status = app.version.updateStatus;
  const justInstalled = () =>
    (preferences.getNumber('maj_integree_version_code_lance') ?? Infinity) < Number(device.version.build);
  let announced = false;

  const announce = async () => {
    const concerned = (status.value?.etat ?? 'A_JOUR') !== 'A_JOUR';
    if (announced || !(concerned || updates.ready || packages.offered || justInstalled())) return;
    announced = true;
    try {
      (await import('../features/updates')).announceUpdates(app);
    } catch (failure) {
      announced = false; // its code has not come: the next occasion asks again
      console.warn('[mises à jour]', failure);
    }
  };
  status.subscribe(() => void announce());
  updates.onChange(() => void announce());

  // A browser looks for a new version as the application starts, and a teacher may leave it open for weeks.
  let asked = clock.now().getTime();
  lifecycle.onResumed(() => {
    if (!isWithin(12 * 3_600_000, asked, clock)) {
      asked = clock.now().getTime();
      updates.check().catch(() => {});
    }
    void announce();
  });
  void announce();
}
