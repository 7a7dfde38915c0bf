import { useNotifier, useRoute } from '../../ui/navigator';
import type { OpenedEpsGroups } from './openEpsGroups';
import type { EpsGroup } from './epsGroup';

/** The groups as they are now, and how a screen changes them. */
export function useEpsGroups(opened: OpenedEpsGroups) {
  const { showTimedMessage } = useRoute();
  const groups = useNotifier(opened.groups);
  const change = async (edit: (groups: readonly EpsGroup[]) => readonly EpsGroup[]): Promise<void> => {
    if (!(await opened.change(edit))) showTimedMessage('Enregistrement impossible.');
  };
  return { groups, change };
}
