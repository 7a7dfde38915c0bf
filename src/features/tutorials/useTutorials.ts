import { useEffect, useState } from 'react';
import { useApp } from '../../app';
import { useNotifier } from '../../ui/navigator';
import { tutorials, type TutorialState } from './tutorials';

/** `ready` once the tutorials were looked for, whether there are any or not. */
export function useTutorials(): { state: TutorialState | undefined; ready: boolean } {
  const service = useApp().service(tutorials);
  const state = useNotifier(service.state);
  const [tried, setTried] = useState(false);
  useEffect(() => {
    void service.ensureLoaded().then(() => setTried(true));
  }, [service]);
  return { state, ready: tried || !!state };
}
