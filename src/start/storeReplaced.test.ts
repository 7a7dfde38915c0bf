/*
 * Damages a phone's database between two starts and checks what the teacher keeps. Each test fills
 * a phone with `phoneWithClass`, damages a page or the whole file, and starts the services again
 * on the same kept storage and backend. The cases differ in what is damaged, in whether the
 * backend can be reached, and in whether a second file has room.
 */
import { expect, test } from 'vitest';
import { unreachable } from '../../backend/http/trouble';
import { phoneWithClass } from '../../testing/phoneWithClass';
import { startServices } from '../../testing/startServices';
import { saveMark } from '../data/client/markEdits';
import { addPupil } from '../data/client/pupilEdits';
import { refreshClassMarks } from '../data/client/schoolData';
import { createClass } from '../data/client/schoolEdits';
import { classHub } from '../features/schools';
import { watchStore } from './storeReplaced';

// `readable` is how many unsent marks can still be taken out of the damaged file: the one mark
// where a single page is hurt, none where the whole file is.
test.each<[string, string | undefined, readable: number]>([
  ['a page of the pupils', 'eleves', 1],
  ['a page of the marks', 'notes', 1],
  ['a page of the queue', 'operations', 1],
  ['the whole file', undefined, 0],
])('%s is damaged: the backend fills another file, and what was not sent is sent', async (_, table, readable) => {
  const { app, backend, kept, place, pupils } = await phoneWithClass({ pupils: 60 });
  const { schoolId: school_id, classId: classroom_id, schoolYear: annee_scolaire } = place;
  const loadMarks = (of: typeof app) => refreshClassMarks(of.api, school_id, classroom_id, annee_scolaire);
  await loadMarks(app);
  // Only the sending fails, so the mark stays in the queue while classes and marks can still be
  // loaded.
  const sent = backend.trouble.begin(unreachable, 'POST /sync/operations');
  const { student_id } = pupils.at(-1)!;
  const mark = { student_id, type_evaluation: 'Composition 1', discipline: 'Dictee', note_obtenue: 3.25, bareme: 20 };
  await saveMark(app.api, { school_id, classroom_id, annee_scolaire, niveau: 'CM1', ...mark });
  const name = (await app.api.getMainStore())!.fileName;

  // The databases are reopened as after a restart; the damage is done before any service reads
  // them.
  const databases = kept.databases.restart();
  await databases.damage(name, table);
  // Ends the trouble: from here the queue can be sent.
  sent();
  const { app: again } = startServices(backend, { ...kept, databases });
  // Watching starts before the first load, which may be what finds the damage.
  watchStore(again);
  again.sync.start();
  const hub = again.service(classHub);
  await hub.load();
  await loadMarks(again);
  await expect
    .poll(() => again.navigator.messages.current.value?.text)
    .toMatch(/vérifiez ensuite vos dernières saisies/);
  await expect.poll(() => hub.state.value.classes?.entries[0]?.record.eleves.length).toBe(60);
  // The new file stands beside the damaged one, which is not deleted: `x.db` is followed by
  // `x.2.db`.
  expect(await databases.list()).toEqual([name, name.replace('.db', '.2.db')]);
  // The odd value 3.25 tells this mark from those that the backend already had.
  await expect
    .poll(() => backend.data.marks.all().filter(({ record }) => record?.note_obtenue === 3.25))
    .toHaveLength(readable);

  await hub.load(); // after the one that fills the new file
  // the next start opens the new file, and has nothing to tell
  backend.trouble.begin(unreachable);
  // Nothing can be fetched now, so the 60 pupils can come only from the new file.
  const { app: last } = startServices(backend, { ...kept, databases: databases.restart() });
  expect((await last.service(classHub).classes()).entries[0]?.record.eleves).toHaveLength(60);
  expect(last.api.storeReplaced.value).toBe(false);
});

