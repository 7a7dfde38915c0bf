export { openPrivacyPolicy, PrivacyLink } from './PrivacyLink';
export { PrivacyNotice } from './PrivacyNotice';
