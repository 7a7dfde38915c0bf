/*
 * Follows the photo through choosing, a failed save, a restart, removal and undoing. Each picture
 * is a single byte, and `shown` reads that byte back through the published address, so a number
 * tells which photo is visible.
 */
import { expect, test } from 'vitest';
import { newPhoneStorage } from '../../platform/simulated/simulatedPhone';
import { memoryDatabases } from '../../data/memoryDatabases';
import { startServices } from '../../../testing/startServices';
import { profilePhoto } from './profilePhoto';

const picture = (name: string, byte: number) => ({ name, bytes: new Uint8Array([byte]) });

test('another photo takes the place of the first, and is there after a restart; one that can’t be kept leaves it', async () => {
  const kept = { storage: newPhoneStorage(), databases: memoryDatabases() };
  const start = () => {
    // Storage and databases are shared between calls, so a second `start` behaves like a restart
    // of the same phone.
    const { app, phone } = startServices({ fetch: () => Response.error() }, kept);
    const photo = app.service(profilePhoto);
    const shown = async () => photo.address.value && (await (await fetch(photo.address.value)).bytes())[0];
    return { app, phone, photo, shown };
  };
  const { phone, photo, shown } = start();
  // The middle pick is a cancelled one: the photo stays as it was, hence 1, 1, 2.
  phone.picks.push(picture('IMG.1.jpg', 1), undefined, picture('b.jpg', 2));
  for (const expected of [1, 1, 2]) {
    await photo.pickProfilePhoto();
    await expect.poll(shown).toBe(expected);
  }
  phone.full = true;
  await expect(photo.saveProfilePhoto(picture('c.png', 3))).rejects.toThrow('full');
  phone.full = false;
  const later = start();
  await expect.poll(later.shown).toBe(2);
  // One file is left: replacing deleted the first, and the failed save left none behind.
  expect(kept.storage.files.size).toBe(1);
  await later.photo.removeProfilePhoto();
  await expect.poll(later.shown).toBeUndefined();
  await later.app.navigator.messages.act(); // « Annuler »
  await expect.poll(later.shown).toBe(2);
  await later.photo.removeProfilePhoto();
  await expect.poll(later.shown).toBeUndefined();
  expect(kept.storage.files.size).toBe(0);
  await later.photo.saveProfilePhoto(picture('d.jpg', 4));
  // The undo of the earlier removal comes too late here: a newer photo exists and stays.
  await later.app.navigator.messages.act();
  await expect.poll(later.shown).toBe(4);
});
