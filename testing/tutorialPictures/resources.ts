/*
 * Composes a test from lessons and alters a dictation text, both reached through the search of the
 * home screen. openClasses leaves the page on « Mes classes », so each scene goes back to «
 * Accueil » before openFound, which needs the search button there.
 */
import { button, openClasses, openFound, type Scene } from './phone';

/** A test, composed from lessons. */
export const testSubject: Scene = async (page, picture, backend) => {
  // A CE2 class in place of the usual CM2 one, again of 32 pupils.
  await openClasses(page, backend, 'CE2');
  await button(page, 'Accueil').click();
  await openFound(page, 'sujets', /^Proposition de sujet/);
  const sections = page.getByTestId(/^rubrique_/);
  await sections.first().waitFor();
  await sections.last().scrollIntoViewIfNeeded();
  await picture('sujet', [sections.first(), sections.last()]);
  await sections.first().click();
  // Ticks the first three lessons of the first section; the test is composed from them after the
  // step back.
  for (const lesson of [0, 1, 2]) await page.getByRole('checkbox').nth(lesson).check();
  await page.goBack();
  const compose = page.getByTestId('generer_sujet');
  // A group counts as a counter only if it holds a « Plus » button, which leaves out other groups
  // on the screen.
  const counts = page.getByRole('group').filter({ has: page.getByRole('button', { name: 'Plus' }) });
  await counts.last().scrollIntoViewIfNeeded();
  await picture('sujet_rubriques', [counts.first(), counts.last()], compose);
  await compose.click();
  const print = page.getByTestId('imprimer_sujet');
  await print.waitFor();
  await picture('sujet_modifier', print);
};

export const dictations: Scene = async (page, picture, backend) => {
  await openClasses(page, backend);
  await button(page, 'Accueil').click();
  await openFound(page, 'dictée', /^Textes de dictée/);
  const texts = page.getByRole('listitem').getByRole('button');
  await texts.first().waitFor();
  await picture('textes_dictee', texts.first());
  await texts.first().click();
  const text = page.getByTestId('texte_dictee');
  // The sentence is added to the text already there, so that it differs from the original and
  // there is something to restore.
  await text.fill(`${await text.inputValue()} Tous sont heureux.`);
  await picture('texte_dictee', text, page.getByTestId('restaurer_texte'));
};
