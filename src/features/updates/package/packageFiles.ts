import { DownloadRefusal } from '../../../api/packageTransfer';
import type { Platform } from '../../../platform/platform';
import type { UpdateManifest } from './manifest';

const folder = 'temporary/mises_a_jour';

export const packagePath = (versionCode: number): string => `${folder}/marelune-${versionCode}.apk`;
/** The first bytes of a package whose transfer has not ended. */
export const partialPath = (versionCode: number): string => `${packagePath(versionCode)}.part`;

/** Deletes the packages of other versions, and those that are installed by now. */
export async function removeStalePackages(
  { files }: Pick<Platform, 'files'>,
  keep: number | undefined,
  installed: number,
): Promise<void> {
  try {
    for (const { name } of await files.list(folder)) {
      const version = Number(/^marelune-(\d+)\.apk(\.part)?$/.exec(name)?.[1] ?? NaN);
      if (version !== keep || version <= installed) if (!Number.isNaN(version)) await files.delete(`${folder}/${name}`);
    }
  } catch {
    // the next start tries again
  }
}

/** Installing takes the package a second time, and some air. */
export async function ensureFreeSpace(
  { files, packages }: Pick<Platform, 'files' | 'packages'>,
  { versionCode, sizeBytes }: UpdateManifest,
): Promise<void> {
  const free = await packages.freeSpace(folder).catch(() => undefined);
  const received = (await files.size(partialPath(versionCode))) ?? 0;
  const needed = sizeBytes - received + sizeBytes + 50 * 1_048_576;
  if (free !== undefined && free < needed)
    throw new DownloadRefusal(
      `Espace de stockage insuffisant : environ ${Math.ceil(needed / 1_048_576)} Mo libres sont nécessaires. Libérez de la place puis réessayez.`,
    );
}
