/*
 * Follows edits on a phone whose store opens and can be read but takes no more writes. An edit
 * then goes straight to the backend, unless an older change of the same record still waits on the
 * phone. Each test fills the phone at a chosen moment, and some make room again, to check that
 * queued changes, direct edits and downloaded answers do not undo one another. What the phone
 * lacks stays noted until an answer that includes it has been saved.
 */
import { expect, test, vi } from 'vitest';
import { phoneWithClass } from '../../../testing/phoneWithClass';
import { startServices } from '../../../testing/startServices';
import { SqlError, SQLITE_FULL } from '../../core/errors';
import { networkErrorMessage } from '../../core/failureMessages';
import type { EnteredMark } from '../mainStore/markEdits';
import { readClassMarks } from '../mainStore/reading';
import { eraseMark, restoreMark, saveMark } from './markEdits';
import { addPupil, archivePupil, updatePupil } from './pupilEdits';
import { fetchSchool, hasRecentSchools, loadSchools, refreshClassMarks } from './schoolData';

/** `fill`: nothing more can be written until what it answers is called. */
async function phoneOnItsWayToBeFull() {
  const opened = await phoneWithClass();
  const { app, backend, place, pupils } = opened;
  const store = (await app.api.getMainStore())!;
  const [{ student_id }] = pupils as [(typeof pupils)[0]];
  // Reads the mark in the backend's own data, so it shows what really arrived there, whatever the
  // phone holds.
  const stands = () =>
    backend.data.marks.where(
      ({ record }) =>
        record?.student_id === student_id &&
        record.type_evaluation === 'Composition 1' &&
        record.discipline === 'Dictee',
    )[0]?.record?.note_obtenue;
  const mark: EnteredMark = {
    ...{ school_id: place.schoolId, classroom_id: place.classId, annee_scolaire: place.schoolYear, student_id },
    ...{ niveau: 'CM1', type_evaluation: 'Composition 1', discipline: 'Dictee', bareme: 20 },
    ...{ note_obtenue: stands()!, seen: stands() },
  };
  const fill = () => {
    const full = new SqlError('database or disk is full', SQLITE_FULL);
    // Only `transaction` fails, with the error of a full disk; reading goes on. The function given
    // back lifts this.
    const writing = vi.spyOn(store.db, 'transaction').mockRejectedValue(full);
    return () => writing.mockRestore();
  };
  return { ...opened, mark, stands, fill };
}

test('on a full phone what waits is not passed by a correction, lies over every answer, and is missed after a restart', async () => {
  const { app, backend, phone, kept, place, pupils, mark, stands, fill } = await phoneOnItsWayToBeFull();
  const before = mark.note_obtenue;
  phone.offline = true;
  await saveMark(app.api, { ...mark, note_obtenue: 12.5 });
  const { student_id } = await addPupil(app.api, place, { nom: 'NOUVEAU', prenoms: 'Awa' });
  await archivePupil(app.api, place, pupils[1]!.student_id);
  const makeRoom = fill();
  phone.offline = false;
  // The probe keeps its answer for a while, so the client could still take the backend for
  // unreachable.
  app.api.around.probe.forgetBackendProbe();

  // The 12.5 still waits in the queue. Sent online now, the correction would be overwritten when
  // the 12.5 follows, so it is refused with the text for a full phone.
  const putBack = () => saveMark(app.api, { ...mark, note_obtenue: before, seen: 12.5 });
  expect(networkErrorMessage(await putBack().catch((failure: unknown) => failure))).toMatch(
    /^La mémoire du téléphone est pleine/,
  );
  const listed = async () => {
    const { value, fromLocalCopy } = await loadSchools(app.api);
    expect(fromLocalCopy).toBe(false);
    return value[0]![1].classes[0]!.eleves.map((pupil) => pupil.student_id);
  };
  // The backend knows neither the new pupil nor the archiving yet. The answer finds no room, so
  // the waiting changes are laid over it: the second pupil is gone and the new one comes last.
  expect(await listed()).toEqual([pupils[0]!.student_id, pupils[2]!.student_id, student_id]);

  // Starts again on the same kept data: what was missing must still be known, and the list must
  // not pass for recent.
  const restarted = startServices(backend, kept).app;
  expect([restarted.api.missing.has('ecole'), await hasRecentSchools(restarted)]).toEqual([true, false]);

  makeRoom();
  await putBack();
  await app.sync.requestSync();
  expect([stands(), await listed(), app.api.missing.has()]).toEqual([
    before,
    [pupils[0]!.student_id, pupils[2]!.student_id, student_id],
    false,
  ]);
});

