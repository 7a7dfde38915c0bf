/*
 * Supplies matching descriptions of an application update: the announced manifest, the installed
 * package and the content of the new one. They share one package name and certificate, so by
 * default the update fits the phone, going from 41 to 42. Each builder spreads `change` last,
 * which lets a test break a single field.
 */
import { createHash } from 'node:crypto';
import type { JsonMap } from '../src/data/json';
import type { InstalledPackage, PackageContent } from '../src/platform/platform';

const certificate = 'c'.repeat(64);
const packageName = 'com.quorvane.marelune.marelune';
/**
 * The remainder keeps each value between 0 and 250, so none overflows a byte; index 251 starts
 * again at 0. The manifest takes its size and digest from these same bytes.
 */
export const packageBytes = new Uint8Array(5000).map((_, index) => index % 251);

/** The announcement of version 42, whose package is `packageBytes`. */
export const sampleManifest = (change: JsonMap = {}): JsonMap => ({
  format: 1,
  application: packageName,
  version_code: 42,
  version: '1.4.0',
  url_apk: 'https://marelune.example/marelune-42.apk',
  taille_octets: packageBytes.length,
  sha256: createHash('sha256').update(packageBytes).digest('hex'),
  certificats_sha256: [certificate],
  nouveautes: ['Une carte de plus'],
  ...change,
});

/** What a phone says of the installed version 41. */
export const installedPackage = (change: Partial<InstalledPackage> = {}): InstalledPackage => ({
  packageName,
  versionCode: 41,
  versionName: '1.3.0',
  sdk: 33,
  certificates: [certificate],
  canInstallPackages: true,
  silentInstallPossible: false,
  abis: ['arm64-v8a'],
  ...change,
});

/** What Android reads in the package of version 42. */
export const packageContent = (change: Partial<PackageContent> = {}): PackageContent => ({
  packageName,
  versionCode: 42,
  minSdk: 24,
  certificates: [certificate],
  ...change,
});
