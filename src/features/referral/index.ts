export * from './referralCode';
export { referralLinks, type ReferralLink } from './referralLinks';