test('who was put away at the backend alone gets no rank here, until an answer that knows it finds room', async () => {
  const { app, place, pupils, mark, fill } = await phoneOnItsWayToBeFull();
  await refreshClassMarks(app.api, place.schoolId, place.classId, place.schoolYear);
  const store = (await app.api.getMainStore())!;
  const isComplete = async () =>
    (await readClassMarks(store, place.classId, place.schoolId, mark.annee_scolaire)).notes_completes;
  expect(await isComplete()).toBe(true);

  // the edit falls between an older question and the saving of its answer
  const { get } = app.api;
  // Archives the pupil after the answer was given but before it is saved. The phone is full just
  // for the edit, which therefore goes to the backend alone, while the older answer can still be
  // stored.
  const asked = vi.spyOn(app.api, 'get').mockImplementation(async (...request) => {
    const answer = await get(...request);
    if (!request[0].startsWith('/schools/')) return answer;
    const makeRoom = fill();
    await archivePupil(app.api, place, pupils[1]!.student_id);
    makeRoom();
    return answer;
  });
  await loadSchools(app.api);
  asked.mockRestore();
  // The saved answer was asked for before the archiving, so it must not clear the note; the next
  // load, asked for afterwards, may.
  expect([app.api.missing.has('ecole'), await isComplete()]).toEqual([true, false]);
  await loadSchools(app.api);
  expect([app.api.missing.has(), await isComplete()]).toEqual([false, true]);
});

test('a name corrected at the backend alone is put back there too, though the phone never had another', async () => {
  const { app, place, pupils, fill } = await phoneOnItsWayToBeFull();
  const [{ student_id, nom }] = pupils as [(typeof pupils)[0]];
  const rename = (name: string) => updatePupil(app.api, place, student_id, { nom: name });
  const stands = async () => (await fetchSchool(app.api, place.schoolId)).classes[0]!.eleves[0]!.nom;
  const makeRoom = fill();
  await rename('AUTRE');
  expect(await stands()).toBe('AUTRE');
  makeRoom();
  // The phone still holds this very name, as 'AUTRE' never reached it. A comparison with its copy
  // alone would find nothing to change and leave 'AUTRE' at the backend.
  await rename(nom!);
  expect(await stands()).toBe(nom);
});

test('« Annuler » puts no erased mark over a newer one, whatever the phone lacks', async () => {
  const { app, mark, stands, fill } = await phoneOnItsWayToBeFull();
  const erased = { ...mark, seen: undefined };
  // While anything is missing, an edit that the store rejects as invalid may be sent online
  // instead. The undo must not get past the 17 by that road.
  app.api.missing.note('ecole:1');
  await eraseMark(app.api, mark);
  await saveMark(app.api, { ...erased, note_obtenue: 17 });
  const undo = () => restoreMark(app.api, erased);
  await expect(undo(), 'while it waits').rejects.toThrow('Une autre note a été saisie depuis : elle reste.');
  // Moves the 17 from the queue to the backend, so the second refusal cannot rest on a waiting
  // change.
  await app.sync.requestSync();
  await expect(undo(), 'once it was sent').rejects.toThrow('Une autre note a été saisie depuis : elle reste.');
  expect(stands()).toBe(17);

  // what the phone could not keep went to the backend alone, and comes back from there
  fill();
  await eraseMark(app.api, { ...mark, seen: 17 });
  expect(stands()).toBeUndefined();
  await restoreMark(app.api, { ...erased, note_obtenue: 17 });
  expect(stands()).toBe(17);
});
