import { expect, test } from 'vitest';
import { startApplication } from '../../../testing/startApplication';
import { routes } from '../../routes';
import { currentSection, homeChoices, shareApplication } from '.';

const start = () => startApplication({ fetch: () => Response.error() });

test('hidden sections are stored in order; a section comes back when it is unfolded', async () => {
  const { app, phone } = await start();
  const choices = app.service(homeChoices);
  const stored = () => phone.preferences.getList('accueil_rubriques_masquees');
  await choices.toggleHiddenHomeSection('theme_annee');
  await choices.toggleHiddenHomeSection('bon_a_savoir');
  expect(stored()).toEqual(['bon_a_savoir', 'theme_annee']);
  await choices.toggleHiddenHomeSection('theme_annee');
  expect(stored()).toEqual(['bon_a_savoir']);
});

test('back on the welcome screen, the menu is in its section', async () => {
  const { app, phone } = await start();
  const section = app.service(currentSection);
  const closed = app.navigator.open(routes.help);
  section.value = 'reglages';
  const menu = app.navigator.show('menu');
  phone.back();
  await menu;
  expect(section.value).toBe('reglages');
  phone.back();
  await closed;
  expect(section.value).toBe('accueil');
});

test('the application is offered by a message without a recipient', async () => {
  const { app, phone } = await start();
  await shareApplication(app);
  const link = new URL(phone.openedLinks[0]!);
  expect(link.searchParams.get('text')).toContain('Je viens de découvrir *Le Marelune*, une application');
});
