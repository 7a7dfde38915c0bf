/*
 * Checks that losing part of the queue table costs nothing that was typed. With the backend out of
 * reach, the test makes and changes a school, a class, pupils, marks and an appreciation, damages
 * the operations table, then starts the services again on the same databases. After two requests
 * to sync, nothing may be pending and the backend must hold what was entered last.
 */
import { expect, test } from 'vitest';
import { unreachable } from '../../../backend/http/trouble';
import { phoneWithClass } from '../../../testing/phoneWithClass';
import { startServices } from '../../../testing/startServices';
import { eraseMark, saveComment, saveMark } from '../client/markEdits';
import { archivePupil, updatePupil } from '../client/pupilEdits';
import { updateClass } from '../client/schoolEdits';
import { createPupilLocally } from './pupilEdits';
import { createClassLocally, createSchoolLocally } from './schoolEdits';

test('a damaged page of the queue takes nothing with it: all that was typed reaches the backend', async () => {
  const { app, backend, kept, phone, place, pupils } = await phoneWithClass({ pupils: 60, keeps: () => false });
  phone.random.bytes(10_000); // the sample was drawn from the same numbers
  const { schoolId: school_id, classId: classroom_id, schoolYear: annee_scolaire } = place;
  const reachable = backend.trouble.begin(unreachable);
  const store = (await app.api.getMainStore())!;

  const school = await createSchoolLocally(store, { nom: 'EPP Neuve', annee_scolaire });
  const schoolClass = await createClassLocally(store, school, { nom: 'CE1 N', niveau: 'CE1', annee_scolaire });
  const totals = { baremes_personnalises: { base_moyenne: 20 } } as const;
  // This gives the new class two operations, a creation and a change, and both must be made again
  // in that order.
  await updateClass(app.api, { schoolId: school, classId: schoolClass }, totals);
  const born = await createPupilLocally(store, school, schoolClass, { nom: 'Né', prenoms: 'Ici' });
  const [renamed, gone, erased] = pupils.map(({ student_id }) => student_id) as [string, string, string];
  await updatePupil(app.api, place, renamed, { contacts: '0707' });
  // as one that was made and changed here, and whose creation alone has arrived
  await store.db.execute("UPDATE eleves SET etat_local = 'nouveau' WHERE student_id = ?", [renamed]);
  await archivePupil(app.api, place, gone);
  const at = { school_id, classroom_id, annee_scolaire, type_evaluation: 'Composition 1', discipline: 'Dictee' };
  // Two rounds over 60 pupils leave 4 as the latest mark in the rows, so a queue made from the
  // rows has to send only that one and not the 3 before it.
  for (const note_obtenue of [3, 4])
    for (const { student_id } of pupils)
      await saveMark(app.api, { ...at, student_id, niveau: 'CM1', bareme: 20, note_obtenue });
  await eraseMark(app.api, { ...at, student_id: erased });
  await saveComment(app.api, {
    school_id: school,
    classroom_id: schoolClass,
    student_id: born,
    annee_scolaire,
    texte: 'Bien',
  });

  const databases = kept.databases.restart();
  await databases.damage(store.fileName, 'operations');
  reachable();
  const { app: again } = startServices(backend, { ...kept, databases });
  await again.sync.requestSync();
  // The replacement is awaited before the next sync, so that the count of pending changes is read
  // from the new store.
  await expect.poll(() => again.api.storeReplaced.value).toBe(true);
  await again.sync.requestSync();
  expect(again.sync.status.value).toMatchObject({ pendingCount: 0 });

  const { data } = backend;
  expect(data.classes.get(schoolClass)?.record).toMatchObject({ nom: 'CE1 N', ...totals });
  expect(data.pupils.get(born)?.record).toMatchObject({ nom: 'Né', classroom_id: schoolClass });
  expect(data.pupils.get(renamed)?.record.contacts).toBe('0707');
  expect(data.pupils.get(gone)?.record.active).toBe(false);
  const marks = data.marks
    .where(({ key }) => key.endsWith('|Composition 1|Dictee'))
    .map(({ record }) => record?.note_obtenue);
  // A mark still at 3 would make this count too low: 60 pupils less the erased one must give
  // exactly 59.
  expect(marks.filter((mark) => mark === 4)).toHaveLength(59);
  expect(marks).toHaveLength(60); // one is erased
  expect(data.appreciations.all().map(({ record }) => record.texte)).toContain('Bien');
});
