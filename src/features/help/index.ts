export { ScreenHelpButton, showHelp } from './ScreenHelpButton';
export { PrivacyLink } from './PrivacyLink';
