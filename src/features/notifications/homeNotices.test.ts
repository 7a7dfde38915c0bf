/*
 * Runs the notice service on a sample school and a test backend to check what survives a rebuild,
 * a failing source and a restart. The first test takes one notice through being read, put away,
 * cured and caused again. The second starts the application twice on the same kept storage.
 */
import { expect, test } from 'vitest';
import { firstAccount, keepSchool, sampleSchool } from '../../../backend/sample/sampleSchool';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { updatePupil } from '../../data/client/pupilEdits';
import { classHub } from '../schools';
import { homeNotices } from './homeNotices';
import { newVersion } from './newVersion';
import { unreadNotices } from './unreadNotices';

test('a notice that was put away stays away until its cause is gone; a source that fails loses nothing', async () => {
  const backend = testBackend();
  const { app, phone } = startServices(backend);
  const notices = app.service(homeNotices);
  const keys = () => notices.notices.value.map(({ key }) => key);
  await notices.buildHomeNotices();
  expect(keys()).toEqual([]);

  const sample = sampleSchool({ classes: { CM1: 3 } });
  keepSchool(backend.data, firstAccount(backend.data), sample);
  const announcement = { id: 'A1', titre: 'Réunion', texte: 'Lundi', lien: 'https://elsewhere.example' };
  backend.data.transaction(() => backend.data.announcements.set('A1', announcement));
  await app.service(classHub).load();
  const { school_id, classroom_id } = sample.pupils[0]!;
  // Gives all pupils the same contacts, then rereads the classes before building, since the parent
  // notices are made from what the class hub holds.
  const write = async (contacts: string) => {
    for (const pupil of sample.pupils)
      await updatePupil(app.api, { schoolId: school_id, classId: classroom_id }, pupil.student_id, { contacts });
    await app.service(classHub).reread();
    await notices.buildHomeNotices();
  };
  await write('');
  expect(notices.notices.value.map(({ title, action }) => [title, action])).toEqual([
    ['Réunion', 'aucune'],
    ['3 élèves sans numéro de parent', 'ouvrirClasse'],
  ]);
  // The read announcement sinks below the unread class notice, although announcements come first
  // by kind.
  await notices.markNoticeRead('annonce:A1');
  expect([keys(), app.service(unreadNotices).value.count]).toEqual([[`parents:${classroom_id}`, 'annonce:A1'], 1]);

  // The class notice is put away while its cause lasts, so the next build must not bring it back.
  // That build also runs offline: the announcement stays from the earlier one, and `incomplete`
  // tells that its source failed.
  await notices.delete(`parents:${classroom_id}`);
  phone.offline = true;
  await notices.buildHomeNotices();
  expect(notices.incomplete.value).toBe(true);
  expect([keys(), app.service(unreadNotices).value.count]).toEqual([['annonce:A1'], 0]);
  // A valid number removes the cause, and with it the mark that the notice was put away. Emptying
  // the contacts again therefore brings it back under the same key, unread and ahead of the read
  // announcement.
  await write('07 01 02 03 04');
  await write('');
  expect(keys()).toEqual([`parents:${classroom_id}`, 'annonce:A1']);
  app.service(newVersion).value = { versionCode: 2, version: '1.1.0' };
  await notices.buildHomeNotices();
  expect(keys()).toContain('maj:2');
});

test('a new version that was read about stays so at the next start, until somebody knows of it again', async () => {
  const backend = testBackend();
  const first = startServices(backend);
  const release = { versionCode: 2, version: '1.1.0' };
  first.app.service(newVersion).value = release;
  await first.app.service(homeNotices).buildHomeNotices();
  await first.app.service(homeNotices).markAllNoticesRead();

  // The second start has the kept marks, but nobody has looked for a version yet. The first build
  // must treat that as unknown, not as none: otherwise it would forget that `maj:2` was read, and
  // the release would count as unread below.
  const { app } = startServices(backend, first.kept);
  await app.service(homeNotices).buildHomeNotices();
  app.service(newVersion).value = release;
  await app.service(homeNotices).buildHomeNotices();
  expect(app.service(unreadNotices).value).toEqual({ count: 0, newVersion: false });
});
