import { useEffect } from 'react';
import { useApp } from '../../app';
import type { SyncStatus } from '../../data/sync/status';
import { useNotifier } from '../../ui/navigator';

/** How the teacher's changes stand; counted where nobody has done so yet. */
export function useSyncStatus(): SyncStatus | undefined {
  const { sync } = useApp();
  useEffect(() => {
    // counting again would forget why the last run failed
    if (!sync.status.value) void sync.publishStatus();
  }, [sync]);
  return useNotifier(sync.status);
}
