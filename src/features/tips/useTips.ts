import { useEffect, useState } from 'react';
import { useApp } from '../../app';
import { useNotifier } from '../../ui/navigator';
import { tips, type TipsState } from './tips';

/** `ready` once the tips were looked for, whether there are any or not. */
export function useTips(): { state: TipsState | undefined; ready: boolean } {
  const service = useApp().service(tips);
  const state = useNotifier(service.state);
  const [tried, setTried] = useState(false);
  useEffect(() => {
    void service.ensureLoaded().then(() => setTried(true));
  }, [service]);
  return { state, ready: tried || !!state };
}
