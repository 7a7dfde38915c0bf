/*
 * Checks which source loadResults, resultsOnPhone and classDataForDocument draw on as a phone goes
 * through states: marks complete or missing, a mark unsent, the network gone, another phone's
 * change. The tests run against a simulated backend and a clock that moves only when advanced, so
 * the order of refreshing, entering, advancing and going offline decides each outcome. A single
 * mark, 20 in the dictation of Composition 1, serves as the tracer: where it shows up tells
 * whether local edits were counted.
 */
import { expect, test } from 'vitest';
import { unreachable } from '../../../../backend/http/trouble';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { secondPhone, takeAccount } from '../../../../testing/secondPhone';
import { NoLocalCopy } from '../../../data/client/apiClient';
import { saveMark } from '../../../data/client/markEdits';
import { refreshClassMarks } from '../../../data/client/schoolData';
import { classDataForDocument } from './documentData';
import { loadResults, resultsOnPhone } from './loadResults';

/** Nobody has a mark in the first dictation yet. */
async function phoneOfTeacher() {
  // Leaving out just this subject of this composition means a dictation of 20 can only come from
  // enterBestMark.
  const known = await phoneWithClass({
    keeps: (mark) => mark.type_evaluation !== 'Composition 1' || mark.discipline !== 'Dictee',
  });
  const { app, place, pupils } = known;
  const { classId: classroom_id, schoolId: school_id, schoolYear: annee_scolaire } = place;
  return {
    ...known,
    results: (type_evaluation = 'Composition 1') =>
      loadResults(app, place, { kind: 'resultatsEvaluation', type_evaluation }),
    /** It stays on the phone, whose clock stands still. */
    enterBestMark: (by = app) =>
      saveMark(by.api, {
        school_id,
        classroom_id,
        annee_scolaire,
        student_id: pupils[0]!.student_id,
        niveau: 'CM1',
        type_evaluation: 'Composition 1',
        discipline: 'Dictee',
        note_obtenue: 20,
        bareme: 20,
      }),
  };
}
type Results = Awaited<ReturnType<Awaited<ReturnType<typeof phoneOfTeacher>>['results']>>;

/**
 * Results computed here also carry fromLocalCopy, so computedOnPhone has to be tested first;
 * otherwise they would be reported as 'copy'.
 */
const sourceOf = ({ computedOnPhone, computedWithPendingChanges, fromLocalCopy, resultsToRecompute }: Results) =>
  [
    computedOnPhone ? 'phone' : fromLocalCopy ? 'copy' : 'backend',
    ...(computedWithPendingChanges ? ['pending'] : []),
    ...(resultsToRecompute ? ['to recompute'] : []),
  ].join(', ');
const dictation = ({ value }: Results) => value.eleves[0]!.notes['Dictee'];

test('the backend answers; the phone where it knows better or is alone', async () => {
  const { app, phone, place, results, enterBestMark } = await phoneOfTeacher();
  await refreshClassMarks(app.api, place.schoolId, place.classId, place.schoolYear);
  expect(sourceOf(await results())).toBe('backend');
  // With the class complete and one mark unsent, loadResults returns its own computation before it
  // asks the backend.
  await enterBestMark();
  const entered = await results();
  expect([sourceOf(entered), dictation(entered)]).toEqual(['phone, pending', 20]);

  // The step in time also matters offline below: a stored answer counts as newest only if its date
  // is strictly later than that of the marks. With equal dates the phone would compute, and the
  // source would read 'phone'.
  await phone.clock.advance(20_000);
  await app.sync.requestSync();
  // Once it is sent, what other phones entered counts again.
  const sent = await results();
  expect([sourceOf(sent), dictation(sent)]).toEqual(['backend', 20]);
  phone.offline = true;
  const alone = await results();
  expect([sourceOf(alone), dictation(alone)]).toEqual(['copy', 20]); // it came after the marks
  // The stored answer keeps its ranks, since nothing is unsent and no figure had to be emptied.
  expect(new Set(alone.value.eleves.map(({ rang }) => rang?.rang))).toEqual(new Set([1, 2, 3]));
});

test.each([
  { kind: 'resultatsEvaluation', type_evaluation: 'Composition 2' },
  { kind: 'compositionMensuelle' },
  { kind: 'statistiquesClasse' },
] as const)('what the phone shows at once is what the backend answers after it: $kind', async (request) => {
  const { app, place } = await phoneOfTeacher();
  await refreshClassMarks(app.api, place.schoolId, place.classId, place.schoolYear);
  // With `whole`, stored answers are passed over, so this value is computed purely from the marks
  // just refreshed.
  const atOnce = (await resultsOnPhone(app, place, request, { whole: true }))!;
  expect(atOnce.value).toEqual((await loadResults(app, place, request)).value);
});

