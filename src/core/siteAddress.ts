import { buildSetting } from './buildSetting';

/** The product's public web site, without a slash at its end. The setting `VITE_SITE_ADDRESS` of a build names the real one. */
export const siteAddress = buildSetting('SITE_ADDRESS', 'https://marelune.example');
