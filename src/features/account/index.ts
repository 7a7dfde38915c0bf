export { account, type AccountState } from './account';
export { confirmSignOut, connectThisDevice } from './accountDialogs';
export { SessionBanner } from './SessionBanner';
export { staysOnPhoneText } from './staysOnPhone';
