import { useNotifier, useRoute } from '../../ui/navigator';
import type { OpenedPeGroups } from './openPeGroups';
import type { PeGroup } from './peGroup';

/** The groups as they are now, and how a screen changes them. */
export function usePeGroups(opened: OpenedPeGroups) {
  const { showTimedMessage } = useRoute();
  const groups = useNotifier(opened.groups);
  const change = async (edit: (groups: readonly PeGroup[]) => readonly PeGroup[]): Promise<void> => {
    if (!(await opened.change(edit))) showTimedMessage('Enregistrement impossible.');
  };
  return { groups, change };
}
