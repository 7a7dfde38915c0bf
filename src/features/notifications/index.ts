export { homeNotices } from './homeNotices';
export { newVersion } from './newVersion';
export { NotificationBellButton } from './NotificationBellButton';
export { unreadNotices } from './unreadNotices';
