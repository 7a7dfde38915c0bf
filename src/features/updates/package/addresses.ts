import { buildSetting } from '../../../core/buildSetting';
import { siteAddress } from '../../../core/siteAddress';

/** Where the newest package is announced, in the order in which they are asked. */
export const manifestLocations: readonly string[] = [
  buildSetting('UPDATE_MANIFEST', `${siteAddress}/mise-a-jour.json`),
  buildSetting('UPDATE_MANIFEST_COPY', 'https://sources.marelune.example/mise-a-jour.json'),
];

/** Packages come from nowhere else. Each ends with a slash. */
export const downloadPrefixes: readonly string[] = [
  buildSetting('UPDATE_DOWNLOADS', 'https://versions.marelune.example/download/'),
  `${siteAddress}/`,
];
