/*
 * Puts every pupil of a sample class into the backend twice, clears the doubles through the screen
 * and then reads the backend after a sync. The two versions of a pupil each lack something, so the
 * test shows both which record stays and what it takes over from the one put away.
 */
import { expect, test } from 'vitest';
import { openWithClass } from '../../../../testing/openWithClass';
import { firstVersion } from '../../../../backend/data/records';
import { classHub, openClassDetail } from '../../schools';

test('pupils typed on one phone and imported on the other are put away once, those with marks stay', async () => {
  const phone = await openWithClass();
  const { app, backend, sample, screen, tap } = phone;
  const { data } = backend;
  // New identifiers, no `matricule`, but contacts and date of birth are kept.
  const copies = sample.pupils.map((pupil) => ({ ...pupil, matricule: '', student_id: `${pupil.student_id}-2` }));
  // Keeps the identifiers of the sample, so these replace its records; their date of birth is
  // blank.
  const typed = sample.pupils.map((pupil) => ({ ...pupil, matricule: '', contacts: '', date_naissance: '' }));
  data.transaction(() => {
    for (const pupil of [...copies, ...typed]) data.pupils.set(pupil.student_id, firstVersion(pupil));
  });
  // The hub has to read the backend again, or its entry would not know the added pupils.
  await app.service(classHub).load();
  const [entry] = (await app.service(classHub).classes()).entries;
  // Not awaited: the test goes on while the screen is open.
  void openClassDetail(app, entry!);
  await screen.findByText('3 noms figurent deux fois dans cette classe.');
  await tap('Ranger les doublons');
  await screen.findByText('Ranger 3 doublons ?');
  await tap('Ranger');
  await phone.told('3 doublons dans la corbeille.');
  await app.sync.requestSync();
  // Doubles put away remain in the data as inactive records, so they are left out here.
  const present = () => data.pupils.where(({ record }) => record.active).map(({ record }) => record);
  expect(new Set(present().map(({ student_id }) => student_id))).toEqual(
    new Set(sample.pupils.map(({ student_id }) => student_id)),
  );
  // The records that stay were typed without a date, so these dates can only have come from the
  // copies.
  expect(present().map(({ date_naissance }) => date_naissance)).toEqual(
    sample.pupils.map(({ date_naissance }) => date_naissance),
  );
  expect(screen.queryByText(/figurent deux fois/)).toBeNull();
});