test('while marks of the class are missing here, no average passes for a current one', async () => {
  const { app, backend, phone, place, results, enterBestMark } = await phoneOfTeacher();
  // Only the list of marks fails, so results still arrive while the phone's own set of marks stays
  // incomplete. Calling marksArrive ends the trouble.
  const marksArrive = backend.trouble.begin(unreachable, `GET /classes/${place.classId}/notes`);
  const atOnce = (type_evaluation: string) =>
    resultsOnPhone(app, place, { kind: 'resultatsEvaluation', type_evaluation });
  expect(await atOnce('Composition 1')).toBeUndefined(); // « Pas de note » would be wrong
  const fresh = await results();
  expect(sourceOf(fresh)).toBe('backend');

  phone.offline = true;
  await enterBestMark();
  // The unsent mark belongs to Composition 1, and no answer for Composition 2 was ever stored, so
  // there is still nothing to show.
  expect(await atOnce('Composition 2')).toBeUndefined();
  const copy = await results();
  expect([sourceOf(copy), copy.localCopyDate, dictation(copy)]).toEqual(['copy, to recompute', phone.clock.now(), 20]);
  // The second pupil has no local mark: the marks of the older answer stay, but the average is
  // emptied.
  expect(copy.value.eleves[1]).toMatchObject({ notes: fresh.value.eleves[1]!.notes, moyenne: { valeur: null } });
  // Without any stored answer, loadResults falls back on a bare table of 3 pupils and 4 subjects,
  // which resultsOnPhone would have withheld.
  const never = await results('Composition 2');
  expect([sourceOf(never), never.value.eleves.length, never.value.matieres.length]).toEqual(['phone, pending', 3, 4]);
  // Statistics consist of averages, so there is no such bare table for them and the original
  // failure is thrown on.
  await expect(loadResults(app, place, { kind: 'statistiquesClasse' })).rejects.toThrow(NoLocalCopy);

  // what was entered is sent first, so that the backend's answer counts it
  phone.offline = false;
  await phone.clock.advance(20_000);
  marksArrive();
  const sent = await results();
  expect([sourceOf(sent), dictation(sent)]).toEqual(['backend', 20]);
});

test('a mark entered while the answer was on its way counts', async () => {
  const { app, backend, place, results, enterBestMark } = await phoneOfTeacher();
  await refreshClassMarks(app.api, place.schoolId, place.classId, place.schoolYear);
  // The backend makes its answer before the mark is entered, so that answer lacks it. The queue
  // was empty when loadResults began; only its second look, after the answer, finds the unsent
  // mark and computes here instead.
  backend.trouble.once(async (handle) => {
    const answer = await handle();
    await enterBestMark();
    return answer;
  }, `GET /classes/${place.classId}/resultats-evaluation`);
  const entered = await results();
  expect([sourceOf(entered), dictation(entered)]).toEqual(['phone, pending', 20]);
});

test('a document is only made from complete marks, and says what it may lack', async () => {
  const { app, phone, place, enterBestMark } = await phoneOfTeacher();
  // Marks older than 10 seconds count as possibly outdated: at 0 seconds there is no notice, after
  // the advance of 20 seconds there is one.
  const prepare = (type_evaluation = 'Composition 1') =>
    classDataForDocument(app, place, { kind: 'resultatsEvaluation', type_evaluation }, 10_000);
  await expect(prepare('')).rejects.toThrow("Choisissez d'abord la composition à imprimer.");
  await expect(prepare()).rejects.toThrow('Connectez-vous pour les charger, puis réessayez.');
  await refreshClassMarks(app.api, place.schoolId, place.classId, place.schoolYear);
  const current = await prepare();
  expect([current.notice, current.school.nom, current.schoolClass.nom]).toEqual([undefined, 'EPP Cocody 3', 'CM1 A']);

  await phone.clock.advance(20_000);
  expect((await prepare()).notice).toMatch(/^Les données n'ont pas pu être actualisées .* du \d\d\/\d\d\/\d\d à /);
  phone.offline = true;
  await enterBestMark();
  // Both reasons now apply, and their texts are joined with the unsent one first, on screen and in
  // print alike.
  const { notice, printedNotice } = await prepare();
  expect(notice).toMatch(/^Document préparé hors ligne .* Les données n'ont pas pu être actualisées/);
  expect(printedNotice).toMatch(/ne sont pas encore synchronisées .* Notes reçues du serveur le /);
});

test('what another phone changed in a past year is shown, also once the network is gone', async () => {
  const { app, backend, phone, place, results, enterBestMark } = await phoneOfTeacher();
  await refreshClassMarks(app.api, place.schoolId, place.classId, place.schoolYear);
  await phone.clock.advance(400 * 24 * 60 * 60_000);
  const other = await secondPhone(backend, app);
  await enterBestMark(other);
  await other.sync.requestSync();
  await takeAccount(app);
  // The phone keeps its old, complete marks without the dictation, so the 20 can only come from
  // the answer of the backend.
  const marksArrive = backend.trouble.begin(unreachable, `GET /classes/${place.classId}/notes`);
  expect(dictation(await results())).toBe(20);
  phone.offline = true;
  const copy = await results();
  expect([sourceOf(copy), dictation(copy)]).toEqual(['copy', 20]);

  phone.offline = false;
  marksArrive();
  await phone.clock.advance(30_000);
  await results();
  const request = { kind: 'resultatsEvaluation', type_evaluation: 'Composition 1' } as const;
  // loadResults starts the refresh of marks without waiting for it, hence the polling.
  // resultsOnPhone prefers its own computation to the stored answer, so a 20 here shows that the
  // marks themselves have arrived.
  await expect.poll(async () => dictation((await resultsOnPhone(app, place, request))!)).toBe(20);

  // All marks of the class again, for each pupil whose results are read, would cost data.
  let asked = 0;
  // This handler disturbs nothing: it counts the request and passes it on.
  backend.trouble.begin((handle) => (asked++, handle()), `GET /classes/${place.classId}/notes`);
  await phone.clock.advance(60_000);
  await results();
  await resultsOnPhone(app, place, request);
  expect(asked).toBe(0);
});
