import type { App } from '../../app';
import { Notifier } from '../../core/notifier';

/** The entry of the main menu that the teacher is in; the welcome screen whenever no page lies above it. */
export const currentSection = ({ navigator }: App): Notifier<string> => {
  const section = new Notifier('accueil');
  let wasHome = true;
  navigator.routes.subscribe(() => {
    const isHome = !navigator.routes.value.some((route) => route.page);
    if (isHome && !wasHome) section.value = 'accueil';
    wasHome = isHome;
  });
  return section;
};
