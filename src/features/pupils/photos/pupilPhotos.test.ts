/*
 * Runs the photo service on a simulated phone and checks both the files it leaves and the
 * addresses it hands out. Two service instances share one storage, which is how a restart is
 * imitated: the second knows only what the files tell it. The last test fills the phone to see
 * which photo survives a failed write.
 */
import { expect, test } from 'vitest';
import type { App } from '../../../app';
import { newPhoneStorage, simulatedPhone } from '../../../platform/simulated/simulatedPhone';
import { pupilPhotos } from './pupilPhotos';

const picture = (name: string, ...bytes: number[]) => ({ name, bytes: new Uint8Array(bytes) });
const offline = () => Promise.reject(new TypeError('offline'));

test('a new photo takes the place of the old one, also for the small picture, and stays after a restart', async () => {
  const storage = newPhoneStorage();
  const phone = simulatedPhone(offline, { storage });
  const photos = pupilPhotos({ platform: phone } as unknown as App);
  const shown: (string | undefined)[] = [];
  photos.onChange(() => shown.push(photos.addressOf('STU-1')));
  await photos.save('STU-1', picture('a.png', 1));
  await photos.save('STU-1', picture('IMG.1.jpg', 2));
  await photos.save('STU-2', picture('b.jpg', 3));
  // Three saves tell the listener three times, but the third concerns STU-2, so STU-1 shows
  // address A, then B, then B again: two distinct ones.
  expect(new Set(shown).size).toBe(2);
  // `IMG.1.jpg` gives `STU-1.jpg`, since only what follows the last dot is kept, and the earlier
  // `STU-1.png` is gone.
  expect([...storage.files.keys()].toSorted()).toEqual([
    'documents/photos_eleves/STU-1.jpg',
    'documents/photos_eleves/STU-2.jpg',
    'support/photos_eleves_petites/STU-1',
    'support/photos_eleves_petites/STU-2',
  ]);

  const later = pupilPhotos({ platform: simulatedPhone(offline, { storage }) } as unknown as App);
  expect(await later.read('STU-1')).toEqual(picture('STU-1.jpg', 2));
  const loaded = new Promise<void>((resolve) => later.onChange(resolve));
  // The listener is added before asking, so the one notice that the address is ready cannot be
  // missed.
  later.ask('STU-1');
  await loaded;
  expect(await (await fetch(later.addressOf('STU-1')!)).bytes()).toEqual(new Uint8Array([2]));
  await later.remove('STU-1');
  expect([later.addressOf('STU-1'), await later.read('STU-1')]).toEqual([undefined, undefined]);
  // What remains is STU-2's photo and its small picture.
  expect(storage.files.size).toBe(2);
  await later.putBack('STU-1', picture('STU-1.jpg', 2));
  await expect(later.putBack('STU-1', picture('STU-1.jpg', 4))).rejects.toThrow('elle reste');
  expect(await later.read('STU-1')).toEqual(picture('STU-1.jpg', 2));
});

test('a photo that the phone cannot keep leaves the old one', async () => {
  const phone = simulatedPhone(offline);
  const photos = pupilPhotos({ platform: phone } as unknown as App);
  await photos.save('STU-1', picture('a.png', 1));
  phone.full = true;
  // The whole photo is written before the old one is deleted, so a failed write leaves `STU-1.png`
  // in place.
  await expect(photos.save('STU-1', picture('a.jpg', 2))).rejects.toThrow('full');
  expect(await photos.read('STU-1')).toEqual(picture('STU-1.png', 1));
});
