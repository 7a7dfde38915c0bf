/*
 * Keeps a height in the state of each history entry it pushes and reports that height when the
 * history moves. Through `onBack`, a step back within the page can be held before it happens.
 */
import type { HistoryPort } from '../platform';

/**
 * An entry that was not pushed here has no height and counts as 0.
 */
const heightOf = (state: unknown) => (state as { height?: number } | null)?.height ?? 0;

export const browserHistory: HistoryPort = {
  push: (height) => history.pushState({ height }, ''),
  go: (delta) => history.go(delta),
  height: () => heightOf(history.state),
  onMove(listener) {
    const moved = (event: PopStateEvent) => listener(heightOf(event.state));
    addEventListener('popstate', moved);
    return () => removeEventListener('popstate', moved);
  },
  onBack(holds) {
    const navigation = window.navigation as Navigation | undefined;
    if (!navigation) return () => {}; // an older Firefox or Safari, whose history passes over nothing
    const navigates = (event: NavigateEvent) => {
      const steps = event.destination.index - (navigation.currentEntry?.index ?? 0);
      if (event.navigationType !== 'traverse' || !event.destination.sameDocument || steps >= 0) return;
      // Assumes that neighbouring entries differ by one in height: from height 4, going from index
      // 5 to 3 makes `steps` -2, and `holds` is asked about 2.
      if (event.cancelable && holds(heightOf(history.state) + steps)) event.preventDefault();
    };
    navigation.addEventListener('navigate', navigates);
    return () => navigation.removeEventListener('navigate', navigates);
  },
};
