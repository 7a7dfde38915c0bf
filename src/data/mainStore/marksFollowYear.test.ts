/*
 * Follows marks and comments when the school year of their class is corrected, with two phones and
 * one backend, and in the last test with a store alone. One phone corrects the year while the
 * other still holds or types work under the former one, and the phones then synchronise in turn.
 * The tests count marks, read them under the corrected year and look at the queue, so a mark that
 * was lost, doubled or wrongly held as a conflict shows.
 */
import { expect, test } from 'vitest';
import { openStore } from '../../../testing/openStore';
import { phoneWithClass } from '../../../testing/phoneWithClass';
import { secondPhone, takeAccount } from '../../../testing/secondPhone';
import { eraseMark, saveComment, saveMark } from '../client/markEdits';
import { loadSchools, refreshClassMarks } from '../client/schoolData';
import { updateClass } from '../client/schoolEdits';
import { saveClassMarks, saveSchoolSnapshot } from './downloads';
import { saveCommentLocally } from './markEdits';
import { readStoredClassMarks } from './reading';
import { changeClassLocally } from './schoolEdits';
import { applySyncResults } from './syncResults';

const [wrong, right] = ['2026-2027', '2027-2028'];

// The backend starts with marks of "Composition 1" alone, so the "Composition 2" mark typed below
// is a new one and raises the count by exactly one.
test('marks follow their class into its corrected year, also those that wait on the other phone', async () => {
  const { app, backend, phone, place, pupils } = await phoneWithClass({
    keeps: (mark) => mark.type_evaluation === 'Composition 1',
  });
  const { schoolId: school_id, classId: classroom_id } = place;
  // Gives the number of marks and whether the comment "Bien" is there. It also fails if a mark
  // listed for the year still carries another year inside its record.
  const marksOf = async ({ api }: typeof app, year: string) => {
    const [kept] = (await readStoredClassMarks((await api.getMainStore())!, classroom_id, year)) ?? [];
    const { notes = [], appreciations = [] } = kept ?? {};
    expect(notes.filter(({ annee_scolaire }) => annee_scolaire !== year)).toEqual([]);
    return [notes.length, appreciations.some(({ texte }) => texte === 'Bien')];
  };
  // Both phones must hold the marks of the former year before it is corrected, or there would be
  // nothing to move.
  await refreshClassMarks(app.api, school_id, classroom_id, wrong);
  const [known] = await marksOf(app, wrong);
  const other = await secondPhone(backend, app);
  await refreshClassMarks(other.api, school_id, classroom_id, wrong);

  const [{ student_id }] = pupils as [(typeof pupils)[0]];
  const at = { school_id, classroom_id, student_id, annee_scolaire: wrong };
  const mark = { ...at, niveau: 'CM1', type_evaluation: 'Composition 2', discipline: 'Mathematiques', bareme: 50 };
  await saveMark(app.api, { ...mark, note_obtenue: 12 });
  await saveComment(app.api, { ...at, texte: 'Bien' });

  // While this phone is cut off, the other one sends the corrected year and its own copy of the
  // mark. What was typed here meets a class that has already moved.
  phone.offline = true;
  await updateClass(other.api, place, { annee_scolaire: right });
  expect(await marksOf(other, right)).toEqual([known, false]); // at once, before anything is sent
  await saveMark(other.api, { ...mark, annee_scolaire: right, note_obtenue: 12 }); // the same on both phones
  await other.sync.requestSync();
  phone.offline = false;

  await takeAccount(app);
  await app.sync.requestSync();
  await loadSchools(app.api);
  // One more than at the start, not two: the 12 typed on both phones, under different years, is a
  // single mark. The comment has moved with it.
  expect(await marksOf(app, right)).toEqual([Number(known) + 1, true]);
  await saveMark(app.api, { ...mark, annee_scolaire: right, note_obtenue: 13 });
  await app.sync.requestSync();
  // Changing 12 to 13 after the move leaves nothing waiting in the queue.
  expect(app.sync.status.value).toMatchObject({ pendingCount: 0 });
  await takeAccount(other);
  await refreshClassMarks(other.api, school_id, classroom_id, right);
  expect(await marksOf(other, right)).toEqual([Number(known) + 1, true]);
  // The backend must not keep a second set under the former year.
  expect(backend.data.marks.where(({ annee_scolaire }) => annee_scolaire !== right)).toEqual([]);

  // put back on a phone that still has what it held of that year
  await updateClass(other.api, place, { annee_scolaire: wrong });
  await other.sync.requestSync();
  // The same count again: rows left over from the first time in that year must neither double the
  // marks nor hide them.
  expect(await marksOf(other, wrong)).toEqual([Number(known) + 1, true]);
});

