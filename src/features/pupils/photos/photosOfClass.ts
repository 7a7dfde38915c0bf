/*
 * Counts the photos of a class and copies them from one pupil id to another when its pupils are
 * passed on. `passOn` answers a function that takes the copies back.
 */
import { dequal } from 'dequal/lite';
import type { App } from '../../../app';
import type { ClassWork } from '../../../classWork';
import { counted } from '../../../core/numbers';
import { pupilPhotos } from './pupilPhotos';

export const photosOfClass: ClassWork = {
  async noted(app, { record }) {
    const has = await Promise.all(record.eleves.map(({ student_id }) => app.service(pupilPhotos).has(student_id)));
    const photos = has.filter(Boolean).length;
    return photos > 0 ? counted(photos, 'photo') : undefined;
  },
  async passOn(app, _from, _to, pairs) {
    const takeBack: ((() => Promise<void>) | undefined)[] = [];
    // Pupils for whom nothing was copied leave `undefined`, which the way back skips.
    for (const [id, kept] of pairs) takeBack.push(await passPhotoOn(app, id, kept));
    return async () => {
      for (const each of takeBack) await each?.();
    };
  },
};

async function passPhotoOn(app: App, id: string, kept: string) {
  const photos = app.service(pupilPhotos);
  // A photo the kept pupil already has is never overwritten.
  const photo = (await photos.has(kept)) ? undefined : await photos.read(id);
  if (!photo) return undefined;
  await photos.save(kept, photo);
  return async () => {
    const now = await photos.read(kept);
    // Removed only while it is still the copied picture; one saved since then stays.
    if (dequal(now?.bytes, photo.bytes)) await photos.remove(kept);
  };
}
