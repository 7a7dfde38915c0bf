/*
 * Drives directorStatus against a sample backend and looks at what remains in the phone's two
 * stores, texts and preferences. directorsPhone sets up one school with one attached class and
 * hands out helpers that fetch through fetchAndKeep, withdraw the sharing of names and list the
 * kept entries. Copies are written and removed behind the caller, so the tests wait for settled()
 * before they look.
 */
import { expect, test } from 'vitest';
import { refusing } from '../../../backend/http/trouble';
import { attachClasses, keepDirection } from '../../../backend/sample/sampleDirection';
import { firstAccount, keepSchool, sampleSchool } from '../../../backend/sample/sampleSchool';
import { secondPhone, takeAccount } from '../../../testing/secondPhone';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { directorErrorText } from '../../api/directorApi';
import { NoConnectionError } from '../../core/errors';
import { directorAccess } from './directorAccess';
import { directorStatus } from './directorStatus';

/** The phone of a director, whose school has one class. */
async function directorsPhone() {
  const backend = testBackend();
  const { app, phone } = startServices(backend);
  const status = app.service(directorStatus);
  await status.load(); // makes the phone known to the backend
  const school = keepDirection(backend.data, firstAccount(backend.data));
  keepSchool(backend.data, 'teacher', sampleSchool({ classes: { CM1: 6 } }));
  const [attachment] = attachClasses(backend.data, school, 'teacher');
  // The entry starts with kind and attachment, by which #removeNames finds the copies of all
  // periods of one class.
  const results = (period = 'Composition 1') =>
    status.fetchAndKeep(school.id, `resultats|${attachment!.id}|${period}`, (api) =>
      api.fetchClassResults(attachment!.id, period),
    );
  const classes = () => status.fetchAndKeep(school.id, 'classes', (api) => api.fetchClasses());
  const shareNames = (accord: string | null) =>
    backend.data.transaction(() => backend.data.attachments.set(attachment!.id, { ...attachment!, accord }));
  // Keys read directeur_v1::device::school::entry, so dropping three parts leaves the entry, such
  // as classes or resultats|id|Composition 1.
  const kept = async () => {
    await status.settled();
    const keys = [...(await phone.texts.keys('directeur_v1::')), ...phone.preferences.keys('directeur_v1::')];
    return keys.map((key) => key.split('::').slice(3).join());
  };
  return { app, backend, phone, status, school, results, classes, shareNames, kept };
}

test('what was read online is kept with its date', async () => {
  const { phone, status, school, classes } = await directorsPhone();
  const { data, receivedAt } = await classes();
  // Were the date taken at reading instead of at receipt, the copy would now be an hour off.
  await phone.clock.advance(3_600_000);
  phone.offline = true;
  // fetchAndKeep does not fall back to the copy by itself; whoever calls it asks keptAnswer.
  await expect(classes()).rejects.toBeInstanceOf(NoConnectionError);
  expect(await status.keptAnswer(school.id, 'classes')).toEqual({ data, receivedAt, fromOfflineCopy: true });
  expect(await status.keptAnswer(school.id, 'rattachements')).toBeUndefined();
});

test('a phone that gets its account back learns who directs the school by now', async () => {
  const { app, backend, status, school } = await directorsPhone();
  // Starts the ten minutes in which refresh asks no more. The clock stands still here, so the
  // later refresh gets through because accountIsBack resets that time.
  await status.refresh();
  await secondPhone(backend, app);
  keepDirection(backend.data, school.account, { role: { ...school.role, nom: 'KONE Issa' } });
  await expect(status.fetchState()).rejects.toMatchObject({ code: 'SESSION_AILLEURS' });
  await takeAccount(app);
  // Nobody awaits the refresh that accountIsBack starts, hence the polling.
  await expect.poll(async () => (await status.keptState())?.data.directeur?.role?.nom).toBe('KONE Issa');
});

test('names that are no longer shared leave the phone', async () => {
  const { status, results, classes, shareNames, kept } = await directorsPhone();
  await Promise.all([classes(), results(), results('Composition 2')]);
  shareNames(null);
  // One answer without names clears the named copies of both periods; its own is kept, which
  // leaves one.
  await results();
  expect(await kept()).toEqual(expect.arrayContaining(['classes']));
  expect((await kept()).filter((entry) => entry.startsWith('resultats'))).toHaveLength(1);
  // The copy of the classes still marks this attachment as sharing, while the new state no longer
  // lists it.
  await status.refresh();
  expect(await kept()).not.toContain('classes');
});

test('what names nobody stays to be read offline', async () => {
  const { status, school, shareNames, results, kept } = await directorsPhone();
  shareNames(null);
  await results();
  // The attachment « other » is in no list of those that share, so what the copy holds decides
  // whether it stays.
  const journal = (enseignant: string | null) =>
    status.fetchAndKeep(school.id, 'journal|other|week', () => Promise.resolve({ statut: 'SOUMIS', enseignant }));
  await journal(null);
  await status.load();
  const entries = async () => (await kept()).map((entry) => entry.split('|')[0]!).toSorted();
  expect(await entries()).toEqual(['etat', 'journal', 'resultats']);
  // Replaces the copy under the same entry, now with a teacher's name in it.
  await journal('KONAN Yao');
  await status.load();
  expect(await entries()).toEqual(['etat', 'resultats']);
});

test('the end of the role or of the space empties the phone', async () => {
  const { app, backend, phone, status, school, classes, results, kept } = await directorsPhone();
  await classes();
  // The code lies in the preferences, not among the texts; it goes too because the purge sweeps
  // both by the same key prefix.
  await phone.preferences.setText(await status.directorCacheKey(school.id, 'code'), 'ABCD');
  // An answer that was under way when the role ended is not kept.
  const late = results();
  // The purge counter grows before anything is awaited, so the pending request finds it changed
  // and skips saving, though its caller still gets the data.
  await status.purgeCache();
  await late;
  expect(await kept()).toEqual(['etat']);

  // Puts a copy back, so that the refusal below has something to delete.
  await classes();
  backend.data.transaction(() => backend.data.establishments.delete(school.id));
  expect(await classes().catch(directorErrorText)).toMatch(/^Le rôle Directeur n'est pas/);
  expect(await kept()).toEqual(['etat']);
  backend.trouble.once(refusing(400, 'FONCTION_INACTIVE'), 'GET /directeur/etat');
  expect(await status.load()).toBeUndefined();
  // A closed space takes the state's copy as well, which the two purges before had spared, and
  // turns off the flag that the menu goes by.
  expect([await kept(), app.service(directorAccess).available.value]).toEqual([[], false]);
});
