/*
 * Shows the canteen accounts, from switching the activity on to closing them, and a training
 * module. Neither scene needs a class, so both start straight from the home screen. In the canteen
 * the tabs build on one another: stocks and numbers of diners are filled in before the results are
 * shown.
 */
import { button, openFound, tab, type Scene } from './phone';

export const canteen: Scene = async (page, picture) => {
  const tile = page.getByTestId('carte_activite_accueil');
  await tile.click();
  await page.getByRole('checkbox', { name: /^Cantine/ }).check();
  await button(page, 'Enregistrer').click();
  // The confirmation shows that the profile is saved; the home tile then leads to the canteen and
  // no longer to the choice of activities.
  await page.getByText('Profil enregistré.').waitFor();
  await picture('accueil_activite', [tile, page.getByTestId('activite_ajout_rapide')]);
  await tile.click();
  const field = (name: string) => page.getByTestId(`cantine_${name}`);
  await tab(page, 'Stocks').click();
  // Matches on both ends of the test id, whatever the foodstuff in between: cantine_s2_riz_total
  // is one of them.
  const totals = page.locator('[data-testid^=cantine_s2_][data-testid$=_total]');
  for (const total of await totals.all()) await total.fill('120');
  await field('s2_riz_u').fill('50');
  await field('s2_riz_u').blur();
  await picture('cantine_stocks', [field('s2_riz_u'), field('s2_riz_total')]);
  await tab(page, 'Saisie').click();
  // The keys complete the test ids, as in cantine_t_ and the day. They are the Thursday, Friday
  // and Monday before the Tuesday the clock is set to.
  const diners = { 't_2026-10-01': '148', 't_2026-10-02': '151', 't_2026-10-05': '150' };
  for (const [day, count] of Object.entries(diners)) await field(day).fill(count);
  await picture('cantine_saisie', Object.keys(diners).map(field));
  await tab(page, 'Résultats').click();
  await picture('cantine_resultats', page.locator('dl').last());
  const close = page.getByTestId('cantine_cloturer');
  await close.scrollIntoViewIfNeeded();
  const formats = [page.getByTestId('cantine_export_docx'), page.getByTestId('cantine_export_pdf')];
  // The two export formats share one zone, and closing the accounts has the second.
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
