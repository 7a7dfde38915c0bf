export { directorAccess } from './directorAccess';
export type { Direction, DirectorState, SharingConditions, AttachmentRecord } from './kept/directorState';
export { directorStatus, isAccessRefusal, type DirectorFetchResult } from './kept/directorStatus';
export { receivingDirection } from './kept/receivingDirection';
export { useSending } from './role/useSending';
export { DirectorNotice } from './shared/DirectorNotice';
export { dateTimeLabel } from './shared/formats';
export { NameFields } from './shared/NameFields';
