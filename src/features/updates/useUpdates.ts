import { useApp } from '../../app';
import { useNotifier } from '../../ui/navigator';
import { updates } from './updates';

/** The update as it stands, and what can be done about it. */
export function useUpdates() {
  const controller = useApp().service(updates);
  return { controller, state: useNotifier(controller.state) };
}
