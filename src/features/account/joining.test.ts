import { expect, test } from 'vitest';
import { unreachable } from '../../../backend/http/trouble';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { createPupilLocally } from '../../data/mainStore/pupilEdits';
import { createClassLocally, createSchoolLocally } from '../../data/mainStore/schoolEdits';
import { account } from './account';

const school = { nom: 'EPP 1', annee_scolaire: '2026-2027' };

/** Two phones, each with the school of its profile; the first gives a code. */
async function twoPhones() {
  const backend = testBackend();
  const [first, second] = await Promise.all(
    [0, 1].map(async () => {
      const { app } = startServices(backend);
      const store = (await app.api.getMainStore(true))!;
      const schoolId = await createSchoolLocally(store, school);
      await app.sync.requestSync();
      const addClass = async () => {
        const id = await createClassLocally(store, schoolId, { ...school, nom: 'CM1 A', niveau: 'CM1' });
        return createPupilLocally(store, schoolId, id, { nom: 'Yao', prenoms: 'Awa' });
      };
      return { app, addClass, account: app.service(account) };
    }),
  );
  const { code } = await first!.account.createLinkCode();
  return { backend, code, first: first!, second: second! };
}

test('a phone joins an account only once the backend knows what was typed there', async () => {
  const { backend, code, second } = await twoPhones();
  const online = backend.trouble.begin(unreachable, 'POST /sync/operations');
  const pupil = await second.addClass();
  await expect(second.account.useLinkCode(code)).rejects.toThrow(/^Des modifications de ce téléphone/);
  online();
  await second.account.useLinkCode(code);
  await second.account.takeSessionHere();
  expect(backend.data.pupils.get(pupil)).toBeDefined();
  expect(backend.data.schools.all()).toHaveLength(2);
});

test('a class made in a school that the account had already, before the phone heard so, arrives all the same', async () => {
  const { backend, code, second } = await twoPhones();
  await second.account.useLinkCode(code);
  expect(backend.data.schools.where(({ account: owner }) => owner.length > 0)).toHaveLength(1);
  const pupil = await second.addClass();
  await second.account.takeSessionHere();
  expect(second.app.sync.status.value).toMatchObject({ pendingCount: 0 });
  expect(backend.data.pupils.get(pupil)).toBeDefined();
});
