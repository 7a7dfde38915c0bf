import { useEffect, useEffectEvent } from 'react';
import { useRoute } from '../navigation/useRoute';

/** What has `failed` is asked again by itself once there is a network, or the account is open here again. */
export function useAskAgain(failed: boolean, ask: () => void): void {
  const { navigator } = useRoute();
  const again = useEffectEvent(ask);
  useEffect(() => {
    if (!failed) return;
    const ends = [
      navigator.phone.network.onChange((connected) => connected && again()),
      navigator.accountIsBack.add(() => again()),
    ];
    return () => ends.forEach((end) => end());
  }, [failed, navigator]);
}
