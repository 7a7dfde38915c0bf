import type { App } from '../../app';
import { classHub } from '../schools';
import { homeNotices } from './homeNotices';

/**
 * The home screen comes first: nobody waits for notices. An application is seldom ended, so each return asks anew; so does
 * a class that comes or goes.
 */
export function startHomeNotices(app: App): void {
  const { clock, lifecycle, network } = app.platform;
  const build = () => void app.service(homeNotices).buildHomeNotices();
  clock.after(4000, build);
  lifecycle.onResumed(build);
  network.onChange((connected) => connected && build());
  const { state } = app.service(classHub);
  const classes = () => (state.value.classes?.entries ?? []).map(({ record }) => record.classroom_id).join();
  let before = classes();
  state.subscribe(() => {
    const now = classes();
    if (now !== before) build();
    before = now;
  });
}
