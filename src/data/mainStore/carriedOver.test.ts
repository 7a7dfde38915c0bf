/*
 * Plays changes made on two phones to the same pupil or mark, both starting from the same state of
 * one test backend. A test edits on `other` and on `app`, then calls `sendAfterOther`, so that the
 * edits of `app` arrive at a record that has already changed. What cannot be joined comes back as
 * blocked operations. The pupil tests answer these with `keepLocalVersion` or `keepServerVersion`
 * and send again, since a decision reaches the backend only with a later send.
 */
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../testing/phoneWithClass';
import { secondPhone, takeAccount } from '../../../testing/secondPhone';
import { saveMark } from '../client/markEdits';
import { archivePupil, updatePupil } from '../client/pupilEdits';
import { refreshClassMarks } from '../client/schoolData';
import { updateClass } from '../client/schoolEdits';
import type { PupilFields } from '../records';
import { keepLocalVersion, keepServerVersion } from './decisions';
import { selectBlockedOperations } from './queue';
import { readStoreSnapshot } from './reading';

/** A class on two phones; this one has the account again once the other has done its part. */
async function twoPhones() {
  const { app, backend, place, pupils } = await phoneWithClass({ pupils: 1 });
  const { schoolId, classId, schoolYear } = place;
  const other = await secondPhone(backend, app);
  // Both take the class and its marks before any edit, so that later differences come from the
  // edits alone.
  for (const phone of [app, other]) {
    await takeAccount(phone);
    await refreshClassMarks(phone.api, schoolId, classId, schoolYear);
  }
  const { student_id } = pupils[0]!;
  const store = (await app.api.getMainStore())!;
  // Looked up anew at each call, whereas `seen` and `total` below keep the values from before any
  // change.
  const marked = () => backend.data.marks.where(({ key }) => key.endsWith('|Composition 1|Dictee'))[0]!.record!;
  const { note_obtenue: seen, bareme: total, ...mark } = marked();
  return {
    ...{ app, other, store, seen, total },
    /** On a total of its own, or with another mark. */
    changeMark: async (phone: typeof app, { note_obtenue = seen, bareme = total }) => {
      const baremes_personnalises = { compositions: { Dictee: bareme } };
      // A total belongs to the class, so it is changed there before the mark is saved with it.
      if (bareme !== total) await updateClass(phone.api, place, { baremes_personnalises });
      await saveMark(phone.api, { ...mark, school_id: schoolId, note_obtenue, bareme, seen });
    },
    markThere: () => [marked().note_obtenue, marked().bareme],
    edit: (phone: typeof app, fields: PupilFields) => updatePupil(phone.api, place, student_id, fields),
    archive: (phone: typeof app) => archivePupil(phone.api, place, student_id),
    there: () => backend.data.pupils.get(student_id)!.record,
    isInClass: async () => (await readStoreSnapshot(store, schoolId))!.classes[0]!.eleves.length === 1,
    /** What is asked, once the other phone has sent before this one. */
    sendAfterOther: async () => {
      // The order makes the case: `other` must have sent before `app` does, or `app` would meet an
      // unchanged record.
      for (const phone of [other, app]) {
        await takeAccount(phone);
        await phone.sync.requestSync();
      }
      return selectBlockedOperations(store);
    },
  };
}

test('what the other phone changed is not written over by a change that follows another one', async () => {
  const { app, other, store, edit, there, sendAfterOther } = await twoPhones();
  await edit(other, { contacts: '0909', matricule: 'là' });
  await edit(app, { nom_parent: 'Konan' });
  await edit(app, { sexe: 'F' });
  await edit(app, { contacts: '0101' });
  await edit(app, { matricule: 'ici' });
  // Two members clash, `contacts` and `matricule`, but one question comes at a time: the second
  // appears after the first is decided and sent.
  const [contacts, ...others] = await sendAfterOther();
  expect(JSON.parse(contacts!.donnees)).toMatchObject({ champs: { contacts: '0101' } });
  expect(others).toEqual([]);
  // The parent's name and the sex were changed on this phone alone, so they arrive although a
  // later change is blocked.
  expect(there()).toMatchObject({ nom_parent: 'Konan', sexe: 'F', contacts: '0909', matricule: 'là' });

  await keepLocalVersion(store, contacts!.op_id);
  const [matricule] = await sendAfterOther();
  expect(there()).toMatchObject({ contacts: '0101', matricule: 'là' });
  await keepServerVersion(store, matricule!.op_id);
  expect(await sendAfterOther()).toEqual([]);
  expect(there()).toMatchObject({ nom_parent: 'Konan', contacts: '0101', matricule: 'là' });
});

test('a pupil deleted on the other phone stays deleted once that is chosen, however many changes wait here', async () => {
  const { app, other, store, edit, archive, there, isInClass, sendAfterOther } = await twoPhones();
  await archive(other);
  await edit(app, { contacts: '0101' });
  await edit(app, { nom: 'KONÉ' });
  const [asked] = await sendAfterOther();
  await keepServerVersion(store, asked!.op_id);
  // The choice takes the pupil out of the class on this phone at once, before anything more is
  // sent.
  expect(await isInClass()).toBe(false);
  // Two edits were waiting and one question was answered: the other edit must neither ask again
  // nor bring the pupil back.
  expect(await sendAfterOther()).toEqual([]);
  expect([there().active, await isInClass()]).toEqual([false, false]);
});

// Mark and total are joined when each phone changed a different one: 8 here and 30 there give 8
// out of 30. A mark of 18 does not fit a total of 15, so that is asked.
test.each([
  ['the mark here, its total there', { note_obtenue: 8 }, { bareme: 30 }, [8, 30]],
  ['its total here, the mark there', { bareme: 30 }, { note_obtenue: 8 }, [8, 30]],
  ['the mark here, above its total there', { note_obtenue: 18 }, { bareme: 15 }, 'asked'],
  ['the mark on both', { note_obtenue: 8 }, { note_obtenue: 7 }, 'asked'],
])('another phone has changed the mark too: %s', async (_, here, there, joined) => {
  const { app, other, seen, changeMark, markThere, sendAfterOther } = await twoPhones();
  // The third case lowers the total to 15 while the other phone's mark stays as it was, so that
  // mark has to fit below it.
  expect(seen).toBeLessThan(15);
  await changeMark(other, there);
  await changeMark(app, here);
  const asked = await sendAfterOther();
  expect(asked.length > 0 ? 'asked' : markThere()).toEqual(joined);
});
