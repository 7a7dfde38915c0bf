export { homeNotices } from './homeNotices';
export { NotificationBell } from './NotificationBell';
export { unreadNotices } from './unreadNotices';
