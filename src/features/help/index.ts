export { openPrivacyPolicy, PrivacyLink } from './PrivacyLink';
