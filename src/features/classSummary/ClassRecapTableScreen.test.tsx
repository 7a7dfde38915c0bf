/*
 * Runs the class summary screen inside the whole application: fields are typed, a PDF is made and
 * read back, and the screen is left and opened again to see what it kept. The steps of the first
 * test build on each other, because each source for the director's name has to win over the one
 * set before it.
 */
import { fireEvent } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openWithClass } from '../../../testing/openWithClass';
import { readPdf } from '../../../testing/readPdf';
import { myDocuments } from '../../documents/myDocuments';
import { directorStatus } from '../direction';
import { classHub } from '../schools';
import { routes } from '../../routes';
import { teacherProfile } from '../../data/teacherProfile';

/**
 * The profile is saved before the screen opens, so its fields start from it. It names no director,
 * which leaves that field to the test. Opening is not awaited; the wait for the reminder line
 * tells that the screen is there.
 */
async function openSummary(pupils: number) {
  const application = await openWithClass({ pupils });
  const { app, screen } = application;
  await app
    .service(teacherProfile)
    .saveTeacherProfileFields({ fullName: 'KOFFI Ama', civility: 'Mme', iepp: 'Bonoua' });
  void app.navigator.open(routes.classSummary);
  await screen.findByTestId('rappel');
  return application;
}

test('a teacher fills the table of the active class and prints it', async () => {
  const { app, screen } = await openSummary(3);
  expect(screen.getByTestId('rappel').textContent).toMatch(/^CM1 · 2026-2027 · 3 élèves \(Masculin/);
  screen.getByTestId('profil');
  const type = (field: HTMLElement, value: string) => fireEvent.change(field, { target: { value } });
  // The space at the end is typed on purpose: the PDF and the reopened screen are expected to show
  // the song without it.
  type(screen.getByTestId('chant_1'), 'Frère Jacques ');
  type(screen.getByLabelText("Le directeur de l'école"), 'YAO Kouassi');
  // The label is in the feminine because the profile's civility is Mme.
  expect(screen.getByLabelText<HTMLInputElement>('La maîtresse chargée du cours').value).toBe('KOFFI Ama');

  fireEvent.click(screen.getByTestId('bouton_pdf'));
  const make = await screen.findByTestId('generer_avec_signataires');
  expect(screen.queryByTestId('avertissement_noms_manquants')).toBeNull(); // the names typed here are those that sign
  fireEvent.click(make);
  await screen.findByText('Fichier créé');
  const store = app.service(myDocuments);
  const [kept] = await store.listMyDocuments();
  // The name ends with a date and a time, so this holds only while the test application's clock
  // stands at that moment.
  expect(kept).toMatchObject({ fichier: 'Tableau_recapitulatif_CM1_2026-2027_20261005-080000.pdf', type: 'Tableau récapitulatif' }); // prettier-ignore
  const { pages } = await readPdf((await store.read(kept!))!.bytes);
  expect(pages[1]!.text).toMatch(/- Frère Jacques - .*LA MAÎTRESSE CHARGÉE DU COURS KOFFI Ama .* YAO Kouassi/);
  // A name typed for this table must not find its way into the profile.
  expect(app.service(teacherProfile).currentTeacherProfile.value.directorName).toBe('');

  // The screen is left and opened anew, so the values read next must have been kept outside its
  // fields.
  await app.navigator.back();
  await app.navigator.back();
  void app.navigator.open(routes.classSummary);
  expect((await screen.findByTestId<HTMLInputElement>('chant_1')).value).toBe('Frère Jacques');
  // a typed name holds until the profile names somebody else
  const director = () => screen.getByLabelText<HTMLInputElement>("Le directeur de l'école").value;
  expect(director()).toBe('YAO Kouassi');
  await app.service(teacherProfile).saveTeacherProfileFields({ directorName: 'AKA Paul' });
  await expect.poll(director).toBe('AKA Paul');

  // who directs the school that the teacher has left does not sign for a class of the new one
  const { classroom_id } = app.service(classHub).state.value.classes!.entries[0]!.record;
  // The attachment to the old school comes first in the list below, so taking simply the first one
  // would give AKA Paul and fail.
  const attached = (id: string, nom: string) => ({ classroom_id: id, statut: 'ACTIF', role: { nom } });
  app.service(directorStatus).keptState = async () =>
    ({ data: { mes_rattachements: [attached('old', 'AKA Paul'), attached(classroom_id, 'TRAORE Aminata')] } }) as never;
  // The state was replaced while the screen was open; reopening it makes the screen start with the
  // new one.
  await app.navigator.back();
  void app.navigator.open(routes.classSummary);
  // The director attached to this class's school now wins over the profile, which still says AKA
  // Paul.
  await expect.poll(director).toBe('TRAORE Aminata');
});

// The buttons stay on the screen and are marked as unavailable, so the test reads that mark and
// does not expect them to be gone.
test('an empty class has nothing to print', async () => {
  const { screen } = await openSummary(0);
  screen.getByText(/Aucun élève dans cette classe/);
  for (const name of ['bouton_pdf', 'bouton_word'])
    expect(screen.getByTestId<HTMLButtonElement>(name).dataset['unavailable']).toBe('true');
});
