/*
 * Checks how a week's journal is compared with what the direction has, how its status is told, and
 * how attendance is summed up and sent. `week` and `sent` are the same week in the two shapes, and
 * the tests alter one of them at a time. The last test runs a phone against the sample backend, to
 * see the agreement to share names read at the time of sending.
 */
import { expect, test } from 'vitest';
import { sharingConditions } from '../../../../backend/routes/directorAccess';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { attachClasses, keepDirection } from '../../../../backend/sample/sampleDirection';
import { firstAccount } from '../../../../backend/sample/sampleSchool';
import { absenceKey, pupilsById, type AttendanceRegister } from '../../../data/attendanceRegister';
import { saveRegisterRecord } from '../../../data/registerStore';
import type { JournalWeekDocument } from '../journalWeek';
import { directionOfClass, directorStatus } from '../../direction';
import { weeklyRegisterSummary, withSharedNames } from './registerSummary';
import { readSubmission, receivedWeek, submissionStatus, visaTextIfUnchanged } from './submission';
import { journalSubmissions } from './submissions';

const week: JournalWeekDocument = {
  ...{ level: 'CE1', week: 3, revision: false, monday: '2026-10-05' },
  columns: [
    { key: 'maths', label: 'Mathématiques' },
    { key: 'lecture', label: 'Lecture' },
  ],
  days: [{ name: 'Lundi', cells: { maths: [{ label: 'Calcul', text: '' }], lecture: [{ label: 'Lecture', text: 'Ami' }] } }], // prettier-ignore
};
/**
 * The same cells as `week`, but in another key order and with an empty `eps`: the comparison sorts
 * the keys and drops empty cells, so the two still count as equal.
 */
const sent = {
  ...{ statut: 'VISE', visa_nom: 'KOUASSI Aya', visa_titre: null, decide_le: '2026-10-09T10:00:00Z' },
  lundi: '2026-10-05',
  contenu: { jours: [{ cases: { lecture: [['Lecture', 'Ami']], eps: [], maths: [['Calcul', '']] } }] },
};

test('the visa holds while neither text nor date has changed', () => {
  const submission = readSubmission(sent)!;
  // No title follows the name because `visa_titre` is null, which is read as an empty text.
  const visa = 'Visé par KOUASSI Aya, le 09/10/26';
  expect(visaTextIfUnchanged(submission, week)).toBe(visa);
  const changed = { ...week.days[0]!, cells: { ...week.days[0]!.cells, maths: [{ label: 'Calcul', text: 'mental' }] } };
  // One changed text, another Monday and no Monday at all: each is enough to withhold the visa.
  for (const other of [{ days: [changed] }, { monday: '2026-10-12' }, { monday: undefined }])
    expect(visaTextIfUnchanged(submission, { ...week, ...other })).toBeUndefined();
  // The status tells the visa without comparing any week, so it stays even where the text for the
  // PDF would be withheld.
  expect(submissionStatus(submission, 'EPP')).toBe(visa);
});

// The first row has neither name nor date, so the general wording stands in for them. In the last,
// null is no object and reads as no submission.
test.each([
  [{ statut: 'VISE' }, 'Visé par la direction.'],
  [{ statut: 'A_REVOIR', commentaire: 'Précisez' }, 'À revoir : Précisez'],
  [{ statut: 'SOUMIS', soumis_le: '2026-10-05T08:00:00Z' }, 'Envoyé le 05/10/26 : en attente de visa.'],
  [{ statut: 'SOUMIS', soumis_le: null }, 'Envoyé à la direction : en attente de visa.'],
  [null, "Cette semaine n'a pas encore été envoyée à EPP 1."],
])('%j is told as %s', (answer, text) => expect(submissionStatus(readSubmission(answer), 'EPP 1')).toBe(text));

test('a day that can’t be read leaves the whole week as it is', () => {
  // The second day has a text where its cells should be. That makes the whole `contenu`
  // unreadable, while the submission itself is still read, so no half of a week can be joined into
  // a draft.
  const broken = { ...sent, contenu: { jours: [...sent.contenu.jours, { cases: 'x' }] } };
  expect(receivedWeek(readSubmission(broken)!)).toBeUndefined();
  expect(receivedWeek(readSubmission(sent)!)!.days[0]!['maths']).toEqual([{ label: 'Calcul', text: '' }]);
});

const pupil = (id: string, sex: 'F' | 'G') => ({ id, name: id, sex });
/**
 * Two called days and one absence of value 2 on the first: Yao comes to 50 %, under the threshold
 * of 80, and Awa to 100 %.
 */
const register: AttendanceRegister = {
  ...{ threshold: 80, pupils: pupilsById([pupil('Awa', 'F'), pupil('Yao', 'G')]) },
  absences: new Map([
    [absenceKey('Yao', '2026-10-05'), { pupilId: 'Yao', day: '2026-10-05', value: 2, justified: false }],
  ]),
  calls: new Map([
    ['2026-10-05', 'validé'],
    ['2026-10-06', 'validé'],
  ]),
  closedDays: new Map(),
  appliedHolidays: new Set(),
};

test('the attendance of a week counts the days on which the call was taken', () => {
  // The class rate is 75, between Awa's 100 and Yao's 50. Four days are open as `closedDays` is
  // empty, but the rates rest on the two called ones.
  expect(weeklyRegisterSummary(register, '2026-10-05')).toEqual({
    ...{ jours_ouvres: 4, jours_renseignes: 2, taux_classe: 75, taux_garcons: 50, taux_filles: 100, seuil: 80 },
    a_surveiller: [{ nom: 'Yao', assiduite: 50 }],
  });
  // No call was taken in that week, and it gives no summary instead of one with zeros.
  expect(weeklyRegisterSummary(register, '2026-09-14')).toBeUndefined();
});

test.each([
  [sharingConditions.version, [{ nom: 'Yao', assiduite: 50 }]],
  [null, []],
])('with the agreement %s at the time of sending the attendance names %j', async (accord, a_surveiller) => {
  const { app, backend, place } = await phoneWithClass({ level: 'CE1' });
  const account = firstAccount(backend.data);
  const school = keepDirection(backend.data, 'director');
  attachClasses(backend.data, school, account);
  await saveRegisterRecord(app.platform.texts, place.classId, register, await app.identity.getDeviceId());
  // Read before the agreement is changed below, so this state is out of date by the time of
  // sending.
  const state = await app.service(directorStatus).fetchState();
  const attached = directionOfClass(state?.data, place.classId);
  // `withSharedNames` has to fetch the state anew to see this change; with the one above, both
  // rows would give the same names.
  attachClasses(backend.data, school, account, { accord });
  const attendance = await withSharedNames(app, place, weeklyRegisterSummary(register, '2026-10-05')!);
  // Without the agreement the list of names is emptied, while the counts stay.
  expect(attendance).toMatchObject({ jours_renseignes: 2, a_surveiller });
  // `known` is undefined as this week has not been sent before.
  await app.service(journalSubmissions).submit(attached!.id, week, { known: undefined, register: attendance });
  expect(backend.data.journals.all()[0]!.registre).toMatchObject({ jours_renseignes: 2 });
});
