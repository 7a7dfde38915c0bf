export { profileSharing } from './sharing/profileSharing';
export * from './teacherProfile';
