/*
 * Shows the number of unread notices and leads to their list. The count comes from a shared
 * notifier, so the row follows changes made elsewhere.
 */
import { Bell } from 'lucide';
import { useEffect } from 'react';
import { useApp } from '../../app';
import { routes } from '../../routes';
import { HubRow } from '../../ui/cards/HubRow';
import { useNotifier } from '../../ui/navigator';
import { homeNotices, unreadNotices } from '../notifications';

export function NotificationsRow() {
  const app = useApp();
  const { count } = useNotifier(app.service(unreadNotices));
  // Builds the notices on mounting; the result isn't used here, as the row reads only the
  // notifier.
  useEffect(() => void app.service(homeNotices).buildHomeNotices(), [app]);
  const unread = count === 1 ? '1 notification non lue' : `${count} notifications non lues`;
  return (
    <HubRow
      icon={Bell}
      tint="rose"
      title="Notifications"
      subtitle={count === 0 ? 'Consulter les notifications' : unread}
      {...(count > 0 && { count })}
      onTap={() => app.navigator.open(routes.notifications)}
    />
  );
}
