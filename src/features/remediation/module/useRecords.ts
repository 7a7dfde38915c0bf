import { useNotifier } from '../../../ui/navigator';
import { useLoaded, type Loaded } from '../../../ui/states/useLoaded';
import type { ModuleContext } from './moduleContext';

/** What a screen shows of the records, read again after every change: its own, and those of a synchronisation. */
export function useRecords<T, Context extends Pick<ModuleContext, 'changes'>>(
  context: Context,
  read: (context: Context) => Promise<T>,
): Loaded<T> {
  const changes = useNotifier(context.changes);
  return useLoaded(() => read(context), { subject: context, revision: changes });
}
