/*
 * Plays one teacher's edits through a simulated phone and reads the results at the backend. The
 * first part saves a mark twice, erases another and writes a comment, each with the value then on
 * the screen, and expects an empty queue after the sync. The second part enters a mark with a
 * `seen` value that belongs to another pupil, and expects it to be held back.
 */
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../testing/phoneWithClass';
import { eraseMark, saveComment, saveMark } from './markEdits';

test('what replaces the value that stood on the screen is no conflict, also where the phone never received it', async () => {
  const { app, backend, place, pupils } = await phoneWithClass();
  const [seenPupil, otherPupil] = pupils.map(({ student_id }) => student_id) as [string, string];
  const ids = { school_id: place.schoolId, classroom_id: place.classId, annee_scolaire: place.schoolYear };
  // Reads the backend's record rather than the phone's, and gives undefined where no mark is left,
  // which is how the erasure shows below.
  const markOf = (student_id: string, discipline: string) => {
    const found = backend.data.marks.where(
      ({ record }) =>
        record?.student_id === student_id &&
        record.type_evaluation === 'Composition 1' &&
        record.discipline === discipline,
    );
    return found[0]?.record?.note_obtenue;
  };
  // `seen` comes from the first pupil whichever pupil is passed, so it is wrong on purpose for the
  // other one.
  const dictation = (student_id: string) => ({
    ...{ ...ids, student_id, type_evaluation: 'Composition 1', discipline: 'Dictee' },
    seen: markOf(seenPupil, 'Dictee'),
  });
  expect(markOf(otherPupil, 'Dictee')).not.toBe(markOf(seenPupil, 'Dictee'));

  const mark = { niveau: 'CM1', bareme: 20, note_obtenue: 3 };
  await saveMark(app.api, { ...dictation(seenPupil), ...mark });
  await saveMark(app.api, { ...dictation(seenPupil), ...mark, note_obtenue: 4 });
  const mathematics = { discipline: 'Mathematiques', seen: markOf(seenPupil, 'Mathematiques') };
  // `mathematics` is spread last, so that its discipline and `seen` replace those of the
  // dictation.
  await eraseMark(app.api, { ...dictation(seenPupil), ...mathematics });
  const [written] = backend.data.appreciations.where(({ record }) => record.student_id === seenPupil);
  const comment = { ...ids, student_id: seenPupil, texte: 'Bien', seenText: written!.record.texte ?? '' };
  await saveComment(app.api, comment);
  await app.sync.requestSync();
  expect(app.sync.status.value).toMatchObject({ pendingCount: 0 });
  expect([markOf(seenPupil, 'Dictee'), markOf(seenPupil, 'Mathematiques')]).toEqual([4, undefined]);

  // another phone has changed it since
  await saveMark(app.api, { ...dictation(otherPupil), ...mark });
  // `seen` was read after the first sync, so it is 4 here, the first pupil's new mark. The other
  // pupil's mark is different, and the change stays queued as blocked.
  await app.sync.requestSync();
  expect(app.sync.status.value).toMatchObject({ pendingCount: 1, blockedCount: 1 });
});
