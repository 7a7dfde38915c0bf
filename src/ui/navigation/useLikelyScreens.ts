import { useEffect } from 'react';
import { useRoute } from './useRoute';

/**
 * Fetches the code of the screens that are most often opened from this one, so that it is there before the tap: one after
 * the other, with pauses in which the phone answers. The list must stay the same one.
 */
export function useLikelyScreens(screens: readonly { load(): Promise<unknown> }[]): void {
  const { clock } = useRoute().navigator.phone;
  useEffect(() => {
    let stop = () => {};
    const fetchFrom = (place: number) => {
      const screen = screens[place];
      if (!screen) return;
      stop = clock.after(300, () => {
        void screen.load().catch(() => {}); // its own opening tells
        fetchFrom(place + 1);
      });
    };
    fetchFrom(0);
    return () => stop();
  }, [clock, screens]);
}
