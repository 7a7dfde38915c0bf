import type { App } from '../../app';
import { homeNotices } from './homeNotices';

/** The home screen comes first: nobody waits for notices. An application is seldom ended, so each return asks anew. */
export function startHomeNotices(app: App): void {
  const { clock, lifecycle, network } = app.platform;
  const build = () => void app.service(homeNotices).build();
  clock.after(4000, build);
  lifecycle.onResumed(build);
  network.onChange((connected) => connected && build());
}
