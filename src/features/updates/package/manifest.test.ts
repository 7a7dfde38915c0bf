/*
 * Checks the reading of update manifests from both sides: which faults refuse the whole, and which
 * are merely dropped. The refusals each change one field of a sample that is otherwise good. The
 * second test reads a manifest with flawed optional parts, writes it out, reads it again and picks
 * packages from it.
 */
import { expect, test } from 'vitest';
import type { JsonMap } from '../../../data/json';
import { sampleManifest } from '../../../../testing/samplePackage';
import { manifestJson, parseUpdateManifest, selectArchitectureVariant } from './manifest';

const digest = 'a'.repeat(64);
const site = 'https://marelune.example/';

// The fault text shows which rule caught the row. The address with '..' has a good prefix and
// falls by the dots; the http one already fails the prefix, so it is called unofficial and not
// insecure. The upper-case digest differs from a good one in case alone.
test.for<[change: JsonMap, fault: string]>([
  [{ format: 2 }, 'format non pris en charge'],
  [{ application: 'com.autre' }, 'application differente'],
  [{ version_code: 42.5 }, 'version_code absent'],
  [{ version_code: '42' }, 'version_code absent'],
  [{ version: '  ' }, 'version absente'],
  [{ url_apk: 'https://elsewhere.example/a.apk' }, 'adresse de telechargement non officielle'],
  [{ url_apk: `${site}../a.apk` }, 'adresse de telechargement non officielle'],
  [{ url_apk: site.replace('https', 'http') }, 'adresse de telechargement non officielle'],
  [{ taille_octets: '100' }, 'taille absente'],
  [{ sha256: digest.toUpperCase() }, 'sha256 invalide'],
  [{ certificats_sha256: [] }, 'certificats_sha256 invalides'],
  [{ certificats_sha256: [digest, 'b'] }, 'certificats_sha256 invalides'],
])('a manifest with %j is refused', ([change, fault]) => {
  expect(() => parseUpdateManifest({ ...sampleManifest(), ...change })).toThrow(fault);
});

test('what a manifest may leave out is read with care, and the whole reads back as it was', () => {
  const own = { url_apk: `${site}arm64.apk`, taille_octets: 7, sha256: digest };
  // The blank line and the number go from the news. Of the three packages one stays: armeabi-v7a
  // has a bad digest and x86 is not a known kind.
  const manifest = parseUpdateManifest({
    ...sampleManifest(),
    nouveautes: [' Une ligne ', '', 3],
    date_publication: '2026-10-01T08:00:00Z',
    apks_architectures: { 'arm64-v8a': own, 'armeabi-v7a': { ...own, sha256: 'x' }, x86: own },
  });
  expect(manifest.news).toEqual(['Une ligne']);
  expect([...manifest.architectures.keys()]).toEqual(['arm64-v8a']);
  // Going through JSON text turns the date into a string, so this also proves that it is read back
  // as the same moment.
  expect(parseUpdateManifest(JSON.parse(JSON.stringify(manifestJson(manifest))) as JsonMap)).toEqual(manifest);
  // The second phone names armeabi-v7a first, which was dropped. It gets the package for every
  // phone although arm64-v8a stands second in its list.
  const sizes = [['arm64-v8a'], ['armeabi-v7a', 'arm64-v8a'], []].map(
    (abis) => selectArchitectureVariant(manifest, abis).sizeBytes,
  );
  expect(sizes).toEqual([7, manifest.sizeBytes, manifest.sizeBytes]);
});
