export { committeeLooks } from './activities/committeeLooks';
export { extraActivities } from './activities/extraActivities';
export { displayName } from './displayName';
export { askAtHome, profileGate } from './ProfileGate';
export { profilePhoto } from './profilePhoto';
export { askAboutSharing } from './sharing/askAboutSharing';
