/*
 * Runs the director's documents tab against a test backend and a simulated phone, from the buttons
 * to the files that are shared or opened. Each test starts with `documentsTab`, which prepares a
 * school with one teacher and returns helpers to open the tab and press buttons by test id. The
 * three tests cover documents made by the server, documents received from teachers, and the action
 * plan kept on the phone.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { phoneForDirection } from '../../../../testing/phoneForDirection';
import { attachClasses, keepDirection } from '../../../../backend/sample/sampleDirection';
import { keepSchool, sampleSchool } from '../../../../backend/sample/sampleSchool';
import { keepDocument, keepSheet, sampleSheet } from '../../../../backend/sample/sampleSendings';
import { testBackend } from '../../../../testing/testBackend';
import { routes } from '../../../routes';

async function documentsTab() {
  const backend = testBackend();
  const director = await phoneForDirection(backend);
  // The accent and the spaces are there on purpose: the file names below must come out as
  // "EPP_Etoile_2".
  const school = keepDirection(backend.data, director.account, { nom: 'EPP Étoile 2' });
  keepSchool(backend.data, 'teacher', sampleSchool({ classes: { CM1: 6 } }));
  attachClasses(backend.data, school, 'teacher');
  keepSheet(backend.data, school, 'teacher', sampleSheet({ civilite: 'M.', nom_enseignant: 'KONAN Yao' }));
  const { app, screen } = director;
  // The names of the files shared so far, in order; a share without files adds none.
  const names = () => director.phone.shared.flatMap(({ files }) => files?.map(({ name }) => name) ?? []);
  const openTab = async (to: { load(): Promise<unknown> }) => {
    await director.openSpace(to);
    fireEvent.click(await screen.findByRole('tab', { name: 'Documents' }));
  };
  const press = async (testId: string) => fireEvent.click(await screen.findByTestId(testId));
  return { ...director, backend, school, names, openTab, press, app };
}

// Goes from making two documents to correcting the staff list's heading and then to losing the
// connection.
test('documents are made for the period in force, kept and shared; offline, none is offered', async () => {
  const { phone, screen, names, openTab, press, backend } = await documentsTab();
  await openTab(routes.staffList);
  await screen.findAllByText('Composition mensuelle — Juin');
  await press('effectifs_PDF');
  // Looked at while the first document is still being made. The report is blocked by it, but the
  // staff list is not, because `PersonnelExportButtons` has a running state of its own.
  expect(screen.getByTestId('rapport_XLSX')).toHaveProperty('disabled', true);
  expect(screen.getByTestId('liste_nominative_XLSX')).toHaveProperty('disabled', false);
  await waitFor(() => expect(names()).toHaveLength(1));
  await press('liste_nominative_XLSX');
  await waitFor(() => expect(names()).toHaveLength(2));
  // The digit right after the list's name shows that no other word comes between them.
  expect(names()).toEqual([
    expect.stringMatching(/^EPP_Etoile_2_effectifs_.*\.pdf$/),
    expect.stringMatching(/^EPP_Etoile_2_liste_nominative_\d.*\.xlsx$/),
  ]);

  await press('voir_liste_nominative');
  await screen.findByText('1. KONAN Yao');
  await press('modifier_en_tete');
  fireEvent.change(await screen.findByTestId('en_tete_distance_iep_km'), { target: { value: '12.5' } });
  // The code is typed with spaces around it and must be stored without them, while the distance
  // typed as 12.5 is shown with a comma.
  fireEvent.change(screen.getByTestId('en_tete_code_ecole'), { target: { value: ' 01.234 ' } });
  fireEvent.click(screen.getByRole('button', { name: 'Enregistrer' }));
  await screen.findByText(/12,5 km .* Code école.: 01\.234$/);
  // A heading field that was left blank is stored as an empty text.
  expect(backend.data.establishments.all()[0]!.complements).toMatchObject({ code_ecole: '01.234', nombre_salles: '' });

  phone.back();
  // The connection is cut only after the page was left, and the tab notices it on refreshing: the
  // explanation appears and the server's buttons are gone.
  phone.offline = true;
  fireEvent.click(await screen.findByTitle('Actualiser'));
  await screen.findByText('Les autres documents sont produits par le serveur : reconnectez-vous.');
  expect(screen.queryByTestId('effectifs_PDF')).toBeNull();
});

// The three documents differ in kind, so that the filter has something to hide and the right one
// has to be picked.
test('a received document is found by its kind, kept under a safe name and opened', async () => {
  const { backend, phone, screen, school, openTab, press } = await documentsTab();
  keepDocument(backend.data, school, 'teacher', { categorie: 'liste_classe', titre: 'Liste du CM1' });
  // The file name speaks of statistics and climbs out of its folder, while the kind is the
  // distribution of kits. The list must go by the kind, and the opened file must have lost the
  // path.
  keepDocument(backend.data, school, 'teacher', {
    ...{ categorie: 'distribution_kits', titre: 'Autre', nom_fichier: '../statistiques.docx' },
  });
  keepDocument(backend.data, school, 'teacher', { categorie: 'statistiques', titre: 'Statistiques du CM1' });
  await openTab(routes.receivedDocuments);
  await press('voir_documents_recus');
  await screen.findByText('Autre');
  // `getByText` throws when nothing matches, so this line is a check in itself.
  screen.getByText(/^Distribution des kits · M. KONAN Yao/);
  fireEvent.click(screen.getByText('Listes de classe'));
  expect(screen.queryByText('Autre')).toBeNull();
  fireEvent.click(screen.getByText('Tous'));
  await press('document_recu_teacher|distribution_kits');
  await waitFor(() => expect(phone.opened).toHaveLength(1));
  // Two groups of digits come between the name and its extension, and nothing of "../" is left.
  expect(phone.opened[0]!.name).toMatch(/^statistiques_\d+-\d+\.docx$/);
});

test('the action plan begins with the template; every change is kept and counted', async () => {
  const { app, phone, screen, names, openTab, press, tap } = await documentsTab();
  await openTab(routes.actionPlan);
  await press('ouvrir_pacc');
  // Without a subsidy the office's tenth is 0, so the template's 972 700 is all missing. The dots
  // in these patterns also match the non-breaking spaces.
  await screen.findByText(/^Reste disponible.: -972.700.F$/);
  fireEvent.change(screen.getByLabelText('Subvention reçue (F CFA)'), { target: { value: '1 500 000 F' } });
  await screen.findByText(/^Reste disponible.: 377.300.F$/);
  await tap(/^Compas/);
  await tap('Supprimer');
  await screen.findByText('Ligne retirée.');
  // Undoing must bring the total back exactly; the same line is then removed again, this time for
  // good.
  await tap('Annuler');
  await screen.findByText(/^Reste disponible.: 377.300.F$/);
  await tap(/^Compas/);
  await tap('Supprimer');
  await screen.findByText('Ligne retirée.');
  await phone.clock.advance(4000);
  await tap('Ligne');
  fireEvent.change(await screen.findByLabelText('Résultat attendu'), { target: { value: 'Ballons' } });
  fireEvent.change(screen.getByLabelText('Prix unitaire (F CFA)'), { target: { value: '2 500' } });
  fireEvent.change(screen.getByLabelText('Quantité'), { target: { value: '4' } });
  await tap('Enregistrer');
  // Compas gave back 7500 and Ballons costs 2500 × 4 = 10 000: 377 300 + 7500 − 10 000 = 374 800.
  await screen.findByText(/^Reste disponible.: 374.800.F$/);
  const kept = JSON.parse(app.platform.preferences.getText('directeur_pacc_v1')!);
  // Removing Compas leaves 39 lines, 22 of them for PÉDAGOGIE at 0 to 21. The new line goes below
  // those, at 22, and makes 40 again.
  expect(kept).toMatchObject({ subvention: 1_500_000, lignes: { length: 40, 22: { resultat: 'Ballons' } } });
  // A full phone makes saving fail, which the editor has to tell. There is room again before the
  // export.
  phone.full = true;
  fireEvent.change(screen.getByLabelText('Subvention reçue (F CFA)'), { target: { value: '5' } });
  await screen.findByText(/^Vos changements n'ont pas pu être enregistrés/);
  phone.full = false;
  await press('pacc_DOCX');
  await waitFor(() => expect(names()).toEqual([expect.stringMatching(/^EPP_Etoile_2_pacc_.*\.docx$/)]));
});
