/*
 * Drives MarksEntry without a screen, on simulated phones and a test backend. Most tests load an
 * entry, press keys through its typing and read the view back; leaving stores what was typed, and
 * a second entry on the same application shows what was kept. Some change the store or disturb the
 * backend behind the entry's back. Much of the loading and storing is not awaited by the caller,
 * so the tests poll for the state they need or move the clock on.
 */
import { expect, test } from 'vitest';
import { slow, unreachable } from '../../../../backend/http/trouble';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { startServices } from '../../../../testing/startServices';
import { secondPhone } from '../../../../testing/secondPhone';
import type { App } from '../../../app';
import { saveMark } from '../../../data/client/markEdits';
import { loadSchools, refreshClassMarks } from '../../../data/client/schoolData';
import { updateClass } from '../../../data/client/schoolEdits';
import { keepServerVersion } from '../../../data/mainStore/decisions';
import { selectBlockedOperations } from '../../../data/mainStore/queue';
import { readClassMarks } from '../../../data/mainStore/reading';
import { SimulatedClock } from '../../../platform/simulated/simulatedClock';
import { account } from '../../account';
import { atSubject, markAt } from './grid';
import { MarksEntry } from './marksEntry';

test('what is typed for a pupil who leaves the class does not become the mark of the next one', async () => {
  const { app, schoolClass } = await phoneWithClass({ keeps: () => false });
  const entry = new MarksEntry(app, { schoolClass, evaluation: 'Composition 1' });
  await entry.load();
  entry.typing.press('1');
  // A reload that finds the same pupil and subject keeps the typed text, because sameCell then
  // returns a cursor and the typing does not begin anew.
  await entry.load();
  expect(entry.typing.text.value).toBe('1');

  const { grid, cursor } = entry.view.value;
  const store = (await app.api.getMainStore())!;
  // Changed straight in the store, so the next load no longer finds the pupil under the cursor:
  // sameCell gives nothing, and the 1 is dropped before the cursor goes to somebody else.
  await store.db.execute('UPDATE eleves SET retire = 1 WHERE student_id = ?', [grid!.pupils[cursor!.pupil]!.id]);
  await entry.load();
  expect(entry.view.value.grid!.pupils).toHaveLength(2);
  expect(entry.typing.text.value).toBe('');
});

test('a mark that was typed and not confirmed as the phone ended the application is under the thumb again', async () => {
  const { app, phone, schoolClass } = await phoneWithClass({ keeps: () => false });
  const entry = new MarksEntry(app, { schoolClass, evaluation: 'Composition 2' });
  await entry.load();
  entry.chooseRow(1);
  entry.typing.press('1');
  entry.typing.press('5');
  // Typed text is not kept at once but through keepSoon, so time has to pass before another entry
  // can find it.
  await phone.clock.advance(500);

  // No evaluation is given here: it comes from the kept text, which counts because class and
  // school year are the same.
  const again = new MarksEntry(app, { schoolClass });
  await again.load();
  expect(again.view.value).toMatchObject({ evaluation: 'Composition 2', cursor: { pupil: 1, subject: 0 } });
  expect(again.typing.text.value).toBe('15');
  // Leaving stores 15 as a mark and empties the text, and an empty text makes the entry forget
  // what it had kept.
  expect(await again.leave()).toBe(true);
  const openLater = async () => {
    const later = new MarksEntry(app, { schoolClass, evaluation: 'Composition 2' });
    await later.load();
    const { grid } = later.view.value;
    expect([later.typing.text.value, markAt(grid!, { pupil: 1, subject: 0 })]).toEqual(['', 15]);
    return later;
  };
  const later = await openLater();
  later.typing.press('7');
  later.typing.press('8'); // of 50
  // The 7 alone would be kept, but 78 is more than 50, and refused typing is forgotten: the next
  // entry opens with no text and the mark still at 15.
  await phone.clock.advance(500);
  await openLater();
});

