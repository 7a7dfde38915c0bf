export { classOffers } from './classDetail/classOffers';
