/*
 * Follows receivingDirection through three stages on one sample backend: no school at all, a
 * school that the teacher directs, and a class attached to another school.
 */
import { expect, test } from 'vitest';
import { attachClasses, keepDirection } from '../../../backend/sample/sampleDirection';
import { firstAccount } from '../../../backend/sample/sampleSchool';
import { phoneWithClass } from '../../../testing/phoneWithClass';
import { receivingDirection } from './classDirection';
import { directorStatus } from './directorStatus';

test('a question names the school of the class, and the teacher’s own only where the class is in none', async () => {
  const { app, backend, place } = await phoneWithClass({ level: 'CM1' });
  const account = firstAccount(backend.data);
  // receivingDirection reads the kept state, which is saved behind the caller: without settled()
  // it could still see the state before the last change.
  const receiver = async (about: Parameters<typeof receivingDirection>[1]) => {
    await app.service(directorStatus).fetchState();
    await app.service(directorStatus).settled();
    return receivingDirection(app, about);
  };
  const ofClass = { classId: place.classId };
  const ofYear = { schoolYear: '2026-2027' };
  expect(await receiver(ofClass)).toEqual({ direction: 'la direction de votre établissement', ...ofClass });
  keepDirection(backend.data, account, { nom: 'EPP à elle' });
  expect((await receiver(ofYear)).direction).toContain('« EPP à elle »');
  attachClasses(backend.data, keepDirection(backend.data, 'successor', { nom: 'EPP Nouvelle' }), account);
  // The year now finds the class through its active attachment, so both questions give the same
  // classId and school.
  for (const about of [ofClass, ofYear])
    expect(await receiver(about)).toEqual({
      direction: 'la direction de votre établissement « EPP Nouvelle »',
      ...ofClass,
    });
});
