/*
 * Follows one teacher through the real welcome screen, from ticking activities in the profile to
 * choosing which one the card shows. Services are started on a test backend, and the results are
 * read both from the rendered card and from the phone's preferences. The steps build on one
 * another: later choices need the activities saved by the earlier ones.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import '../../../../testing/library';
import { startServices } from '../../../../testing/startServices';
import { testBackend } from '../../../../testing/testBackend';
import { appView } from '../../../app';
import { dataConsent } from '../../conditions';
import { WelcomeScreen } from '../../home';
import { teacherProfile } from '../../../data/teacherProfile';
import { extraActivities } from '../../profile';
import { showDailyManagement } from '../index';

/**
 * Takes the last match, since several elements can bear the same name, such as "Enregistrer". The
 * search waits for a match and rejects if none comes, so the list is not empty here.
 */
const tap = async (name: string | RegExp, role = 'button') =>
  fireEvent.click((await screen.findAllByRole(role, { name })).at(-1)!);
/**
 * textContent joins title and subtitle without a space, hence expected texts such as
 * "CantineRapport mensuel…".
 */
const card = async () => (await screen.findByTestId('carte_activite_accueil')).textContent;

test('the activities ticked in the profile come to the welcome screen, one at a time', async () => {
  const { app, phone } = startServices(testBackend());
  const { preferences } = phone;
  await app
    .service(teacherProfile)
    .saveTeacherProfileFields({ fullName: 'KOFFI', school: '', schoolYear: '2026-2027', classHeld: 'CM1' });
  await app.service(dataConsent).recordDataConsent();
  render(appView(app, WelcomeScreen));
  showDailyManagement(app);
  await tap('Ajouter mon activité extra-scolaire');
  fireEvent.change(await screen.findByLabelText('École'), { target: { value: 'EPP 1' } });
  // Ticked as culture, sport, cantine, but shown and stored as cantine, sport, culture: the order
  // of tapping is not kept.
  for (const name of [/^Culture/, /^Sport/, /^Cantine/]) await tap(name, 'checkbox');
  await screen.findByText('Cantine, Sport et loisirs, Culture');
  await tap('Enregistrer');
  // Nothing has been chosen yet, and the card already shows the first activity of the stored list.
  await expect.poll(card).toBe('CantineRapport mensuel des stocks de vivres');
  expect(preferences.getList('activites_extra_profil_v1')).toEqual(['cantine', 'sport', 'culture']);

  const choose = async (name: RegExp) => {
    await tap('Choisir');
    await tap(name, 'radio');
    await tap('Enregistrer');
  };
  await choose(/^Sport/);
  await expect.poll(card).toBe('Sport et loisirsBientôt');
  await choose(/^Aucune/);
  await expect.poll(card).toBe('Choisir mon activité');
  // "Aucune" is stored as a mark of its own, while the service gives undefined for it.
  expect(preferences.getText('activites_extra_accueil_unique_v1')).toBe('-');
  expect(extraActivities(app).homeExtraActivity.value).toBeUndefined();
  // Following a new list brings an activity back to the card, even though "Aucune" was the last
  // choice.
  await app.service(extraActivities).follow(['culture']);
  await expect.poll(card).toBe('CultureBureau et activités culturelles datées');
  await tap('Ajouter dans « Culture »');
  await screen.findByTestId('rubrique_bureau');
});
