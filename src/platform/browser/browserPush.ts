import type { Push, PushPermission } from '../platform';

const permissions: Readonly<Record<NotificationPermission, PushPermission>> = {
  default: 'undetermined',
  denied: 'denied',
  granted: 'authorised',
};

/**
 * Messages reach a closed web application only through the browser maker's own service, which needs an account there:
 * without one there is a permission, but no token, and nothing arrives.
 */
export const browserPush: Push = {
  canReceive: false,
  permission: () => Promise.resolve('Notification' in window ? permissions[Notification.permission] : 'denied'),
  ask: async () => ('Notification' in window ? permissions[await Notification.requestPermission()] : 'denied'),
  token: () => Promise.resolve(undefined),
  onToken: () => () => {},
  onMessage: () => () => {},
  onOpened: () => () => {},
  launchMessage: () => Promise.resolve(undefined),
};
