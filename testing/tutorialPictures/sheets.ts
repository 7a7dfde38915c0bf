/*
 * Makes a lesson sheet from choosing its session to validating it, then two more without pictures,
 * so that the list of sheets has something to show. choose picks one entry from a list,
 * chooseSession calls it three times, and fillHeader completes the form; all three sheets go
 * through the same two helpers. The pictures of the list and its selection depend on the sheets
 * made before.
 */
import type { Page } from 'playwright-core';
import { button, openClasses, type Scene } from './phone';

const choose = async (page: Page, list: string, option: string | RegExp) => {
  // The button is named after its list and the present choice, so only the start is matched: «
  // Leçon :  » finds it whatever is chosen. An option given as a pattern may fit several entries,
  // and the first is taken.
  await button(page, new RegExp(`^${list} : `)).click();
  await page.getByRole('radio', { name: option }).first().click();
};

/** A lesson sheet from its first choice to its validation, and how it is found again. */
export const sheets: Scene = async (page, picture, backend) => {
  await openClasses(page, backend);
  await button(page, 'Accueil').click();
  await button(page, /^Préparer une fiche/).click();
  await chooseSession(page, 'Mathématiques');
  // Playwright scrolls while it waits for a button to be free.
  await button(page, /^Discipline : /).evaluate((row) => row.scrollIntoView({ block: 'center' }));
  await picture('preparation', [button(page, /^Discipline : /), button(page, /^Séance : /)]);
  await fillHeader(page, '12');
  const generate = button(page, 'Générer la fiche');
  await generate.scrollIntoViewIfNeeded();
  await picture('preparation_en_tete', [page.getByLabel('Durée'), page.getByLabel('N° de fiche')], generate);
  await generate.click();
  // The conditions are accepted with the first sheet only; the loop below generates its sheets
  // without meeting them again.
  await page.getByLabel("J'ai lu et j'accepte ces conditions.").check();
  await button(page, "J'accepte et je continue").click();

  await page.getByRole('article').waitFor();
  await button(page, /^Activités-maître · ligne 2 :/).click();
  await picture('fiche', page.getByTestId('ligne_choisie_1'));
  // The actions of the chosen line are closed before scrolling down to the validation.
  await page.getByTestId('action_fermer').click();
  const validate = page.getByTestId('valider_fiche');
  await validate.scrollIntoViewIfNeeded();
  await picture('fiche_bas', validate);
  await validate.click();
  // Leaving waits for this message, which tells that the PDF is stored.
  await page.getByText('Fiche validée. Le PDF est enregistré.').waitFor();
  await button(page, "Retour à l'accueil").click();

  for (const [discipline, number] of [
    ['EDHC', '13'],
    ['Histoire', '14'],
  ] as const) {
    await button(page, /^Préparer une fiche/).click();
    await chooseSession(page, discipline);
    await fillHeader(page, number);
    await button(page, 'Générer la fiche').click();
    await page.getByRole('article').waitFor();
    await button(page, "Retour à l'accueil").click();
  }
  await button(page, 'Mes fiches').click();
  // Only list items with a favourite button are sheets. The wait for the third, nth(2), matches
  // the one made above and the two from the loop.
  const cards = page.getByRole('listitem').filter({ has: page.getByTestId('fiche_favori') });
  await cards.nth(2).waitFor();
  await picture('mes_fiches', page.getByPlaceholder(/^Titre, matière/));
  await cards.first().getByRole('button', { name: 'Options' }).click();
  await picture('mes_fiches_menu', page.getByRole('menu'));
  await page.goBack();
  // The right click starts a selection with the first sheet; after that a plain click adds the
  // second instead of opening it.
  await cards.first().getByRole('button').first().click({ button: 'right' });
  await cards.nth(1).getByRole('button').first().click();
  await picture('mes_fiches_selection', button(page, 'Supprimer la sélection'));
};

async function chooseSession(page: Page, discipline: string): Promise<void> {
  await choose(page, 'Discipline', discipline);
  // Any name fits this pattern, so the first lesson is taken, and below it the first session with
  // a 1 in its name. No title is written here that a change of programme could make wrong.
  await choose(page, 'Leçon', /./);
  await choose(page, 'Séance', /1/);
}

async function fillHeader(page: Page, number: string): Promise<void> {
  const select = async (list: string, option: string) => {
    await page.getByLabel(list).click();
    // Without exact, a name also matches inside a longer one: « 45 min » would fit « 1 h 45 min »
    // as well.
    await page.getByRole('option', { name: option, exact: true }).click();
  };
  await select('Durée', '45 min');
  await select('Semaine', 'Semaine 4');
  await page.getByLabel('Date').click();
  // Confirms the day the calendar proposes, without choosing another.
  await button(page, 'OK').click();
  await page.getByLabel('N° de fiche').fill(number);
}
