/*
 * Starts the application with a simulated phone, then checks what folding sections leaves in the
 * preferences and what text the sharing link carries.
 */
import { expect, test } from 'vitest';
import { startApplication } from '../../../testing/startApplication';
import { homeChoices, shareApplication } from '.';

/**
 * Every request gets a network error response, so neither test depends on a server.
 */
const start = () => startApplication({ fetch: () => Response.error() });

test('hidden sections are stored in order; a section comes back when it is unfolded', async () => {
  const { app, phone } = await start();
  const choices = app.service(homeChoices);
  const stored = () => phone.preferences.getList('accueil_rubriques_masquees');
  await choices.toggleHiddenHomeSection('theme_annee');
  await choices.toggleHiddenHomeSection('bon_a_savoir');
  // Sorted by name, not by the order of folding: `theme_annee` was folded first but stands last.
  expect(stored()).toEqual(['bon_a_savoir', 'theme_annee']);
  await choices.toggleHiddenHomeSection('theme_annee');
  expect(stored()).toEqual(['bon_a_savoir']);
});

test('the application is offered by a message without a recipient', async () => {
  const { app, phone } = await start();
  await shareApplication(app);
  // The message is read back from the decoded `text` parameter, so the test does not depend on how
  // the link is escaped.
  const link = new URL(phone.openedLinks[0]!);
  expect(link.searchParams.get('text')).toContain('Je viens de découvrir *Le Marelune*, une application');
});