test('what is typed on a screen that still has the former year is the same mark in the corrected one', async () => {
  const { app, backend, place, pupils } = await phoneWithClass({ keeps: () => false });
  const other = await secondPhone(backend, app);
  await updateClass(other.api, place, { annee_scolaire: right });
  await other.sync.requestSync();
  await takeAccount(app);
  await loadSchools(app.api);

  const { schoolId: school_id, classId: classroom_id } = place;
  const [{ student_id }] = pupils as [(typeof pupils)[0]];
  const at = { school_id, classroom_id, student_id, type_evaluation: 'Composition 2', discipline: 'Mathematiques' };
  const typed = (annee_scolaire: string, note_obtenue: number) => ({
    ...{ ...at, annee_scolaire, note_obtenue },
    ...{ niveau: 'CM1', bareme: 50 },
  });
  // Looks under the corrected year whatever year was typed, so it finds the mark only if that has
  // been carried over.
  const shown = async () => {
    const [kept] = (await readStoredClassMarks((await app.api.getMainStore())!, classroom_id, right)) ?? [];
    return kept?.notes.find((mark) => mark.student_id === student_id && mark.type_evaluation === at.type_evaluation)
      ?.note_obtenue;
  };
  const blocked = () => app.sync.status.value?.blockedCount;

  // Typed, sent and erased under the former year, the mark appears and disappears under the
  // corrected one. The 13 that follows is then a plain new mark, and nothing is blocked.
  await saveMark(app.api, typed(wrong, 12));
  await app.sync.requestSync();
  expect(await shown()).toBe(12);
  await eraseMark(app.api, { ...at, annee_scolaire: wrong });
  await app.sync.requestSync();
  expect(await shown()).toBeUndefined();
  await saveMark(app.api, typed(right, 13));
  await app.sync.requestSync();
  expect([await shown(), blocked()]).toEqual([13, 0]);

  // what another phone has changed meanwhile is asked about as ever
  await takeAccount(other);
  // This phone fetches the 13 first, so its 20 replaces a mark that it knows.
  await refreshClassMarks(other.api, school_id, classroom_id, right);
  await saveMark(other.api, typed(right, 20));
  await other.sync.requestSync();
  await takeAccount(app);
  // The first phone still has 13 when it types 14, while the backend has 20 by now. That operation
  // has to be blocked rather than overwrite the 20.
  await saveMark(app.api, typed(right, 14));
  await app.sync.requestSync();
  expect(blocked()).toBe(1);
});

test('what is settled together with its class is settled in the corrected year, and no older answer withdraws it', async () => {
  const { store } = await openStore();
  const schoolClass = { classroom_id: 'C1', nom: 'CM1 A', annee_scolaire: wrong, eleves: [{ student_id: 'P1' }] };
  await saveSchoolSnapshot(store, { school_id: 'S1', nom: 'EPP', classes: [schoolClass] }, store.beginDownload());
  // Taken before the two edits. The store's counter only rises, so whatever is settled afterwards
  // has a higher number than this download.
  const begun = store.beginDownload();
  await changeClassLocally(store, 'S1', 'C1', { nom: 'CM1 B' });
  const at = { school_id: 'S1', classroom_id: 'C1', student_id: 'P1', annee_scolaire: wrong };
  await saveCommentLocally(store, { ...at, texte: 'Bien' });
  // In the order of the queue: the class was changed first, the comment second. The year is
  // corrected by the first value alone, so the comment has to follow from its class within the
  // same set of results.
  const values = [{ ...schoolClass, nom: 'CM1 B', annee_scolaire: right }, { texte: 'Bien' }];
  const sent = await store.db.query<{ op_id: string }>('SELECT op_id FROM operations ORDER BY ordre');
  await applySyncResults(
    store,
    sent.map(({ op_id }, index) => ({ op_id, statut: 'APPLIQUEE', version: 3, valeur: values[index] })),
  );
  // The empty answer was asked for before the comment was settled, so its silence about the
  // comment proves nothing. The comparison of moments ignores the year: `notes:C1|2026-2027` and
  // `notes:C1|2027-2028` both become `notes:C1`.
  await saveClassMarks(store, 'C1', right, { notes: [], appreciations: [] }, begun);
  // A single row, so no copy stays behind under the former year.
  expect(await store.db.query('SELECT annee_scolaire, etat_local, retire FROM appreciations')).toEqual([
    { annee_scolaire: right, etat_local: 'synchronise', retire: 0 },
  ]);
});