test('the evaluation that was typed last is there again, until the school calendar begins another one', async () => {
  const { backend, kept, schoolClass } = await phoneWithClass({ keeps: () => false });
  // Starts the services again on the same backend and kept data, as if the application were opened
  // on that day.
  const openOn = async (day: string) => {
    const { app } = startServices(backend, kept, new SimulatedClock(`${day}T18:00`));
    await loadSchools(app.api);
    return (evaluation?: string) => new MarksEntry(app, { schoolClass, ...(evaluation && { evaluation }) });
  };
  const open = await openOn('2027-01-05');
  expect(open().view.value.evaluation).toBe('Composition 1');
  const entry = open('Composition mensuelle - Janvier');
  await entry.load();
  entry.typing.press('1');
  // Storing a first mark is what makes the January composition the one proposed next; opening it
  // would not be enough.
  expect(await entry.leave()).toBe(true);
  expect(open().view.value.evaluation).toBe('Composition mensuelle - Janvier');

  const later = (await openOn('2027-03-05'))();
  const stands = () => [later.view.value.evaluation, later.namesEvaluation.value];
  await later.load();
  later.next(); // « Passer »
  // Going on with nothing typed leaves the evaluation named above the keys; the first digit takes
  // the name away.
  expect(stands()).toEqual(['Composition 2', true]);
  later.typing.press('1');
  expect(stands()).toEqual(['Composition 2', false]);
});

test('a correction moves the class to no other evaluation, nor does a mark that most of the others have', async () => {
  const { app, schoolClass } = await phoneWithClass({ keeps: ({ type_evaluation: of }) => of === 'Composition 1' });
  // Stores one mark in the evaluation, then tells which evaluation an entry opened without one
  // proposes.
  const type = async (evaluation: string, isMissing = false) => {
    const entry = new MarksEntry(app, { schoolClass, evaluation });
    await entry.load();
    if (isMissing) {
      // With its mark erased, the cell counts as never marked, so the next mark is a late one and
      // no correction. The erasing has to be settled before a digit is pressed.
      entry.clearCurrentMark();
      await entry.typing.settled();
    }
    entry.typing.press('1');
    expect(await entry.leave()).toBe(true);
    return new MarksEntry(app, { schoolClass }).view.value.evaluation;
  };
  expect(await type('Composition 2')).toBe('Composition 2');
  // A correction is told by the mark seen before it. The late mark in the next line has none, but
  // 2 of 3 pupils are marked already, more than half, so it does not move the class either.
  expect(await type('Composition 1')).toBe('Composition 2');
  expect(await type('Composition 1', true)).toBe('Composition 2');
  expect(await type('Composition 3')).toBe('Composition 3');
});

test('marks that the phone lacks are never shown as missing, and come as soon as they can', async () => {
  const { app, backend, phone, place, schoolClass } = await phoneWithClass();
  const path = `GET /classes/${place.classId}/notes`;
  // Only the request for the marks of the class fails. The results of a single evaluation can
  // still be had, and they fill the grid further down.
  const marksArrive = backend.trouble.begin(unreachable, path);
  const marksOf = ({ view }: MarksEntry) => Object.values(view.value.grid!.marks).flatMap((own) => Object.keys(own));

  phone.offline = true;
  const entry = new MarksEntry(app, { schoolClass, evaluation: 'Composition 1' });
  // Until close is called, lacking marks are asked for again every 30 seconds and when the network
  // changes.
  const close = entry.awaitMarks();
  await entry.load();
  expect([marksOf(entry), entry.view.value.grid!.lacksMarks]).toEqual([[], true]);
  expect(entry.view.value.source!.lacksMarks).toBe('all');
  entry.chooseEvaluation('Composition 2');
  // Choosing another evaluation empties the grid at once; without this flag its empty cells would
  // be told as missing marks.
  expect(entry.view.value.grid!.lacksMarks).toBe(true);
  entry.chooseEvaluation('Composition 1');

  phone.offline = false;
  await phone.clock.advance(30_000);
  await expect.poll(() => marksOf(entry)).toHaveLength(12); // the backend's answer for this evaluation
  expect(entry.view.value.grid!.lacksMarks).toBeUndefined();
  marksArrive();
  await phone.clock.advance(30_000);
  const received = async () => (await app.api.getMainStore())!.lastSyncOf(`notes:${place.classId}|${place.schoolYear}`);
  await expect.poll(received).toBeDefined();
  close();
});

