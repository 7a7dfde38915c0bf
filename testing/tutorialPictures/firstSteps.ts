/*
 * Two walks for a teacher who has no class yet: one adds a class by hand and stops at the unsaved
 * form of a first pupil, the other goes from the home screen to the choice of tools and on to a
 * dictionary word. Neither asks for the backend, so what they show comes from a new account and
 * their own clicks. The order of the steps matters, as a picture is taken of whatever the last
 * click has opened.
 */
import { acceptConditions } from '../enterProfile';
import { button, type Scene } from './phone';

export const newTeacher: Scene = async (page, picture) => {
  await picture('accueil', button(page, 'Rechercher'));
  await button(page, 'Mes classes').click();
  await acceptConditions(page);
  await picture('mes_classes_sans_classe', button(page, 'Ajouter une classe'));
  await button(page, 'Ajouter une classe').click();
  await page.getByRole('radio', { name: 'CE1' }).click();
  await page.getByLabel('Nom de la classe').fill('CE1 A');
  await picture('ajouter_classe', page.getByRole('radiogroup', { name: 'Niveau' }));
  await button(page, 'Ajouter').click();
  await button(page, 'Élèves').click();
  await picture('classe_sans_eleve', button(page, 'Ajouter un élève'));
  await button(page, 'Ajouter un élève').click();
  await page.getByLabel('Nom', { exact: true }).fill('KOUASSI');
  await page.getByLabel('Prénoms', { exact: true }).fill('Aya Grâce');
  // Both fields in one array give a single box around the two; as separate arguments they would
  // give two zones, for two steps.
  await picture('formulaire_eleve', [
    page.getByLabel('Nom', { exact: true }),
    page.getByLabel('Prénoms', { exact: true }),
  ]);
};

export const tools: Scene = async (page, picture) => {
  await picture('accueil_outils', button(page, 'Voir tout'));
  await button(page, 'Voir tout').click();
  await picture('outils', page.getByTestId('personnaliser_outils'));
  await page.getByTestId('personnaliser_outils').click();
  const firstTools = [page.getByText("Position 1 sur l'accueil"), page.getByText("Position 2 sur l'accueil")];
  await picture('choix_outils', [page.getByTestId('choix_outil_Emploi du temps'), ...firstTools]);
  // Once back from the choice of tools and once from the list « Voir tout » has opened, to the
  // home screen.
  await page.goBack();
  await page.goBack();
  await button(page, 'Dictionnaire').click();
  const search = page.getByTestId('recherche_dictionnaire');
  await search.fill('éco');
  await picture('dictionnaire', search);
  await page.getByText('école', { exact: true }).first().click();
  // The two zones are handed out in this order to the steps that use the picture.
  await picture('dictionnaire_mot', button(page, 'Écouter'), button(page, /favori/i));
};
