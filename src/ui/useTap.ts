import { useRef } from 'react';
import { AppError } from '../core/errors';
import { networkErrorMessage } from '../core/failureMessages';
import { useRoute, type RouteInside } from './navigation/useRoute';

export type Tap = () => unknown;

/**
 * A tap does nothing while the work of the one before is under way: nothing is opened, saved or sent twice. Work that
 * takes long shows on what was tapped, and a failure that the screen does not handle itself is told.
 *
 * What it gives is for an element's events. The component's `onTap` gets the work itself: wrapped twice, its promise is lost.
 */
export function useTap(onTap: Tap | undefined): ((event: { readonly currentTarget: unknown }) => void) | undefined {
  const busy = useRef(false);
  const route = useRoute();
  if (!onTap) return undefined;
  const fail = (failure: unknown) => {
    if (!(failure instanceof AppError)) console.warn(failure);
    route.showFailure(networkErrorMessage(failure));
  };
  return (event) => {
    if (busy.current) return;
    const tapped = event.currentTarget; // gone once the event is over
    try {
      const work = onTap();
      if (!(work instanceof Promise)) return;
      busy.current = true;
      const endWork = route.beginWork();
      const endSign = tapped instanceof HTMLElement ? showWork(tapped, route) : () => {};
      void work.catch(fail).finally(() => {
        endSign();
        endWork();
        busy.current = false;
      });
    } catch (failure) {
      fail(failure);
    }
  };
}

const longText = 'Toujours en cours. Si le réseau est lent, vous pouvez continuer ailleurs en attendant.';
/** Who went elsewhere would lose what stands on the screen. */
const unsavedText = 'Toujours en cours : le réseau ne répond pas encore. Ce que vous avez saisi reste sur cet écran.';

/** Only while its own route is on top: what was opened above it shows by itself what it does. */
function showWork(tapped: HTMLElement, { navigator, id, showTimedMessage }: RouteInside): () => void {
  const { clock, lifecycle } = navigator.phone;
  let onTop: boolean | undefined;
  let stopTimer = () => {};
  const hide = () => {
    stopTimer();
    delete tapped.dataset['working'];
  };
  const tellSoon = () => {
    stopTimer = clock.after(4700, () => {
      // In the camera or another application nobody waits for the network.
      if (lifecycle.visible) showTimedMessage(navigator.holdsUnsavedWork ? unsavedText : longText);
      else tellSoon();
    });
  };
  const follow = () => {
    if (onTop === (navigator.top === id)) return;
    onTop = navigator.top === id;
    hide();
    if (!onTop) return;
    stopTimer = clock.after(300, () => {
      tapped.dataset['working'] = '';
      tellSoon();
    });
  };
  const stopFollowing = navigator.routes.subscribe(follow);
  follow();
  return () => {
    stopFollowing();
    hide();
  };
}
