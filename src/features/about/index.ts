export { buildAnnouncementNotices, type HomeNotice } from './announcements';
export { isProductSiteLink } from './productSite';
