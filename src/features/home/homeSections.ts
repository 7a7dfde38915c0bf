import { useEffect, useRef, type ReactNode } from 'react';
import { useApp } from '../../app';
import { Notifier } from '../../core/notifier';

/** From the top; what comes late stands last, so that nothing moves under a finger. */
const places = [
  'bandeau',
  'preparer_fiche',
  'gestion_quotidienne',
  'dernier_travail',
  'outils_pedagogiques',
  'bon_a_savoir',
  'tutoriels',
] as const;
type Place = (typeof places)[number];

/** What stands below the day of the class; its code is fetched after the first screen is seen. */
export const homeSections = () => {
  const shown = new Notifier<readonly { place: Place; content: ReactNode }[]>([]);
  return {
    shown,
    put(place: Place, content: ReactNode): void {
      const others = shown.value.filter((section) => section.place !== place);
      shown.value = [...others, { place, content }].toSorted(
        (one, other) => places.indexOf(one.place) - places.indexOf(other.place),
      );
    },
  };
};

/**
 * Calls when what the home screen shows may have changed: the last page above it has closed, or the « Annuler » of a
 * message that outlived that page was touched.
 */
export function useReturnHome(refresh: () => void): void {
  const { navigator } = useApp();
  const latest = useRef(refresh);
  useEffect(() => {
    latest.current = refresh;
  });
  useEffect(() => {
    const isHome = () => !navigator.routes.value.some(({ page }) => page);
    let wasHome = isHome();
    const stops = [
      navigator.routes.subscribe(() => {
        if (isHome() && !wasHome) latest.current();
        wasHome = isHome();
      }),
      navigator.messages.acted.subscribe(() => isHome() && latest.current()),
    ];
    return () => stops.forEach((stop) => stop());
  }, [navigator]);
}
