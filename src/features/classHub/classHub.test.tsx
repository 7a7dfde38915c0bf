import { fireEvent } from '@testing-library/react';
import { expect, test } from 'vitest';
import { refusing, unreachable } from '../../../backend/http/trouble';
import { keepSchool, sampleSchool } from '../../../testing/sampleSchool';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { kindergartenRecords } from '../../data/moduleRecords/moduleRecords';
import { archivePupil, updatePupil } from '../../data/client/pupilEdits';
import { activeClass } from '../schools';

type Phone = Awaited<ReturnType<typeof startApplication>>;
const tap = async ({ screen }: Phone, name: string) =>
  fireEvent.click((await screen.findAllByRole('button', { name })).at(-1)!);
const choose = async (phone: Phone, item: string) => {
  await tap(phone, "Plus d'options");
  fireEvent.click(await phone.screen.findByRole('menuitem', { name: item }));
};
const type = async ({ screen }: Phone, label: string, value: string) =>
  fireEvent.change(await screen.findByLabelText(label), { target: { value } });
/** A message, which then makes room for the next. */
const told = async ({ screen, phone }: Phone, text: string | RegExp) => {
  await screen.findByText(text);
  await phone.clock.advance(4000);
};

/** A phone whose account has a school with a CE1 and a CM2 of three pupils each. */
async function phoneWithClasses() {
  const backend = testBackend();
  const phone = await startApplication(backend);
  await phone.screen.findByText(/^Aucune école enregistrée/);
  const sample = sampleSchool({ classes: { CE1: 3, CM2: 3 } });
  keepSchool(backend.data, [...backend.data.accounts.entries()][0]![0], sample);
  await tap(phone, 'Actualiser');
  await phone.screen.findByText('CM2 A');
  return { backend, phone, sample };
}

test('the class that is chosen is the active one, with its next course', async () => {
  const { phone } = await phoneWithClasses();
  const moment = () => phone.screen.findByText(/^(En cours|Prochain cours)/);
  expect((await moment()).textContent).toBe('En cours   07h45 – 08h30');
  await phone.phone.clock.advance(31 * 60_000);
  await expect.poll(async () => (await moment()).textContent).toMatch(/^En cours   08h30/);
  fireEvent.click(phone.screen.getByRole('radio', { name: 'CM2 A' }));
  await phone.screen.findByText('CM2 A', { selector: '[data-testid=bandeau_classe] *' });
  expect(phone.app.service(activeClass).current.value?.name).toBe('CM2 A');
  await tap(phone, 'Préparer');
  await phone.screen.findByRole('heading', { name: 'Préparer une fiche' });
  await phone.screen.findByRole('button', { name: /^Discipline : (?!Choisir)/ });
});

