export { directorAccess } from './directorAccess';
export type { Direction } from './kept/directorState';
export { directorStatus, type DirectorAnswer, type DirectorStatus } from './kept/directorStatus';
export { useDirectorAnswer } from './kept/useDirectorAnswer';
