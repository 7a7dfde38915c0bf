export { classOffers } from './classDetail/classOffers';
export { openPupilForm } from './classDetail/pupilActions';
