import { fireEvent } from '@testing-library/react';
import { expect, test } from 'vitest';
import { readPdf } from '../../../testing/readPdf';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { myDocuments } from '../../documents/myDocuments';
import { routes } from '../../routes';

test('a month is prepared, corrected and printed; the next one goes on from it', async () => {
  const { app, phone, screen } = await startApplication(testBackend(), { offline: true });
  void app.navigator.open(routes.monthlyDistribution, { level: 'CM1' });
  const columns = await screen.findAllByTestId(/^colonne_/);
  const lastWeek = Number(/Semaine (\d\d)/.exec(columns.at(-1)!.textContent!)![1]);
  fireEvent.click(screen.getByTestId('section_eps'));
  const text = screen.getByTestId<HTMLTextAreaElement>('texte_eps_0');
  expect(text.value).toMatch(/^- /);
  fireEvent.change(text, { target: { value: 'Le saut à la corde' } });
  fireEvent.click(screen.getByTestId('parametres_resumes'));
  fireEvent.click(screen.getByRole('combobox', { name: 'Semaine de la colonne 1' }));
  const week = await screen.findByRole('option', { name: 'Semaine 20' });
  fireEvent.pointerDown(week);
  fireEvent.click(week);
  fireEvent.click(await screen.findByRole('button', { name: 'Continuer' }));
  phone.back();
  fireEvent.click(await screen.findByRole('button', { name: 'Continuer' }));

  fireEvent.click(screen.getByTestId('bouton_generer_pdf'));
  fireEvent.click(await screen.findByTestId('generer_avec_signataires'));
  await screen.findByText('Fichier créé');
  expect(phone.preferences.getNumber('repartition_derniere_semaine_CM1')).toBe(lastWeek);
  const store = app.service(myDocuments);
  const [kept] = await store.list();
  expect(kept).toMatchObject({ type: 'Répartition mensuelle' });
  const { pages } = await readPdf((await store.read(kept!))!.bytes);
  expect(pages[0]!.text).toContain('Le saut à la corde');
});