test('what another phone has changed, and what is decided about a refused mark, is seen where marks are entered', async () => {
  const { app, backend, place, pupils, schoolClass } = await phoneWithClass({ keeps: () => false });
  const entry = new MarksEntry(app, { schoolClass, evaluation: 'Composition 1' });
  const close = entry.awaitMarks();
  await entry.load();
  const { classId: classroom_id, schoolId: school_id, schoolYear: annee_scolaire } = place;
  // Saves through the data client and not through the entry, which therefore learns of the mark
  // only by loading again.
  const enter = (phone: App, pupil: number, note_obtenue: number) =>
    saveMark(phone.api, {
      ...{ classroom_id, school_id, annee_scolaire, niveau: 'CM1', student_id: pupils[pupil]!.student_id },
      ...{ type_evaluation: 'Composition 1', discipline: 'Dictee', note_obtenue, bareme: 20 },
    });
  const other = await secondPhone(backend, app);
  await refreshClassMarks(other.api, school_id, classroom_id, annee_scolaire);
  await enter(other, 0, 12);
  await enter(other, 1, 9);
  // The 12 has to reach the backend before the 15 is sent: entered without knowledge of the 12,
  // the 15 is then refused, while the 9 meets no other mark.
  await other.sync.requestSync();
  await enter(app, 0, 15);
  const shown = () => pupils.slice(0, 2).map(({ student_id }) => entry.view.value.grid!.marks[student_id]?.['Dictee']);

  await app.service(account).takeSessionHere();
  // The refused 15 stays on show until somebody decides about it.
  await expect.poll(shown).toEqual([15, 9]);
  const store = (await app.api.getMainStore())!;
  const [refused] = await selectBlockedOperations(store);
  await keepServerVersion(store, refused!.op_id);
  // The decision was made straight on the store, so the counter is raised by hand: awaitMarks
  // loads again when it changes.
  app.sync.decisions.value++;
  await expect.poll(shown).toEqual([12, 9]);
  close();
});

test('who enters marks waits no longer than a moment for those of a silent network', async () => {
  const { app, backend, phone, schoolClass } = await phoneWithClass();
  await app.api.around.probe.isBackendReachable();
  // Far longer than the 4 seconds for which a load waits when the phone holds no marks.
  backend.trouble.begin(slow(60_000));
  const entry = new MarksEntry(app, { schoolClass, evaluation: 'Composition 1' });
  void entry.load();
  await expect
    .poll(async () => {
      // The time limit of the load runs on this clock, so awaiting the load above without moving
      // it would get nowhere.
      await phone.clock.advance(500);
      return entry.view.value.ready;
    })
    .toBe(true);
  // Still loading: the marks can be typed, while the load goes on to ask for the results of this
  // evaluation.
  expect(entry.view.value).toMatchObject({ loading: true, grid: { lacksMarks: true } });
});

test('a mark typed while the totals of the class were changed elsewhere stays, and goes with the new total', async () => {
  const { app, place, pupils, schoolClass } = await phoneWithClass({ keeps: () => false });
  const entry = new MarksEntry(app, { schoolClass, evaluation: 'Composition 1' });
  await entry.load();
  const ofClass = { schoolId: place.schoolId, classId: place.classId };
  const compositions = { 'Exploitation de texte': 10, Dictee: 20 };
  // The grid still has the former totals, so the 7 goes out on the old one. The store rejects
  // that, and the entry then takes over the new totals.
  await updateClass(app.api, ofClass, { baremes_personnalises: { compositions, base_moyenne: null } });
  entry.typing.press('7');
  entry.next();
  await expect.poll(() => entry.typing.notice.value?.text).toMatch(/: elle est maintenant sur 10\./);
  // The 7 is still under the thumb and not stored, to be checked against 10; only the second
  // next() stores it and moves on.
  expect([entry.typing.text.value, entry.typing.busy.value]).toEqual(['7', false]);
  entry.next();
  await expect.poll(() => entry.view.value.cursor?.pupil).toBe(1);
  expect(entry.view.value.grid!.marks[pupils[0]!.student_id]).toEqual({ 'Exploitation de texte': 7 });
});

