import { expect, test } from 'vitest';
import { unreachable } from '../../../backend/http/trouble';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { createPupilLocally } from '../../data/mainStore/pupilEdits';
import { createClassLocally, createSchoolLocally } from '../../data/mainStore/schoolEdits';
import { activeSchool } from '../schools';
import { account } from './account';

/** Two phones, each with the school of its profile, a year apart; the first gives a code. */
async function twoPhones() {
  const backend = testBackend();
  const [first, second] = await Promise.all(
    ['2026-2027', '2027-2028'].map(async (annee_scolaire) => {
      const { app } = startServices(backend);
      const store = (await app.api.getMainStore(true))!;
      const schoolId = await createSchoolLocally(store, { nom: 'EPP 1', annee_scolaire });
      await app.sync.requestSync();
      const addClass = async () => {
        const id = await createClassLocally(store, schoolId, { nom: 'CM1 A', niveau: 'CM1', annee_scolaire });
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
  expect(backend.data.schools.all().map(({ record }) => record.active)).toEqual([true, true]);
});

test('the empty school of a new phone is put away where the account has it already, once that can be done', async () => {
  const { backend, code, second } = await twoPhones();
  const active = () => backend.data.schools.all().map(({ record }) => record.active);
  await second.account.useLinkCode(code); // the account stays open on the first phone
  const reachable = backend.trouble.begin(unreachable, 'GET /schools');
  await second.account.takeSessionHere();
  await second.app.service(activeSchool).refreshActiveSchool();
  expect(active()).toEqual([true, true]);
  reachable();
  await second.app.service(activeSchool).refreshActiveSchool();
  expect(active()).toEqual([true, false]);
  expect(second.app.service(activeSchool).schools.value).toHaveLength(1);
});
