export { classOffers } from './classDetail/classOffers';
export { pupilInitials } from './list/myPupils';
export { pickPupilPhoto } from './photos/pickPupilPhoto';
export { PupilPhoto } from './photos/PupilPhoto';
export { pupilPhotos } from './photos/pupilPhotos';
export { usePupilPhoto } from './photos/usePupilPhoto';
export { PupilRow } from './PupilRow';
export * from './pupilRecord';
export const passOn = async (...given: Parameters<typeof import('./doubles/passOn').passOn>) =>
  (await import('./doubles/passOn')).passOn(...given);
export { useNamesakes } from './useNamesakes';
