export { directorAccess } from './directorAccess';
export { directorStatus, type DirectorAnswer, type DirectorStatus } from './kept/directorStatus';
