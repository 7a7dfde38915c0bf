export { homeNotices } from './homeNotices';
export { newVersion } from './newVersion';
export { NotificationBell } from './NotificationBell';
export { unreadNotices } from './unreadNotices';
