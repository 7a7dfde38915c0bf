/*
 * Shows the bell that leads to the notifications, with a badge for the unread ones. Count and
 * swing come from the same `unreadNotices` notifier, so a change there is enough to renew the
 * button.
 */
import { Bell } from 'lucide';
import { counted } from '../../core/numbers';
import { useApp } from '../../app';
import { routes } from '../../routes';
import { AppIcon } from '../../ui/icons/AppIcon';
import { useNotifier } from '../../ui/navigator';
import { HeaderRoundButton } from '../../ui/pages/HeaderRoundButton';
import css from './NotificationBellButton.module.css';
import { unreadNotices } from './unreadNotices';

/** In the head of the home screen. It swings while a new version is waiting. */
export function NotificationBellButton() {
  const app = useApp();
  const { count, newVersion } = useNotifier(app.service(unreadNotices));
  // Spoken in full because the badge stops at 99: with 120 unread it shows « 99+ », while the
  // label still says 120. At 0 both are left out.
  const unread = count > 0 ? `, ${counted(count, 'non lue', 'non lues')}` : '';
  return (
    <HeaderRoundButton
      label={`Notifications${unread}${newVersion ? ', nouvelle version disponible' : ''}`}
      onTap={() => app.navigator.open(routes.notifications)}
    >
      <span
        className={css.bell}
        data-swings={newVersion || undefined}
        data-testid={newVersion ? 'cloche_clignotante' : undefined}
      >
        <AppIcon icon={Bell} size={20} />
      </span>
      {count > 0 && (
        <span className={css.count} data-testid="cloche_point_non_lus">
          {count < 100 ? count : '99+'}
        </span>
      )}
    </HeaderRoundButton>
  );
}