test('what can’t be added or changed says why, and leaves everything as it was', async () => {
  const { backend, phone } = await phoneWithClasses();
  const before = JSON.stringify([backend.data.schools.all(), backend.data.classes.all()]);
  const addSchool = async (name: string, year: string) => {
    await choose(phone, 'Ajouter une école');
    await type(phone, "Nom de l'école", name);
    await type(phone, 'Année scolaire', year);
    await tap(phone, 'Ajouter');
  };
  await addSchool('epp-cocody  3', '2026/2027');
  await told(phone, "Cette école existe déjà pour l'année 2026-2027 : ajoutez-y vos classes.");
  await addSchool('EPP 4', '2026-2028');
  await told(phone, /^Échec de l'ajout de l'école. Cette année scolaire n'existe pas/);
  await tap(phone, 'Ajouter une classe');
  await type(phone, 'Nom de la classe', 'ce1 a');
  await phone.screen.findByRole('radio', { name: 'CE1', checked: true });
  await tap(phone, 'Ajouter');
  await told(phone, /^Cette classe existe déjà pour l'année 2026-2027/);
  expect(JSON.stringify([backend.data.schools.all(), backend.data.classes.all()])).toBe(before);
});

test('a class that the backend does not put away stays; once it is, another one is active, until it comes back', async () => {
  const { backend, phone, sample } = await phoneWithClasses();
  const active = phone.app.service(activeClass);
  expect(active.current.value?.name).toBe('CE1 A');
  const deleteFirst = async () => {
    await choose(phone, 'Modifier / supprimer une classe');
    fireEvent.click((await phone.screen.findAllByRole('button', { name: 'Supprimer' }))[0]!);
    await phone.screen.findByText(/^« CE1 A » et ses 3 élève\(s\) n'apparaîtront plus/);
    await tap(phone, 'Supprimer');
  };
  backend.trouble.once(refusing(200, undefined, 'Cette classe est rattachée à une direction.'), 'POST /schools');
  await deleteFirst();
  await told(phone, /^Échec de la suppression de la classe. Cette classe est rattachée/);
  expect(active.current.value?.name).toBe('CE1 A');

  const { school_id, classroom_id, student_id } = sample.pupils[0]!;
  const offline = backend.trouble.begin(unreachable);
  await updatePupil(phone.app.api, { schoolId: school_id, classId: classroom_id }, student_id, { nom: 'KONÉ' });
  await deleteFirst();
  await told(phone, /^Des modifications de ce téléphone ne sont pas encore sauvegardées/);
  offline();

  await phone.phone.clock.advance(30_000);
  const unsent = backend.trouble.begin(unreachable, 'POST /sync/maternelle');
  const records = await phone.app.service(kindergartenRecords).open();
  const journal = { type: 'journal', school_id, classroom_id, donnees: { texte: 'Chants' } };
  await records.edit((edits) => edits.createRecord(journal));
  await deleteFirst();
  await told(phone, /^Des modifications de ce téléphone ne sont pas encore sauvegardées/);
  unsent();

  await phone.phone.clock.advance(30_000);
  await deleteFirst();
  await told(phone, '« CE1 A » a été supprimée.');
  expect(phone.screen.queryByText('CE1 A')).toBeNull();
  expect(active.current.value?.name).toBe('CM2 A');

  await choose(phone, 'Corbeille');
  await tap(phone, 'Restaurer');
  await told(phone, '« CE1 A » restaurée.');
  phone.phone.back();
  await phone.screen.findByText('CE1 A');
  phone.screen.getByText('2 classes • 6 élèves');
  expect(active.current.value?.name).toBe('CM2 A');
});

test('what comes back from the trash still has the changes that were not sent', async () => {
  const { backend, phone, sample } = await phoneWithClasses();
  const [pupil, other] = sample.pupils;
  const place = { schoolId: pupil!.school_id, classId: pupil!.classroom_id };
  phone.phone.offline = true;
  await updatePupil(phone.app.api, place, pupil!.student_id, { nom: 'KONÉ', prenoms: 'Awa' });
  await archivePupil(phone.app.api, place, pupil!.student_id);
  await archivePupil(phone.app.api, place, other!.student_id);

  await choose(phone, 'Corbeille');
  await phone.screen.findByText('Hors ligne — données enregistrées sur ce téléphone');
  const card = (await phone.screen.findByText('KONÉ Awa')).closest('[data-compact]')!;
  fireEvent.click(card.querySelector('button')!);
  await phone.screen.findByText('« KONÉ Awa » restauré(e).');
  await expect.poll(() => phone.screen.queryByText('KONÉ Awa')).toBeNull();
  phone.phone.back();
  await phone.screen.findByText('2 élèves');

  phone.phone.offline = false;
  await phone.phone.clock.advance(30_000);
  await phone.app.sync.requestSync();
  const kept = backend.data.pupils.all().filter(({ record }) => record.classroom_id === place.classId);
  expect(kept.map(({ record }) => record.active)).toEqual([true, false, true]);
  expect(kept[0]!.record.nom).toBe('KONÉ');
});
