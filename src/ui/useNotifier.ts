/*
 * Renders a component anew when a notifier's value changes; `read` must give an identical value
 * until then.
 */
import { useSyncExternalStore } from 'react';
import type { Notifier } from '../core/notifier';

export const useNotifier = <T>(notifier: Notifier<T>): T => useSyncExternalStore(notifier.subscribe, notifier.read);
