/*
 * Makes a school, two classes and a pupil on an offline phone, then checks how `sendAndNameUnsent`
 * groups what stayed behind.
 */
import { expect, test } from 'vitest';
import { startServices } from '../../testing/startServices';
import { testBackend } from '../../testing/testBackend';
import { addPupil } from './client/pupilEdits';
import { createClass, createSchool } from './client/schoolEdits';
import { sendAndNameUnsent } from './unsentWork';

test('what could not be sent is named with its own class', async () => {
  const { app, phone } = startServices(testBackend());
  // Set before the first edit, so that nothing leaves the queue.
  phone.offline = true;
  const year = { annee_scolaire: '2026-2027' };
  const { school_id: schoolId } = await createSchool(app.api, { nom: 'EPP 1', ...year });
  await createClass(app.api, schoolId, { nom: 'CM1 A', niveau: 'CM1', ...year });
  const { classroom_id: classId } = await createClass(app.api, schoolId, { nom: 'CM2 A', niveau: 'CM2', ...year });
  await addPupil(app.api, { schoolId, classId }, { nom: 'Koné', prenoms: 'Awa' });
  // Groups follow their oldest operation; the school belongs to no class, hence no brackets.
  expect(await sendAndNameUnsent(app)).toEqual(['1 école', '1 classe (CM1 A)', '1 classe, 1 élève (CM2 A)']);
});
