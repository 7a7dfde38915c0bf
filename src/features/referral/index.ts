export * from './referralCode';
export { referralLinks } from './referralLinks';
