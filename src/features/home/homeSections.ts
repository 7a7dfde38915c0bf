import { useEffect, useRef, type ReactNode } from 'react';
import { useApp } from '../../app';
import { Notifier } from '../../core/notifier';

/** What stands below the day of the class; its code is fetched after the first screen is seen. */
export const homeSections = () => new Notifier<ReactNode>(null);

/** Calls when the last page above the home screen has closed: what it shows may have changed. */
export function useReturnHome(refresh: () => void): void {
  const { navigator } = useApp();
  const latest = useRef(refresh);
  useEffect(() => {
    latest.current = refresh;
  });
  useEffect(() => {
    const isHome = () => !navigator.routes.value.some(({ page }) => page);
    let wasHome = isHome();
    return navigator.routes.subscribe(() => {
      if (isHome() && !wasHome) latest.current();
      wasHome = isHome();
    });
  }, [navigator]);
}
