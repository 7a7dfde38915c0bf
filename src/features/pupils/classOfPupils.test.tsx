/*
 * Follows a class list through the whole application, started against a test backend: from an
 * Excel file to records, corrections, the bin and back. Files are queued in `picks` before the tap
 * that asks for them, and connection is switched with `offline`. Checks alternate between what the
 * screen shows and what the backend holds, which agree only once a sync has run.
 */
import * as excel from '@e965/xlsx';
import { fireEvent, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import { keepSchool, sampleSchool } from '../../../testing/sampleSchool';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { pupilPhotos } from '.';

type Phone = Awaited<ReturnType<typeof startApplication>>;
/**
 * Takes the last button of that name: when a dialog repeats the label of the button that opened
 * it, the one in the dialog is meant.
 */
const tap = async ({ screen }: Phone, name: string | RegExp) =>
  fireEvent.click((await screen.findAllByRole('button', { name })).at(-1)!);
/**
 * Replaces the whole value at once; an empty string clears the field.
 */
const type = async ({ screen }: Phone, label: string, value: string) =>
  fireEvent.change(await screen.findByLabelText(label), { target: { value } });

/** A message, which then makes room for the next. */
const told = async ({ screen, phone }: Phone, text: string | RegExp) => {
  await screen.findByText(text);
  // Moves the test clock, not real time, far enough for the message to go.
  await phone.clock.advance(4000);
};

/** On the screen of an empty CM1. */
async function openClass() {
  const backend = testBackend();
  const phone = await startApplication(backend);
  await phone.screen.findByText(/^Aucune école enregistrée/);
  // Comes after the start, because the school is kept under the key of the first account, and
  // because the application must first be seen without a school. `Actualiser` then fetches it.
  keepSchool(backend.data, [...backend.data.accounts.entries()][0]![0], sampleSchool({ classes: { CM1: 0 } }));
  await tap(phone, 'Actualiser');
  fireEvent.click(await phone.screen.findByText('CM1 A'));
  await phone.screen.findByText(/^Aucun élève pour l'instant/);
  return { backend, phone };
}

/**
 * Each row follows the order of the four headings; a shorter row leaves its last cells empty.
 */
const spreadsheet = (...rows: unknown[][]) => {
  const sheet = excel.utils.aoa_to_sheet([['Nom', 'Prénoms', 'Sexe', 'Date de naissance'], ...rows]);
  const book = { SheetNames: ['Liste'], Sheets: { Liste: sheet } };
  return { name: 'cm1.xlsx', bytes: new Uint8Array(excel.write(book, { type: 'array' }) as ArrayBuffer) };
};

test('a list is imported, a pupil corrected, photographed, put away and taken back', async () => {
  const { backend, phone } = await openClass();
  const { screen, app } = phone;
  // Matches part of the class name, since CSS modules may add to it.
  const names = () =>
    within(screen.getByRole('list', { name: 'Élèves' }))
      .getAllByRole('listitem')
      .map((row) => row.querySelector('[class*=name]')!.textContent);
  /** On the screen of the class, and on « Mes classes » below it. */
  const counted = (pupils: string) => expect.poll(() => screen.queryAllByText(pupils)).toHaveLength(2);
  // Four rows give three pupils and one error: `DAGO` has no first name. The two `ÉBRIÉ Aya`
  // differ only in their date of birth, and neither is held to be a double.
  phone.phone.picks.push(
    spreadsheet(
      ['YAO', 'KOFFI', 'M', '7/3/15'],
      ['ÉBRIÉ', 'Aya', 'F', ''],
      ['ÉBRIÉ', 'Aya', 'F', '2015-05-01'],
      ['DAGO'],
    ),
  );
  await tap(phone, 'Importer depuis Excel');
  await screen.findByText(/^3 élève\(s\) prêt\(s\) à être importé\(s\)\s1 erreur\(s\) détectée\(s\)\s0 doublon/);
  // The preview alone must not write anything.
  expect(backend.data.pupils.all()).toEqual([]);
  await tap(phone, 'Importer');
  await told(phone, '3 élève(s) importé(s)');
  await counted('3 élèves');
  // The accent does not push `ÉBRIÉ` behind `YAO`, and `KOFFI` is shown as `Koffi` while the
  // record keeps its capitals.
  expect(names()).toEqual(['ÉBRIÉ Aya', 'ÉBRIÉ Aya', 'YAO Koffi']);

  fireEvent.click(screen.getByText('YAO Koffi'));
  await tap(phone, 'Modifier');
  await type(phone, 'Nom', '');
  // The label contains the age, so finding this field also proves that `7/3/15` was read as a date
  // that makes the pupil 12 on the test clock.
  await type(phone, 'Date de naissance (12 ans)', '');
  await tap(phone, 'Enregistrer');
  // The refusal leaves the form open, with the cleared date still in it, so only the name is typed
  // again.
  await screen.findByText('Nom obligatoire.');
  await type(phone, 'Nom', "N'GUESSAN");
  phone.phone.picks.push({ name: 'photo.jpg', bytes: new Uint8Array([1]) });
  await tap(phone, "Photo de l'élève");
  await tap(phone, /^Prendre une photo/);
  await screen.findByText('Enregistrer');
  // The photo has to be ready before saving, or the tap could come while the form is still busy.
  await expect.poll(() => screen.queryByText('Un instant…')).toBeNull();
  await tap(phone, 'Enregistrer');
  await screen.findByText("N'GUESSAN Koffi");
  // The button carries the name as recorded, hence `KOFFI` here and `Koffi` in the list.
  await tap(phone, "Agrandir la photo de N'GUESSAN KOFFI");
  await tap(phone, 'Fermer');

  // Sends the changes now, so that the backend can be read on the next line.
  await app.sync.requestSync();
  const corrected = backend.data.pupils.all().find(({ record }) => record.nom === "N'GUESSAN")!.record;
  expect(corrected).toMatchObject({ prenoms: 'KOFFI', date_naissance: '' });
  expect(await app.service(pupilPhotos).read(corrected.student_id)).toBeDefined();

  // From here to the restoring, everything has to work on the phone alone.
  phone.phone.offline = true;
  fireEvent.click(screen.getByText("N'GUESSAN Koffi"));
  await tap(phone, 'Supprimer');
  await screen.findByText("« N'GUESSAN KOFFI » n'apparaîtra plus dans la classe.");
  // The first tap only asked for confirmation; this one reaches the button of the dialog.
  await tap(phone, 'Supprimer');
  await counted('2 élèves');
  phone.phone.back();
  await tap(phone, "Plus d'options");
  fireEvent.click(await screen.findByRole('menuitem', { name: 'Corbeille' }));
  await tap(phone, 'Restaurer');
  await told(phone, "« N'GUESSAN KOFFI » restauré(e).");
  phone.phone.offline = false;
  phone.phone.back();
  // Back online, a refresh must not undo the restoring that was done offline.
  await tap(phone, 'Actualiser');
  fireEvent.click(await screen.findByText('CM1 A'));
  await counted('3 élèves');
  // The photo has come back with the pupil.
  await screen.findByRole('button', { name: "Agrandir la photo de N'GUESSAN KOFFI" });
});

test('a file that brings nobody in changes nothing', async () => {
  const { backend, phone } = await openClass();
  const importFile = async (file: { name: string; bytes: Uint8Array<ArrayBuffer> }) => {
    phone.phone.picks.push(file);
    await tap(phone, 'Importer depuis Excel');
  };
  const list = spreadsheet(['YAO', 'Koffi', 'M', '2015-03-07']);
  // Cut off after 900 bytes, the file keeps its name and extension but can no longer be read as a
  // workbook.
  await importFile({ ...list, bytes: list.bytes.slice(0, 900) });
  await told(phone, /^Échec de l'import. Ce fichier n'est pas un classeur Excel/);
  // The same list in full now fails for want of a connection, with a message of its own.
  phone.phone.offline = true;
  await importFile(list);
  await told(phone, /^Échec de l'import. Pas de connexion Internet/);
  phone.phone.offline = false;
  // A readable file in which both rows lack a first name: the preview still opens, with nothing to
  // import.
  await importFile(spreadsheet(['YAO'], ['KONÉ']));
  await phone.screen.findByText(/^0 élève\(s\) prêt/);
  expect(phone.screen.getByRole('button', { name: 'Importer' })).toHaveProperty('disabled', true);
  await tap(phone, 'Annuler');
  expect(backend.data.pupils.all()).toEqual([]);
});