// `listed` is the number of pupils shown before the network is back. A damaged page of pupils
// gives no list at all rather than a shorter one.
test.each<[string, number | undefined]>([
  ['operations', 60],
  ['notes', 60],
  ['eleves', undefined], // who misses some would type them again
])(
  'without network too, marks can be typed where a page of %s is damaged, and no list lacks pupils',
  async (table, listed) => {
    const { app, backend, kept, place, pupils } = await phoneWithClass({ pupils: 60 });
    const { schoolId: school_id, classId: classroom_id, schoolYear: annee_scolaire } = place;
    await refreshClassMarks(app.api, school_id, classroom_id, annee_scolaire);
    // Enters the same mark for all the pupils at once, so many writes meet the damaged store
    // together.
    const enter = ({ api }: typeof app, note_obtenue: number) =>
      Promise.all(
        pupils.map(({ student_id }) => {
          const mark = { student_id, type_evaluation: 'Composition 1', discipline: 'Dictee', note_obtenue, bareme: 20 };
          return saveMark(api, { school_id, classroom_id, annee_scolaire, niveau: 'CM1', ...mark });
        }),
      );
    const offline = backend.trouble.begin(unreachable);
    // These marks stay in the queue, since the backend is out of reach.
    await enter(app, 3.25);
    const databases = kept.databases.restart();
    await databases.damage((await app.api.getMainStore())!.fileName, table);

    const { app: again, phone } = startServices(backend, { ...kept, databases });
    // Repeated numbers could give new entries the identifiers of earlier ones.
    phone.random.bytes(10_000); // after a restart it would draw the same numbers again
    const hub = again.service(classHub);
    await hub.load();
    const shown = () => hub.state.value.classes?.entries[0]?.record.eleves.length;
    expect(shown()).toBe(listed);
    // The same evaluation again with another mark: 4.25 must be what the backend ends with, for
    // each of the 60.
    await enter(again, 4.25);
    offline();
    await phone.clock.advance(60_000); // it asks again whether the backend is there
    await again.sync.requestSync();
    await hub.load();
    // With the network back the list is whole, also where it was withheld before.
    expect(shown()).toBe(60);
    expect(backend.data.marks.all().filter(({ record }) => record?.note_obtenue === 4.25)).toHaveLength(60);
  },
);

// The pupil goes into a new, empty class, while the damaged page holds pupils of the first one.
test.each([true, false])('a pupil is added once, whatever else is damaged (network: %s)', async (hasNetwork) => {
  const { app, backend, kept, place } = await phoneWithClass({ pupils: 60 });
  const { schoolId, schoolYear: annee_scolaire } = place;
  const { classroom_id } = await createClass(app.api, schoolId, { nom: 'CE1 A', niveau: 'CE1', annee_scolaire });
  const databases = kept.databases.restart();
  await databases.damage((await app.api.getMainStore())!.fileName, 'eleves'); // those of the other class
  // Begun after the class was created, so only the second start is without network.
  if (!hasNetwork) backend.trouble.begin(unreachable);
  const { app: again, phone } = startServices(backend, { ...kept, databases });
  const { api } = again;
  phone.random.bytes(10_000); // after a restart it would draw the same numbers again
  await addPupil(api, { schoolId, classId: classroom_id }, { nom: 'YAO', prenoms: 'Aya' });
  const { db } = (await api.getMainStore())!;
  // One row means that the addition was neither lost nor queued a second time.
  expect(await db.query("SELECT 1 FROM operations WHERE type = 'creer_eleve'")).toHaveLength(1);
});

// The second file cannot be filled here, so the first must go on serving.
test('a phone that has no room for another file goes on with the damaged one', async () => {
  const { app, backend, kept, place } = await phoneWithClass({ pupils: 60 });
  const { schoolId, classId, schoolYear } = place;
  await refreshClassMarks(app.api, schoolId, classId, schoolYear);
  const name = (await app.api.getMainStore())!.fileName;
  const databases = kept.databases.restart();
  await databases.damage(name, 'notes');
  // Every file but the first is opened with a limit that leaves it no room.
  const open: typeof databases.open = async (file, options) => {
    const db = await databases.open(file, options);
    // SQLite refuses to grow a database past this number of pages and reports it as full, like a
    // phone without space.
    if (file !== name) await db.execute('PRAGMA max_page_count = 1');
    return db;
  };
  const { app: again } = startServices(backend, { ...kept, databases: { ...databases, open } });
  const marks = await refreshClassMarks(again.api, schoolId, classId, schoolYear);
  // The damaged page holds marks, yet the list is complete because it comes from the backend's
  // answer.
  expect(marks.value.notes.length).toBeGreaterThan(1000); // as the backend gave them
  const hub = again.service(classHub);
  await hub.load();
  expect(hub.state.value.classes?.entries[0]?.record.eleves).toHaveLength(60);
  // The attempt leaves no second file behind.
  expect(await databases.list()).toEqual([name]);
});
