/*
 * Runs whole exports in a started application against a test backend, and reads the finished PDF,
 * Word and Excel files back. An export that asks questions is started without `await`, because it
 * stops until the test has tapped the answers; its promise is awaited after that. Network and time
 * are set by hand: the phone goes offline, a request is slowed, a second phone changes a mark, and
 * the clock moves only as far as a case needs.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { readOfficeFile } from '../../../../testing/officeFile';
import { readPdf } from '../../../../testing/readPdf';
import { firstAccount, keepSchool, sampleSchool } from '../../../../backend/sample/sampleSchool';
import { secondPhone } from '../../../../testing/secondPhone';
import { startApplication } from '../../../../testing/startApplication';
import { slow } from '../../../../backend/http/trouble';
import { testBackend } from '../../../../testing/testBackend';
import type { ActiveClass } from '../../../core/activeClass';
import { loadSchools, refreshClassMarks } from '../../../data/client/schoolData';
import { saveMark } from '../../../data/client/markEdits';
import { account } from '../../account';
import { exportReportCards } from './exportReportCards';
import { exportResults } from './exportResults';

/**
 * The class is put into the backend after the phone has loaded its schools, so these are loaded
 * again to make it known. Marks are not fetched here: a test that needs them on the phone calls
 * `load`, and one about marks that never came leaves it out.
 */
async function phoneWithClass(pupils: number) {
  const backend = testBackend();
  const application = await startApplication(backend);
  const { api } = application.app;
  await loadSchools(api);
  const sample = sampleSchool({ classes: { CM1: pupils } });
  keepSchool(backend.data, firstAccount(backend.data), sample);
  await loadSchools(api);
  const { classroom_id: classId, school_id: schoolId, annee_scolaire: schoolYear, nom: name } = sample.classes[0]!;
  const schoolClass: ActiveClass = { classId, schoolId, schoolYear, name, level: 'CM1', schoolName: 'EPP Cocody 3' };
  return { ...application, backend, schoolClass, pupils: sample.pupils, load: () => refreshClassMarks(api, schoolId, classId, schoolYear) }; // prettier-ignore
}

type Screen = Awaited<ReturnType<typeof phoneWithClass>>['screen'];
/** Until the sheet is gone: the next document would find its button. */
async function sign(screen: Screen) {
  const button = 'generer_avec_signataires';
  fireEvent.click(await screen.findByTestId(button));
  await waitFor(() => expect(screen.queryByTestId(button)).toBeNull());
}

test.each(['online', 'offline'])('report cards of a class whose marks never came, %s at first', async (network) => {
  const { app, phone, screen, schoolClass } = await phoneWithClass(5);
  phone.offline = network === 'offline';
  // An answer from before the network changed must not decide whether the backend counts as
  // reachable.
  app.api.around.probe.forgetBackendProbe();
  const made = exportReportCards(app, schoolClass);
  fireEvent.click(await screen.findByTestId('bulletins_par_feuille_4'));
  await sign(screen);
  // Without marks no card can be made, so a sheet offers to load them. The network returns before
  // the tap, and the export that was already started goes on to its file.
  if (phone.offline) {
    const refresh = await screen.findByTestId('action_donnees_non_fiables');
    phone.offline = false;
    fireEvent.click(refresh);
  }
  const { file, after } = (await made)!;
  expect([file.name, after.subFolder]).toEqual(['Bulletins_CM1_A_4_par_feuille.pdf', 'releves']);
  const { pages } = await readPdf(file.bytes);
  // Five pupils at four cards a sheet: the heading stands four times on the first page and once on
  // the second.
  expect(pages.map(({ text }) => text.match(/RELEVÉ DE NOTES/g)!.length)).toEqual([4, 1]);
});

