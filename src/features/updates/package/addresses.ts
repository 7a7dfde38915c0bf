import { siteAddress } from '../../../core/siteAddress';

const setting = (name: string, otherwise: string) =>
  (import.meta.env[`VITE_${name}`] as string | undefined) ?? otherwise;

/** Where the newest package is announced, in the order in which they are asked. */
export const manifestLocations: readonly string[] = [
  setting('UPDATE_MANIFEST', `${siteAddress}/mise-a-jour.json`),
  setting('UPDATE_MANIFEST_COPY', 'https://sources.marelune.example/mise-a-jour.json'),
];

/** Packages come from nowhere else. Each ends with a slash. */
export const downloadPrefixes: readonly string[] = [
  setting('UPDATE_DOWNLOADS', 'https://versions.marelune.example/download/'),
  `${siteAddress}/`,
];
