/*
 * Checks where loads and edits end up when the backend, the phone's store or both cannot serve.
 * Each test opens a client on simulated surroundings, then switches `backend.reachable`,
 * `backend.answer` or the room in the database between calls. The steps depend on each other: what
 * an earlier load stored is what a later one falls back on. Results are judged by `fromLocalCopy`,
 * by the requests that the backend received and by what the client notes as missing.
 */
import { expect, test } from 'vitest';
import { openClient } from '../../../testing/openClient';
import { identity } from '../../../testing/openStore';
import { mainStoreFileName } from '../mainStore/mainStore';
import { changePupilLocally } from '../mainStore/pupilEdits';
import { createSchoolLocally } from '../mainStore/schoolEdits';
import { NoLocalCopy } from './apiClient';
import { addPupil, updatePupil } from './pupilEdits';
import { loadSchool, loadSchools } from './schoolData';

const school = (nom: string, pupils: object[] = []) => ({
  school_id: 'S1',
  nom,
  classes: [{ classroom_id: 'C1', niveau: 'CM2', eleves: pupils }],
  _snapshot_complet: true,
});
const success = (data: object) => ({ status: 'SUCCESS', data });

test('a load goes through the store: fresh, then the copy with its date, then nothing for what was never received', async () => {
  const pupil = { student_id: 'P1', nom: 'Koné', prenoms: 'Awa' };
  const { client, backend, clock } = openClient(({ path }) =>
    success(path.startsWith('/schools?') ? { ecoles: [{ school_id: 'S1' }] } : { ecole: school('EPP', [pupil]) }),
  );
  const fresh = await loadSchools(client);
  expect([fresh.fromLocalCopy, fresh.value[0]?.[1].classes[0]?.eleves]).toEqual([false, [pupil]]);

  const store = (await client.getMainStore())!;
  // Changes the stored copy alone: the backend still answers 'Koné', so 'Changé' below shows that
  // a load gives the value as reread from the store.
  await changePupilLocally(store, 'S1', 'C1', 'P1', { nom: 'Changé' });
  // The clock has not moved since the first load, so this is its date. The single school loaded a
  // minute later does not make the list's copy any newer.
  const [received] = [clock.now()];
  await clock.advance(60_000);
  expect((await loadSchool(client, 'S1')).value.classes[0]?.eleves[0]?.nom).toBe('Changé');

  backend.reachable = false;
  const copy = await loadSchools(client);
  expect([copy.fromLocalCopy, copy.localCopyDate]).toEqual([true, received]);
  await expect(loadSchool(client, 'S2')).rejects.toThrow(NoLocalCopy);

  // a school made here is not asked of the backend, which does not know it
  backend.reachable = true;
  const born = await createSchoolLocally(store, { nom: 'Neuve', annee_scolaire: '2026-2027' });
  expect(await loadSchool(client, born)).toMatchObject({ fromLocalCopy: true, value: { nom: 'Neuve' } });
});

test('what the backend sends when it cannot answer well', async () => {
  const { client, backend } = openClient(() => success({ ecole: school('EPP') }));
  await loadSchool(client, 'S1');
  // A class whose id is a number cannot be used as an answer. The copy stored just before is given
  // instead, and S2, which has none, fails as it does without a connection.
  backend.answer = () => success({ ecole: { ...school('Coupé'), classes: [{ classroom_id: 7 }] } });
  expect(await loadSchool(client, 'S1')).toMatchObject({ fromLocalCopy: true, value: { nom: 'EPP' } });
  await expect(loadSchool(client, 'S2')).rejects.toThrow(NoLocalCopy);
  // A refusal with its reason is no connection failure: it must reach the teacher although a copy
  // of S1 exists.
  backend.answer = () => ({ message: 'Cette école a été fermée.' });
  await expect(loadSchool(client, 'S1')).rejects.toThrow('Cette école a été fermée.');
});

test('an edit goes online only where the phone cannot keep it, and says why it is not saved', async () => {
  const { client, backend, databases, health } = openClient(() => success({ eleve: { student_id: 'P7' } }));
  const place = { schoolId: 'S1', classId: 'C1' };
  // Lays a file under the identity's own name before the client first opens its store. Its `meta`
  // table is empty, so the opening fails and edits have only the backend left.
  const foreign = await databases.open(await mainStoreFileName(identity));
  await foreign.execute('CREATE TABLE meta (cle, valeur)');
  await foreign.execute('PRAGMA user_version = 2');
  expect(await addPupil(client, place, { nom: 'Koné', prenoms: 'Awa' })).toEqual({ student_id: 'P7' });
  expect(backend.requests.map(({ path, body }) => [path, body])).toEqual([
    ['/classes/C1/students', { school_id: 'S1', nom: 'Koné', prenoms: 'Awa' }],
  ]);
  expect(String(health.failures[0])).toMatch('autre identite');
  backend.reachable = false;
  const edit = () => updatePupil(client, place, 'P7', { nom: 'B' });
  await expect(edit()).rejects.toThrow('Enregistrement sur le téléphone impossible pour le moment.');
  // The same failed opening now gets the text for a full phone, and is noted as missing.
  health.isFull = true;
  await expect(edit()).rejects.toThrow('La mémoire du téléphone est pleine.');
  await expect(loadSchool(client, 'S1')).rejects.toThrow('La mémoire du téléphone est pleine.');
  expect(client.missing.has()).toBe(true); // told on the screen
});

test('a phone that fills up while the store is open works on with the backend alone, until there is room', async () => {
  const pupil = { student_id: 'P1', nom: 'Koné', prenoms: 'Awa' };
  const tree = school('EPP', [pupil]);
  const { client, backend } = openClient(({ method, path }) => {
    if (method === 'POST') return success({ eleve: { student_id: 'P7' } });
    return success(path.startsWith('/schools?') ? { ecoles: [{ school_id: 'S1' }] } : { ecole: tree });
  });
  await loadSchools(client);
  const store = (await client.getMainStore())!;
  const change = () => updatePupil(client, { schoolId: 'S1', classId: 'C1' }, 'P1', { nom: 'É'.repeat(20_000) });
  // SQLite does not lower this limit below the present size, so the file merely stops growing. The
  // name of 20,000 letters, two bytes each, then finds no room.
  await store.db.execute('PRAGMA max_page_count = 1');

  backend.reachable = false;
  await expect(change()).rejects.toThrow("La mémoire du téléphone est pleine. Libérez de l'espace");
  // The failed edit must leave no operation behind, or it would be sent later although the teacher
  // was told that it failed.
  expect(await store.db.query('SELECT 1 FROM operations')).toEqual([]);
  expect(await loadSchools(client)).toMatchObject({ fromLocalCopy: true });
  backend.reachable = true;
  await change();
  expect(backend.requests.at(-1)).toMatchObject({ method: 'POST', path: '/classes/C1/students/P1' });
  expect(client.missing.has()).toBe(true);

  // sixty pupils were imported: the copy does not know them
  tree.classes[0]!.eleves = Array.from({ length: 60 }, (_, at) => ({
    ...pupil,
    student_id: `P${at}`,
    nom: 'N'.repeat(500),
  }));
  const shown = await loadSchools(client);
  expect([shown.fromLocalCopy, shown.value[0]![1].classes[0]!.eleves.length]).toEqual([false, 60]);
  expect(client.missing.has()).toBe(true);
  // With room again, the next load is saved whole, and that is what clears the note of what was
  // missing.
  await store.db.execute('PRAGMA max_page_count = 1000000');
  await loadSchools(client);
  expect(client.missing.has()).toBe(false);
});
