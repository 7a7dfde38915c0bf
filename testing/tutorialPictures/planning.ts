/*
 * Walks through the timetable, the lesson programme with its monthly plan, and the class journal,
 * each time starting from a class that openClasses puts into the backend. A scene opens a screen,
 * waits for something that belongs to it, then takes its pictures. Taking a picture does not
 * scroll: it waits until the middle of what is framed is in view, and fails after a minute. That
 * is why elements low on a screen are scrolled to beforehand.
 */
import { button, openClasses, type Scene } from './phone';

export const week: Scene = async (page, picture, backend) => {
  await openClasses(page, backend);
  await button(page, 'Accueil').click();
  await button(page, 'Emploi du temps').click();
  const add = button(page, 'Ajouter une ligne');
  await add.waitFor();
  await picture('emploi_du_temps', page.getByRole('tablist', { name: 'Jour' }), add);
  // The clock of the page and the backend is set to a Tuesday, so today's heading begins with «
  // Mardi ». Its parent holds the lines of that day, which keeps the menu below from opening on
  // another one.
  const today = page.getByRole('heading', { name: /^Mardi/ }).locator('..');
  await today.getByRole('button', { name: 'Actions' }).nth(1).click();
  await picture('emploi_du_temps_menu', page.getByRole('menu'));
  // Moving a line makes the timetable differ from the official one, and the button framed next is
  // the way back to it.
  await page.getByRole('menuitem', { name: 'Descendre' }).click();
  await picture('emploi_du_temps_personnel', button(page, 'Revenir à la grille officielle'));
};

export const programme: Scene = async (page, picture, backend) => {
  await openClasses(page, backend);
  await button(page, 'Accueil').click();
  await button(page, 'Programme de cours').click();
  const thisWeek = button(page, /^Semaine .*Cette semaine/);
  await thisWeek.waitFor();
  await picture('programme', thisWeek);
  const search = page.getByLabel('Leçon ou discipline…');
  await search.fill('semaine 3');
  const prepare = page.getByTestId(/^preparer_/).first();
  await prepare.waitFor();
  await picture('programme_recherche', search);
  await prepare.scrollIntoViewIfNeeded();
  await picture('programme_lecon', prepare);
  await page.goBack();

  await button(page, 'Rechercher').click();
  await page.getByTestId('recherche_champ').fill('répartition');
  await button(page, 'Répartition mensuelle').click();
  const month = page.getByTestId('mois');
  await month.waitFor();
  await picture('repartition', [month, page.getByRole('radiogroup', { name: 'Nombre de semaines' })]);
  const columns = [page.getByTestId('colonne_0'), page.getByTestId('colonne_1')];
  // Both columns are framed as one box, so the second has to be in view along with the first.
  await columns[1]!.scrollIntoViewIfNeeded();
  await picture('repartition_semaines', columns);
  const lecture = page.getByTestId('section_lecture');
  await lecture.click();
  await picture('repartition_contenu', lecture, page.getByTestId('bouton_generer_pdf'));
};

export const journal: Scene = async (page, picture, backend) => {
  await openClasses(page, backend);
  await button(page, /^Journal de classe/).click();
  const chosenWeek = page.getByTestId('semaine');
  await chosenWeek.waitFor();
  await picture('journal', chosenWeek, page.getByTestId('dates_journal'));
  const monday = page.getByTestId('jour_0');
  await monday.click();
  // The click scrolls no further than it needs to. With the header in the middle, what the day has
  // opened below it is in the picture too.
  await monday.evaluate((header) => header.scrollIntoView({ block: 'center' }));
  await picture('journal_jour', monday, page.getByTestId('bouton_generer_pdf'));
};
