import type { App } from '../../app';
import { homeNotices } from './homeNotices';

/** The teacher may take it back for a moment. */
export function deleteNotices(app: App, keys: readonly string[]): void {
  const service = app.service(homeNotices);
  void service.delete(...keys);
  app.navigator.showTimedMessage(
    keys.length === 1 ? 'Notification supprimée' : `${keys.length} notifications supprimées`,
    { label: 'Annuler', run: () => service.restoreNotices(...keys) },
  );
}