test('after a total was changed: a mark is corrected on its own, a late one goes with its class, a new composition with the new one', async () => {
  const { app, place, pupils, schoolClass } = await phoneWithClass({
    keeps: ({ type_evaluation }) => type_evaluation === 'Composition 1',
  });
  // The marks must lie on the phone before one of them can be deleted from its store.
  await refreshClassMarks(app.api, place.schoolId, place.classId, place.schoolYear);
  const late = pupils[2]!.student_id;
  const store = (await app.api.getMainStore())!;
  await store.db.execute("DELETE FROM notes WHERE student_id = ? AND discipline = 'Dictee'", [late]);
  const ofClass = { schoolId: place.schoolId, classId: place.classId };
  const compositions = { Dictee: 30, 'Exploitation de texte': 50 };
  await updateClass(app.api, ofClass, { baremes_personnalises: { compositions, base_moyenne: null } });

  for (const [evaluation, pupil] of [
    ['Composition 1', 0],
    ['Composition 1', 2],
    ['Composition 2', 0],
  ] as const) {
    const entry = new MarksEntry(app, { schoolClass, evaluation });
    await entry.load();
    const { subjects, pupils: rows } = entry.view.value.grid!;
    const subject = subjects.findIndex(({ name }) => name === 'Dictee');
    // The rows are sorted by name, so a pupil's place in pupils need not be the row: it is looked
    // up by id.
    entry.moveTo({ subject, pupil: rows.findIndex(({ id }) => id === pupils[pupil]!.student_id) });
    entry.typing.press('9');
    expect(await entry.leave()).toBe(true);
  }
  const { notes } = await readClassMarks(store, place.classId, place.schoolId, place.schoolYear);
  const given = notes.filter(({ discipline, note_obtenue }) => discipline === 'Dictee' && note_obtenue === 9);
  // In Composition 1 the class was marked on 20, which holds for the correction and the late mark
  // alike. Composition 2 has no marks yet and takes the new 30.
  expect(given.map((mark) => [mark.student_id, mark.type_evaluation, mark.bareme])).toEqual(
    expect.arrayContaining([
      [pupils[0]!.student_id, 'Composition 1', 20],
      [late, 'Composition 1', 20],
      [pupils[0]!.student_id, 'Composition 2', 30],
    ]),
  );
});

test('a subject or a line chosen while the marks of an evaluation are on their way is the one that is typed in', async () => {
  const { app, schoolClass } = await phoneWithClass({ keeps: () => false });
  const entry = new MarksEntry(app, { schoolClass, evaluation: 'Composition 1' });
  await entry.load();
  // The first choice changes the subject, so its first pupil without a mark is looked for. The
  // second stays in subject 2 and changes only the line, so exactly pupil 1 is meant.
  for (const [evaluation, choose, cursor] of [
    ['Composition 2', () => entry.moveTo(atSubject(entry.view.value.grid!, 2)), { subject: 2, pupil: 0 }],
    ['Composition 3', () => entry.chooseRow(1), { subject: 2, pupil: 1 }],
  ] as const) {
    entry.chooseEvaluation(evaluation);
    expect(entry.view.value.ready).toBe(false);
    // As the grid is not ready, the choice is remembered, and the load puts the cursor there
    // instead of at the first missing mark.
    choose();
    await expect.poll(() => entry.view.value.ready).toBe(true);
    expect(entry.view.value.cursor).toEqual(cursor);
  }
});

test('a line that is touched while the mark before is being stored takes the next one, also where the list changes meanwhile', async () => {
  const { app, schoolClass } = await phoneWithClass({ pupils: 5, keeps: () => false });
  const entry = new MarksEntry(app, { schoolClass, evaluation: 'Composition 1' });
  await entry.load();
  const ids = entry.view.value.grid!.pupils.map(({ id }) => id);
  entry.chooseRow(1);
  entry.typing.press('4');
  const store = (await app.api.getMainStore())!;
  await store.db.execute('UPDATE eleves SET retire = 1 WHERE student_id = ?', [ids[0]!]);
  // Not awaited, so that the list can lose its first row while the 4 is being stored.
  void entry.load();
  entry.next();
  // Row 3 of the list as it is seen now, which is ids[3]. Once the first pupil is gone the same
  // pupil stands in row 2, and is found again by id.
  entry.chooseRow(3);
  entry.typing.press('7');
  expect(await entry.leave()).toBe(true);
  const { marks } = entry.view.value.grid!;
  // Both marks stay with the pupils they were typed for, though every row after the first has
  // moved up by one.
  expect(ids.map((id) => marks[id]?.['Exploitation de texte'])).toEqual([undefined, 4, undefined, 7, undefined]);
});
