import type { App } from '../../app';
import { classHub } from '../schools';
import { homeNotices } from './homeNotices';

/**
 * The home screen comes first: nobody waits for notices. An application is seldom ended, so each return asks anew; so do
 * the first classes, which a new phone learns of later.
 */
export function startHomeNotices(app: App): void {
  const { clock, lifecycle, network } = app.platform;
  const build = () => void app.service(homeNotices).buildHomeNotices();
  clock.after(4000, build);
  lifecycle.onResumed(build);
  network.onChange((connected) => connected && build());
  const { state } = app.service(classHub);
  const hasClasses = () => (state.value.classes?.entries.length ?? 0) > 0;
  let had = hasClasses();
  state.subscribe(() => {
    if (hasClasses() && !had) build();
    had = hasClasses();
  });
}
