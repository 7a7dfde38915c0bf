import { dequal } from 'dequal/lite';
import type { App } from '../../../app';
import { activeClassOf, type ClassEntry } from '../../schools';
import { pupilPhotos } from '../photos/pupilPhotos';

/**
 * A child was entered twice, or a class made twice: what only this phone has noted for them passes to those who stay, by
 * their identifiers. Answers what takes that back.
 */
export async function passOn(
  app: App,
  from: ClassEntry,
  to: ClassEntry,
  pairs: ReadonlyMap<string, string>,
): Promise<() => Promise<void>> {
  // they draw pupils themselves
  const [{ passCallsOn }, { passHandoutsOn }, { passGroupsOn }] = await Promise.all([
    import('../../register'),
    import('../../handouts'),
    import('../../epsGroups'),
  ]);
  const { preferences } = app.platform;
  const takeBack: ((() => Promise<unknown>) | undefined)[] = [
    await passCallsOn(app, activeClassOf(from), activeClassOf(to), pairs),
    await passHandoutsOn(app, from, to, pairs),
    await passGroupsOn(preferences, from.record.classroom_id, to.record.classroom_id, pairs),
  ];
  for (const [id, kept] of pairs) takeBack.push(await passPhotoOn(app, id, kept));
  return async () => {
    for (const each of takeBack) await each?.();
  };
}

async function passPhotoOn(app: App, id: string, kept: string) {
  const photos = app.service(pupilPhotos);
  const photo = (await photos.read(kept)) ? undefined : await photos.read(id);
  if (!photo) return undefined;
  await photos.save(kept, photo);
  return async () => {
    const now = await photos.read(kept);
    if (dequal(now?.bytes, photo.bytes)) await photos.remove(kept);
  };
}
