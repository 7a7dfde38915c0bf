import { expect, test } from 'vitest';
import { unreachable } from '../../backend/http/trouble';
import { phoneWithClass } from '../../testing/phoneWithClass';
import { startServices } from '../../testing/startServices';
import { saveMark } from '../data/client/markEdits';
import { refreshClassMarks } from '../data/client/schoolData';
import { classHub } from '../features/schools';
import { watchStore } from './storeReplaced';

test.each<[string, string | undefined, readable: number]>([
  ['a page of the pupils', 'eleves', 1],
  ['a page of the marks', 'notes', 1],
  ['the whole file', undefined, 0],
])('%s is damaged: the backend fills another file, and what was not sent is sent', async (_, table, readable) => {
  const { app, backend, kept, place, pupils } = await phoneWithClass({ pupils: 60 });
  const { schoolId: school_id, classId: classroom_id, schoolYear: annee_scolaire } = place;
  const loadMarks = (of: typeof app) => refreshClassMarks(of.api, school_id, classroom_id, annee_scolaire);
  await loadMarks(app);
  const sent = backend.trouble.begin(unreachable, 'POST /sync/operations');
  const { student_id } = pupils.at(-1)!;
  const mark = { student_id, type_evaluation: 'Composition 1', discipline: 'Dictee', note_obtenue: 3.25, bareme: 20 };
  await saveMark(app.api, { school_id, classroom_id, annee_scolaire, niveau: 'CM1', ...mark });
  const name = (await app.api.getMainStore())!.fileName;

  const databases = kept.databases.restart();
  await databases.damage(name, table);
  sent();
  const { app: again } = startServices(backend, { ...kept, databases });
  watchStore(again);
  const hub = again.service(classHub);
  await hub.load();
  await loadMarks(again);
  await expect
    .poll(() => again.navigator.messages.current.value?.text)
    .toMatch(/vérifiez ensuite vos dernières saisies/);
  await expect.poll(() => hub.state.value.classes?.entries[0]?.record.eleves.length).toBe(60);
  expect(await databases.list()).toEqual([name, name.replace('.db', '.2.db')]);
  await again.sync.requestSync();
  expect(backend.data.marks.all().filter(({ record }) => record?.note_obtenue === 3.25)).toHaveLength(readable);

  // the next start opens the new file, and has nothing to tell
  backend.trouble.begin(unreachable);
  const { app: last } = startServices(backend, { ...kept, databases: databases.restart() });
  expect((await last.service(classHub).classes()).entries[0]?.record.eleves).toHaveLength(60);
  expect(last.api.storeReplaced.value).toBe(false);
});
