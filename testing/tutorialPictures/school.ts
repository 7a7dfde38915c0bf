import { button, openFound, tab, type Scene } from './phone';

export const canteen: Scene = async (page, picture) => {
  const tile = page.getByTestId('carte_activite_accueil');
  await tile.click();
  await page.getByRole('checkbox', { name: /^Cantine/ }).check();
  await button(page, 'Enregistrer').click();
  await page.getByText('Profil enregistré.').waitFor();
  await picture('accueil_activite', [tile, page.getByTestId('activite_ajout_rapide')]);
  await tile.click();
  await tab(page, 'Réglages').click();
  await page.getByTestId('cantine_exemple').click();
  const add = page.getByTestId('cantine_ajouter_jour');
  await add.scrollIntoViewIfNeeded();
  await picture('cantine_saisie', [page.getByTestId('cantine_t_2026-11-27'), add]);
  await tab(page, 'Stocks').click();
  const rice = [page.getByTestId('cantine_s3_riz_u'), page.getByTestId('cantine_s3_riz_total')];
  await rice[0]!.scrollIntoViewIfNeeded();
  await picture('cantine_stocks', rice);
  await tab(page, 'Résultats').click();
  await picture('cantine_resultats', page.locator('dl').last());
  // An example is never closed.
  await page.getByTestId('cantine_selecteur_mois').click();
  await page.getByTestId('cantine_mois_2026-10').click();
  const close = page.getByTestId('cantine_cloturer');
  await close.scrollIntoViewIfNeeded();
  const formats = [page.getByTestId('cantine_export_docx'), page.getByTestId('cantine_export_pdf')];
  await picture('cantine_export', formats, close);
};

export const courses: Scene = async (page, picture) => {
  await openFound(page, 'formation', /^Formation continue/);
  const course = page.getByTestId('formation_module_classe-nombreuse');
  await course.waitFor();
  await picture('formation', course);
  await course.click();
  const test = page.getByTestId('formation_passer_test');
  await test.scrollIntoViewIfNeeded();
  await picture('formation_module', page.getByTestId('formation_commencer_lecture'), test);
};
