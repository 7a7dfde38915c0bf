import { useEffect, useRef } from 'react';
import { useApp } from '../../../app';
import { routes } from '../../../routes';
import { useNotifier } from '../../../ui/navigator';
import { askAtHome } from '../../profile';

const seenKey = 'bienvenue_vue_2_0';

/** On the home screen: tells once what is new, as soon as nothing else is open above it. */
export function useFirstWelcome(): void {
  const app = useApp();
  const { navigator } = app;
  const free = useNotifier(navigator.routes).length === 0;
  const shown = useRef(false);
  useEffect(() => {
    const { preferences } = app.platform;
    if (!free || shown.current || preferences.getFlag(seenKey)) return;
    shown.current = true;
    void navigator.open(routes.welcome).then(() => {
      void preferences.setFlag(seenKey, true);
      return askAtHome(app); // it found this page open
    });
  }, [free, navigator, app]);
}
