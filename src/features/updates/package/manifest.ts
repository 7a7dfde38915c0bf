/*
 * Turns the JSON announcement of a new version into a checked UpdateManifest, and back into JSON
 * for keeping. Parsing stops at the first broken rule of the main package with a ManifestError,
 * while a broken package for one kind of phone is just left out. The same package reader serves
 * both, so addresses, sizes and digests obey one set of rules. Choosing a variant comes last and
 * yields a manifest of the same shape, so later steps need not know which package they hold.
 */
import { safeParse } from '../../../core/safeParse';
import { isJsonMap, type JsonMap } from '../../../data/json';
import { downloadPrefixes } from './addresses';

/** The announced package of the application. */
export interface UpdateManifest extends PackageFile {
  /** Packages for one kind of phone each, by the name of the kind. */
  readonly architectures: ReadonlyMap<string, PackageFile>;
  /**
   * A positive whole number; versions are compared by it, not by the text in version.
   */
  readonly versionCode: number;
  readonly version: string;
  /** SHA-256 digests of the certificates that signed it. */
  readonly certificateDigests: readonly string[];
  readonly publishedAt: Date | undefined;
  readonly news: readonly string[];
  readonly minSdk: number | undefined;
  readonly tag: string | undefined;
}
/**
 * The three fields that differ from one package to another. They travel together, because size and
 * digest describe the file at that address.
 */
export interface PackageFile {
  readonly apkUrl: string;
  readonly sizeBytes: number;
  readonly sha256: string;
}

/** What is wrong with a manifest; for developers, never shown. */
class ManifestError extends Error {
  override name = 'ManifestError';
}

export const applicationId = 'com.quorvane.marelune.marelune';
const knownArchitectures = ['arm64-v8a', 'armeabi-v7a', 'x86_64'];

/**
 * Throws on a missing or wrong required field. Optional ones of the wrong type become undefined or
 * an empty list, so a slip in the news does not block an update.
 */
export function parseUpdateManifest(given: JsonMap): UpdateManifest {
  const { version, certificats_sha256: certificates, nouveautes, min_sdk, tag, date_publication } = given;
  demand(given['format'] === 1, 'format non pris en charge');
  demand(given['application'] === applicationId, 'application differente');
  const versionCode = given['version_code'];
  demand(isPositive(versionCode), 'version_code absent');
  demand(typeof version === 'string' && version.trim() !== '', 'version absente');
  // A fault in this package is thrown on and refuses the whole manifest: it is what remains for
  // phones without a package of their own.
  const universal = readPackage(given);
  const architectures = readArchitectures(given['apks_architectures']);
  demand(
    Array.isArray(certificates) && certificates.length > 0 && certificates.every(isDigest),
    'certificats_sha256 invalides',
  );
  return {
    ...universal,
    architectures,
    versionCode,
    version: version.trim(),
    certificateDigests: certificates,
    publishedAt: typeof date_publication === 'string' ? safeParse(date_publication) : undefined,
    news: Array.isArray(nouveautes)
      ? nouveautes.flatMap((line) => (typeof line === 'string' && line.trim() ? [line.trim()] : []))
      : [],
    minSdk: Number.isInteger(min_sdk) ? (min_sdk as number) : undefined,
    tag: typeof tag === 'string' ? tag : undefined,
  };
}

/** As it is announced, and kept on the phone. */
export function manifestJson(manifest: UpdateManifest): JsonMap {
  // Uses the keys that parseUpdateManifest reads, so a kept announcement passes the same checks at
  // the next start. Missing values are written as null, which reads back as undefined. The
  // packages by kind must come from the full manifest, since a chosen variant has overwritten the
  // main one.
  const { architectures } = manifest;
  return {
    format: 1,
    application: applicationId,
    version_code: manifest.versionCode,
    version: manifest.version,
    tag: manifest.tag ?? null,
    date_publication: manifest.publishedAt?.toISOString() ?? null,
    ...packageJson(manifest),
    certificats_sha256: manifest.certificateDigests,
    min_sdk: manifest.minSdk ?? null,
    nouveautes: manifest.news,
    ...(architectures.size > 0 && {
      apks_architectures: Object.fromEntries([...architectures].map(([kind, file]) => [kind, packageJson(file)])),
    }),
  };
}

/** The package made for this phone, where there is one: only its own kind counts, the first that it names. */
export function selectArchitectureVariant(manifest: UpdateManifest, abis: readonly string[] = []): UpdateManifest {
  const [own] = abis;
  // The variant replaces address, size and digest and leaves the rest. With no kind, or one
  // without a package, the spread adds nothing and the package for every phone stays.
  return { ...manifest, ...(own !== undefined && manifest.architectures.get(own)) };
}

function checkDownloadAddress(value: unknown): asserts value is string {
  // The prefixes end with a slash, so a longer host name that merely begins alike does not match.
  // Two dots are refused anywhere, because resolving them could lead out of the folder that the
  // prefix names.
  demand(
    typeof value === 'string' && downloadPrefixes.some((prefix) => value.startsWith(prefix)) && !value.includes('..'),
    'adresse de telechargement non officielle',
  );
  // The prefixes come from build settings, so the protocol is checked on its own and not taken
  // from them.
  demand(URL.canParse(value) && new URL(value).protocol === 'https:', 'adresse de telechargement non securisee');
}

function readPackage({ url_apk: apkUrl, taille_octets: sizeBytes, sha256 }: JsonMap): PackageFile {
  checkDownloadAddress(apkUrl);
  demand(isPositive(sizeBytes), 'taille absente');
  demand(isDigest(sha256), 'sha256 invalide');
  return { apkUrl, sizeBytes, sha256 };
}

/** One that breaks a rule is left out: the package for every phone remains. */
function readArchitectures(given: unknown): Map<string, PackageFile> {
  const found = new Map<string, PackageFile>();
  if (!isJsonMap(given)) return found;
  // Goes by the known kinds and not by the keys given, so an unknown kind is passed over without
  // being read.
  for (const kind of knownArchitectures) {
    const entry = given[kind];
    if (!isJsonMap(entry)) continue;
    try {
      found.set(kind, readPackage(entry));
    } catch (failure) {
      // Only a broken rule drops the entry; an unexpected error still surfaces.
      if (!(failure instanceof ManifestError)) throw failure;
    }
  }
  return found;
}

const packageJson = ({ apkUrl, sizeBytes, sha256 }: PackageFile) => ({
  url_apk: apkUrl,
  taille_octets: sizeBytes,
  sha256,
});

/**
 * No conversion takes place: '42', 42.5 and NaN all fail.
 */
const isPositive = (value: unknown): value is number => Number.isInteger(value) && (value as number) > 0;
/**
 * Lower case is required, so digests can be compared as plain text.
 */
const isDigest = (value: unknown): value is string => typeof value === 'string' && /^[0-9a-f]{64}$/.test(value);

/**
 * The asserts type lets the compiler treat the value as checked after the call, which is why
 * callers need no casts for the fields tested this way.
 */
function demand(holds: boolean, fault: string): asserts holds {
  if (!holds) throw new ManifestError(fault);
}
