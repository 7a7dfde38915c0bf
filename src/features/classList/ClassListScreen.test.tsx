/*
 * Runs the class list screen inside the whole application, from ticking columns to reading back
 * the PDF that was stored. Both tests start from openList, which prepares preferences and profile
 * before opening the route, because the screen reads them as it draws. The second test covers a
 * failing build and a class without pupils.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { readPdf } from '../../../testing/readPdf';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { myDocuments } from '../../documents/myDocuments';
import type { PupilRecord } from '../../data/records';
import { routes } from '../../routes';
import { teacherProfile } from '../../data/teacherProfile';

const pupils: readonly PupilRecord[] = [
  { student_id: 'a', nom: 'YAO', prenoms: 'Aya', sexe: 'F', date_naissance: '2016-02-03' },
  { student_id: 'b', nom: 'KONÉ', prenoms: 'Noël', sexe: 'M' },
];
/**
 * The data is left incomplete on purpose of the notices: Noël has no birth date and no sports
 * group, and the profile lacks the DRENAET and the head's name.
 */
async function openList(given = pupils) {
  const application = await startApplication(testBackend());
  const { app, screen } = application;
  await app.platform.preferences.setText('groupes_eps_CLS-1', '{"groupes":[{"nom":"Lions","eleves":["a"]}]}');
  await app
    .service(teacherProfile)
    .saveTeacherProfileFields({ fullName: 'KOFFI Ama', civility: 'Mme', iepp: 'Bonoua', school: 'EPP 3' });
  const listed = { classId: 'CLS-1', className: 'CM1/B', schoolYear: '2026-2027', schoolName: '', pupils: given };
  // The result of open is not awaited; the wait is for a text of the screen, which shows that it
  // has been drawn.
  void app.navigator.open(routes.classList, listed);
  await screen.findByText('Colonnes à imprimer');
  return application;
}

test('the chosen columns are kept, announced and printed', async () => {
  const { app, screen } = await openList();
  screen.getByText('Portrait · 1 page · police 9 pt');
  screen.getByText('1 élève sans date de naissance : case vide');
  screen.getByText('Vides dans votre profil : DRENAET, nom du directeur. Ils seront imprimés en pointillés.');
  fireEvent.click(screen.getByTestId('colonne_dateNaissance'));
  fireEvent.click(screen.getByTestId('colonne_matricule'));
  fireEvent.click(screen.getByTestId('colonne_groupeEps'));
  screen.getByText(/1 élève sans groupe d'EPS : case vide/);
  // The ticks came in the order matricule, groupeEps, with genre already on, yet the stored list
  // follows the print order and has genre in the middle.
  expect(app.platform.preferences.getList('liste_classe_colonnes')).toEqual(['matricule', 'genre', 'groupeEps']);

  fireEvent.click(screen.getByTestId('bouton_generer_pdf'));
  // The PDF button doesn't build at once: a choice about signatories comes first, hence the wait
  // for its button.
  fireEvent.click(await screen.findByTestId('generer_avec_signataires'));
  await screen.findByText('Fichier créé');
  const store = app.service(myDocuments);
  const [kept] = await store.listMyDocuments();
  expect(kept).toMatchObject({ fichier: 'Liste_eleves_CM1_B_2026-2027_20261005-080000.pdf', type: 'Liste de classe' });
  const { pages } = await readPdf((await store.read(kept!))!.bytes);
  // KONÉ is printed first although given second, so the numbers follow the sorted names. Noël's
  // group is blank, and the missing head's name becomes dots.
  expect(pages[0]!.text).toMatch(/N° Matricule Nom et prénoms Genre (?:Gr\. EPS|Groupe d'EPS) 1 KONÉ Noël M 2 YAO Aya F Lions La tenante du cours KOFFI Ama Le Directeur …+$/); // prettier-ignore
});

test('a list that cannot be made says so, and an empty class has nothing to print', async () => {
  const { app, screen } = await openList();
  // The document builder is replaced after the screen is open, so that the failure happens while
  // the file is made and not while the list is shown.
  Object.assign(app, { documents: { prepare() {}, build: () => Promise.reject(new Error('no font')) } });
  fireEvent.click(screen.getByTestId('bouton_generer_word'));
  fireEvent.click(await screen.findByTestId('generer_avec_signataires'));
  await screen.findByText('Impossible de générer le fichier. Réessayez.');
  // The button must be usable again after a failure, or the teacher could not follow the advice to
  // retry.
  await waitFor(() => expect(screen.getByTestId<HTMLButtonElement>('bouton_generer_word').disabled).toBe(false));

  const empty = await openList([]);
  empty.screen.getByText(/Aucun élève dans cette classe/);
  // An empty class marks the buttons through a data attribute, which is separate from the disabled
  // state used while a file is being made.
  for (const name of ['bouton_generer_pdf', 'bouton_generer_word'])
    expect(empty.screen.getByTestId<HTMLButtonElement>(name).dataset['unavailable']).toBe('true');
});