test('without network the phone makes PDF and Word, and says what is not sent; Excel has to wait', async () => {
  const { app, phone, screen, schoolClass, pupils, load } = await phoneWithClass(3);
  // Marks must be on the phone before the network goes, or no document could be made offline.
  await load();
  phone.offline = true;
  const [pupil] = pupils;
  const { classId: classroom_id, schoolId: school_id, schoolYear: annee_scolaire } = schoolClass;
  const { student_id } = pupil!;
  const mark = { type_evaluation: 'Composition 1', discipline: 'Dictee', note_obtenue: 19.5, bareme: 20 };
  // Saved while offline, so it stays in the queue; the Excel export and the notice below depend on
  // that.
  await saveMark(app.api, { school_id, classroom_id, student_id, annee_scolaire, niveau: 'CM1', ...mark });

  // Can be awaited at once, since Excel asks for no signatures. It gives nothing and tells why.
  expect(await exportResults(app, schoolClass, { kind: 'synthese' }, 'XLSX')).toBeUndefined();
  await screen.findByText(/l'export Excel sera possible après la synchronisation/);

  const transcript = exportResults(app, schoolClass, { kind: 'releve', pupilId: student_id }, 'PDF');
  await sign(screen);
  const { text } = (await readPdf((await transcript)!.file.bytes)).pages[0]!;
  // The mark 19.5 is already in the phone's own document, written with a French comma.
  expect(text).toContain('Dictée (/20) 19,5');
  expect(text).toContain('ne sont pas encore synchronisées');

  const table = exportResults(app, schoolClass, { kind: 'evaluation', evaluation: 'Composition 1' }, 'DOCX');
  await sign(screen);
  const { file } = (await table)!;
  expect(file.name).toBe('Resultats_Compo_1_CM1_A.docx');
  // A .docx file is a zip archive whose main text lies in this part.
  expect(readOfficeFile(file.bytes).get('word/document.xml')!.documentElement.textContent).toContain('19,5');
});

// Three documents of one pupil, with the marks fresh, then just loaded, then too old to pass as
// those of now.
test('a document has what another phone has changed, or says from when its marks are', async () => {
  const { app, backend, phone, screen, schoolClass, pupils, load } = await phoneWithClass(3);
  await load();
  const { student_id, school_id, classroom_id } = pupils[0]!;
  const other = await secondPhone(backend, app);
  const place = { student_id, school_id, classroom_id, annee_scolaire: schoolClass.schoolYear, niveau: 'CM1' };
  const mark = { type_evaluation: 'Composition 1', discipline: 'Dictee', note_obtenue: 0.5, bareme: 20 };
  // The other phone takes the marks, changes one to 0.5 and sends it; the first phone learns of it
  // only through the backend.
  await refreshClassMarks(other.api, school_id, classroom_id, schoolClass.schoolYear);
  await saveMark(other.api, { ...place, ...mark });
  await other.sync.requestSync();
  await app.service(account).takeSessionHere();
  await phone.clock.advance(1000);
  const transcript = async () => {
    const made = exportResults(app, schoolClass, { kind: 'releve', pupilId: student_id }, 'PDF');
    await sign(screen);
    return (await readPdf((await made)!.file.bytes)).pages[0]!.text;
  };
  // The document shows the other phone's mark, and being up to date it gives no date.
  const corrected = await transcript();
  expect(corrected).toContain('Dictée (/20) 0,5');
  expect(corrected).not.toContain('Notes reçues');
  await app.service(account).createLinkCode(); // a third phone may bring changes at any moment
  // Made right after the one before: marks of less than 60,000 ms count as those of now, even with
  // another phone about.
  expect(await transcript()).not.toContain('Notes reçues');
  phone.offline = true;
  // One second more than the 60,000 ms within which marks count as recent. Offline no newer ones
  // can come, so the document is still made and says from when its marks are.
  await phone.clock.advance(61_000);
  expect(await transcript()).toMatch(/Notes reçues du serveur le \d/);
});

test('a network that keeps silent holds up no document that the phone makes itself', async () => {
  const { app, backend, phone, screen, schoolClass, pupils, load } = await phoneWithClass(3);
  await load();
  const { student_id, school_id, classroom_id } = pupils[0]!;
  const place = { student_id, school_id, classroom_id, annee_scolaire: schoolClass.schoolYear, niveau: 'CM1' };
  const mark = { type_evaluation: 'Composition 1', discipline: 'Dictee', note_obtenue: 19.5, bareme: 20 };
  // Leaves something to send, so that the export really meets the slow request.
  await saveMark(app.api, { ...place, ...mark });
  backend.trouble.begin(slow(60_000), 'POST /sync');
  const transcript = exportResults(app, schoolClass, { kind: 'releve', pupilId: student_id }, 'PDF');
  await sign(screen);
  // Moves the clock by 10,000 ms in a hundred steps, far less than the 60,000 that the answer
  // takes: a document that waited for it would not be finished. The short real pause lets pending
  // promises run between the steps.
  for (let waited = 0; waited < 10_000; waited += 100) {
    await phone.clock.advance(100);
    await new Promise((resolve) => setTimeout(resolve, 5));
  }
  const { text } = (await readPdf((await transcript)!.file.bytes)).pages[0]!;
  expect(text).toContain('ne sont pas encore synchronisées');
});

// One case for each of the three requests that an Excel table can lead to: the year, an evaluation
// sent by name, and a monthly composition sent by its month.
test.each([
  [{ kind: 'synthese', order: 'rang' }, 'Synthese_annuelle_CM1_A.xlsx', 'MGA'],
  [{ kind: 'evaluation', evaluation: 'Composition 2' }, 'Resultats_Compo_2_CM1_A.xlsx', 'Dictée (/20)'],
  [
    { kind: 'evaluation', evaluation: 'Composition mensuelle - Mars' },
    'Compo_mensuelle_Mars_CM1_A.xlsx',
    'Dictée (/20)',
  ],
] as const)('the Excel table of %o comes from the backend', async (wanted, name, title) => {
  // The phone has not loaded the marks, and no signature sheet has to be answered.
  const { app, schoolClass, pupils } = await phoneWithClass(3);
  const { file } = (await exportResults(app, schoolClass, wanted, 'XLSX'))!;
  expect(file.name).toBe(name);
  // Texts are looked for in the sheet itself, so they have to stand in its cells and not in a
  // table of shared strings.
  const text = readOfficeFile(file.bytes).get('xl/worksheets/sheet1.xml')!.documentElement.textContent;
  for (const expected of [title, pupils[0]!.nom]) expect(text).toContain(expected);
});

// Word is made by the phone and Excel by the backend, so both have to tell namesakes apart in the
// same words.
test('every table of the class tells two pupils of one name apart', async () => {
  const { app, backend, screen, schoolClass, pupils, load } = await phoneWithClass(3);
  // The first two pupils get the same name and differ in their date of birth. This happens in the
  // backend alone, so schools and marks are loaded again below.
  backend.data.transaction(() => {
    for (const [index, date_naissance] of ['2016-03-05', '2016-11-20'].entries()) {
      const kept = backend.data.pupils.get(pupils[index]!.student_id)!;
      const record = { ...kept.record, nom: 'KONÉ', prenoms: 'Awa', sexe: 'F', date_naissance };
      backend.data.pupils.set(record.student_id, { ...kept, record });
    }
  });
  await loadSchools(app.api);
  await load();
  for (const wanted of [{ kind: 'synthese' }, { kind: 'evaluation', evaluation: 'Composition 1' }] as const)
    for (const format of ['DOCX', 'XLSX'] as const) {
      const made = exportResults(app, schoolClass, wanted, format);
      // Excel shows no such sheet, and waiting for its button would fail.
      if (format === 'DOCX') await sign(screen);
      const part = { DOCX: 'word/document.xml', XLSX: 'xl/worksheets/sheet1.xml' }[format];
      const text = readOfficeFile((await made)!.file.bytes).get(part)!.documentElement.textContent;
      // 2016-03-05 has to appear as 05/03/16, with the day first and the year in two digits.
      for (const born of ['05/03/16', '20/11/16']) expect(text).toContain(`Awa (née le ${born})`);
    }
});
