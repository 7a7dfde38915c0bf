export { tellReplacedNumber } from './form/replacedNumber';
export { pickPupilPhoto } from './photos/pickPupilPhoto';
export { PupilPhoto } from './photos/PupilPhoto';
export { pupilPhotos } from './photos/pupilPhotos';
export { usePupilPhoto } from './photos/usePupilPhoto';
export { PupilRow } from './PupilRow';
export * from './pupilRecord';
export { useNamesakes } from './useNamesakes';
