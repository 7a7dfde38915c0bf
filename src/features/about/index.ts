export { isProductSiteLink } from './productSite';
