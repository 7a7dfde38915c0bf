import { useEffect, useRef } from 'react';
import { useApp } from '../../../app';
import { routes } from '../../../routes';
import { useNotifier } from '../../../ui/navigator';
import { askAtHome } from '../../profile';

/** Whether the teacher has seen what is new. */
export const welcomeSeen = 'bienvenue_vue_2_0';

/** On the home screen: tells once what is new, as soon as nothing else is open above it. */
export function useFirstWelcome(): void {
  const app = useApp();
  const { navigator } = app;
  const free = useNotifier(navigator.routes).length === 0;
  const shown = useRef(false);
  useEffect(() => {
    const { network, preferences } = app.platform;
    if (!free || shown.current || preferences.getFlag(welcomeSeen)) return;
    let waits = true;
    const show = async () => {
      await routes.welcome.load();
      if (!waits || shown.current) return;
      shown.current = true;
      void preferences.setFlag(welcomeSeen, true); // the phone may end the application while she makes her first class
      await navigator.open(routes.welcome);
      await askAtHome(app); // it found this page open
    };
    // Nobody asked for it: until its code has come, nothing is told.
    const tryToShow = () => void show().catch(console.warn);
    tryToShow();
    const stop = network.onChange((connected) => connected && tryToShow());
    return () => {
      waits = false;
      stop();
    };
  }, [free, navigator, app]);
}
