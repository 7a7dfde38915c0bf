export { displayName } from './displayName';
export { profilePhoto } from './profilePhoto';
export { profileSharing } from './sharing/profileSharing';
export * from './teacherProfile';
