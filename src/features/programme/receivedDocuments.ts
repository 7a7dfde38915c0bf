import type { App } from '../../app';
import { readJsonMap, textOf } from '../../data/json';

const versionsKey = 'referentiels_versions_v1';
const builtForKey = 'referentiels_build_v1';
const curriculumCacheFile = (key: string) => `support/referentiels/${key}.json`;

/**
 * Content that the backend published since the application was built, each document under its key with its version:
 * `app.service(receivedDocuments)`. A new version of the application brings newer content itself, so it starts without.
 */
export const receivedDocuments = ({ platform: { device, files, preferences } }: App) => {
  const versions = () => readJsonMap(preferences.getText(versionsKey)) ?? {};
  const list = (all: object) => preferences.setText(versionsKey, JSON.stringify(all));

  const forgetOlderBuild = async (): Promise<void> => {
    const running = `${device.version.name}+${device.version.build}`;
    if (preferences.getText(builtForKey) === running) return;
    for (const key of Object.keys(versions())) await files.delete(curriculumCacheFile(key)).catch(() => {});
    await preferences.remove(versionsKey);
    await preferences.setText(builtForKey, running);
  };
  let ready: Promise<void> | undefined;
  const current = () => (ready ??= forgetOlderBuild());

  return {
    /** The version of the copy on this phone; nothing where there is none. */
    async version(key: string): Promise<string | undefined> {
      await current();
      const version = textOf(versions()[key]);
      return version && (await files.size(curriculumCacheFile(key))) !== undefined ? version : undefined;
    },
    async read(key: string): Promise<Uint8Array<ArrayBuffer> | undefined> {
      await current();
      return key in versions() ? files.read(curriculumCacheFile(key)) : undefined;
    },
    /** Replaces the copy; fails where it can't be written, and the one before then stays. */
    async keep(key: string, bytes: Uint8Array<ArrayBuffer>, version: string): Promise<void> {
      await current();
      await files.write(curriculumCacheFile(key), bytes);
      await list({ ...versions(), [key]: version });
    },
    /** The copy is of no use: the next refresh brings another one. */
    async forget(key: string): Promise<void> {
      const { [key]: _, ...others } = versions();
      await list(others);
    },
  };
};
