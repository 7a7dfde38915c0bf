/*
 * Shows the work on a class of 32 pupils: marks, results, report cards, the Excel import, the
 * documents made, and then the daily roll call with its summary. Both scenes begin with
 * openClasses and move on by clicks and steps back, so a step added in between must return to the
 * screen the next one expects. Locators are looked up anew at each use, which lets one found
 * early, such as the button for the results, serve after other screens have been visited. The
 * workbook to import is built in memory by newPupils.
 */
import * as excel from '@e965/xlsx';
import { button, openClasses, tab, type Scene } from './phone';

export const classOfPupils: Scene = async (page, picture, backend) => {
  const card = await openClasses(page, backend);
  await picture('mes_classes', card);

  await button(page, 'Élèves').click();
  await tab(page, 'Outils').click();
  const marks = button(page, /^Saisie des notes/);
  const results = button(page, /^Résultats des compositions/);
  await picture('classe_outils', marks, results);

  await marks.click();
  const next = page.getByTestId('touche_suivant');
  await next.waitFor();
  const evaluations = page.getByRole('radiogroup', { name: 'Évaluation' });
  await picture('saisie_notes', [evaluations, page.getByRole('radiogroup', { name: 'Mode de saisie' })], next);
  // The comma and the half are a single key: touche_1, touche_4 and « touche_,5 » type 14,5.
  for (const key of ['1', '4', ',5']) await page.getByTestId(`touche_${key}`).click();
  // One box around the keypad and the key for the next pupil, where the first picture framed the
  // latter alone.
  await picture('saisie_notes_tapee', [page.getByRole('group', { name: 'Clavier' }), next]);
  // Moving on leaves a mark behind, which the button for erasing, framed next, has to do with.
  await next.click();
  await picture('saisie_notes_effacer', page.getByTestId('effacer_note'));
  await page.goBack();

  await results.click();
  await button(page, 'Exporter').waitFor();
  await picture('resultats', page.locator('dl').last(), button(page, 'Exporter'));
  await button(page, 'Exporter').click();
  await button(page, /^PDF/).click();
  await page.getByTestId('generer_avec_signataires').click();
  // The file has to be made before the step back, or the scene would leave while it is still being
  // written.
  await page.getByText('Fichier créé').waitFor({ timeout: 60_000 });
  await page.goBack();
  await page.getByRole('list', { name: 'Élèves' }).getByRole('button').first().click();
  await picture('resultats_eleve', button(page, 'Au parent'));
  // Two steps back: from the pupil to the results, then from the results to the class, whose tabs
  // are needed next.
  await page.goBack();
  await page.goBack();

  await tab(page, 'Documents').click();
  const reportCards = button(page, /^Bulletins de la classe/);
  await reportCards.scrollIntoViewIfNeeded();
  await picture('classe_bulletins', reportCards);
  await reportCards.click();
  const twoOnAPage = page.getByTestId('bulletins_par_feuille_2');
  await picture('bulletins_par_feuille', twoOnAPage);
  await twoOnAPage.click();
  const make = page.getByTestId('generer_avec_signataires');
  await picture('signatures', make);
  await make.click();
  await page.getByText('Fichier créé').waitFor({ timeout: 60_000 });
  await page.goBack();
  // The order of the two names is that of the zones. The import comes second and is also the one
  // scrolled to and clicked.
  const list = [/^Télécharger le modèle Excel vierge/, /^Importer depuis Excel/].map((name) => button(page, name));
  await list[1]!.scrollIntoViewIfNeeded();
  await picture('classe_documents', ...list);
  // Listening starts before the click and is awaited after it. Awaiting it here would block the
  // click that opens the chooser, and listening later could miss the event.
  const chooser = page.waitForEvent('filechooser');
  await list[1]!.click();
  await (await chooser).setFiles({ name: 'CM2 A.xlsx', mimeType: '', buffer: newPupils() });
  await picture('apercu_import', button(page, 'Importer'));
  // The preview is all that is needed; cancelling leaves the class with the pupils it had.
  await button(page, 'Annuler').click();

  // Comes last because the files made above fill this list; the menu below needs an entry to
  // belong to.
  await button(page, /^Mes documents/).click();
  const actions = page.getByRole('button', { name: 'Actions' }).first();
  await actions.waitFor();
  await picture(
    'mes_documents',
    page.getByRole('radiogroup', { name: 'Catégorie' }),
    page.getByText(/gardés 30 jours/),
  );
  await actions.click();
  await picture('mes_documents_menu', page.getByRole('menu'));
};

export const callOfTheDay: Scene = async (page, picture, backend) => {
  await openClasses(page, backend);
  await button(page, /^Registre d'appel/).click();
  const cells = page.locator('[data-testid^=case_]');
  await cells.first().waitFor();
  const validate = page.getByTestId('valider_appel_barre');
  await picture('appel', cells.nth(2), validate);
  // The third cell is used throughout the scene: the absence saved for it here is the one the
  // right click acts on further down.
  await cells.nth(2).click();
  // the preview below them keeps room for the same words
  const [morning, afternoon] = ['Absent le matin', "Absent l'après-midi"].map((text) =>
    page.getByText(text, { exact: true }).first(),
  );
  await picture('appel_eleve', [morning!, afternoon!]);
  await morning!.click();
  await button(page, 'Enregistrer').click();
  // Only after saving: the right click is meant for a cell that already carries an absence.
  await cells.nth(2).click({ button: 'right' });
  await picture('appel_justifie', cells.nth(2));
  await button(page, 'Bilan des absences').click();
  await picture('appel_bilan', page.getByText('Taux de présence de la classe').locator('..'));
  await page.goBack();
  await page.goBack();

  await button(page, 'Accueil').click();
  await button(page, 'Rechercher').click();
  const search = page.getByTestId('recherche_champ');
  await search.fill('no');
  // The heading of the pupils found shows that the search has answered; the field alone would be
  // there at once.
  await page.getByRole('heading', { name: /^Élèves/ }).waitFor();
  await picture('recherche', search, page.getByTestId('recherche_dans_fiches'));
};

function newPupils(): Buffer {
  const names = ['ADJOUMANI Koffi M', 'BAMBA Mariam F', 'DIOMANDÉ Issa M', 'GNAGNE Estelle F', 'TRAORÉ Salif M'];
  // Splitting at the spaces gives name, first name and sex, and the date makes the fourth cell: «
  // BAMBA Mariam F » fills the four columns of the header. A first name of two words would push
  // the rest one column to the right.
  const rows = names.map((name) => [...name.split(' '), '2015-03-07']);
  const sheet = excel.utils.aoa_to_sheet([['Nom', 'Prénoms', 'Sexe', 'Date de naissance'], ...rows]);
  return Buffer.from(
    excel.write({ SheetNames: ['Liste'], Sheets: { Liste: sheet } }, { type: 'array' }) as ArrayBuffer,
  );
}
