import type { Destination } from './destination';
import type { Navigator } from './Navigator';

/** Back to the home screen, then on to one of the main screens; not where unsaved work holds the teacher back. */
export async function openMainScreen(navigator: Navigator, to: Destination<object, unknown>): Promise<void> {
  // Else the home screen would flash up between the two.
  if (!to.loaded)
    await Promise.race([
      to.load().catch(() => {}),
      new Promise<void>((late) => void navigator.phone.clock.after(300, late)),
    ]);
  if (await navigator.backTo('home')) void navigator.open(to);
}
