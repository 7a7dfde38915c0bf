/*
 * Drives the monthly distribution through the whole application, from opening the route to reading
 * the stored PDF. The tests cover the questions before texts are lost, the return of begun texts
 * after an abrupt end, and a programme that changes under an open editor. They tell the teacher's
 * text from a proposed one by its start: proposed texts begin with "- ", the typed one doesn't.
 */
import { readFileSync } from 'node:fs';
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { forLevel } from '../../../testing/forLevel';
import { readPdf } from '../../../testing/readPdf';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { myDocuments } from '../../documents/myDocuments';
import { routes } from '../../routes';
import { referenceDocuments } from '../programme';

test('a month is prepared, corrected and printed; the next one goes on from it', async () => {
  const { app, phone, screen } = await startApplication(testBackend(), { offline: true });
  void app.navigator.open(routes.monthlyDistribution, forLevel('CM1'));
  const columns = await screen.findAllByTestId(/^colonne_/);
  // Taken from the label of the last column shown, because the proposed weeks depend on the
  // calendar and the day.
  const lastWeek = Number(/Semaine (\d\d)/.exec(columns.at(-1)!.textContent!)![1]);
  fireEvent.click(screen.getByTestId('section_eps'));
  const text = screen.getByTestId<HTMLTextAreaElement>('texte_eps_0');
  expect(text.value).toMatch(/^- /);
  fireEvent.change(text, { target: { value: 'Le saut à la corde' } });
  // Opening the section has folded the cards into one line; the select of the week is only there
  // again after this tap.
  fireEvent.click(screen.getByTestId('parametres_resumes'));
  fireEvent.click(screen.getByRole('combobox', { name: 'Semaine de la colonne 1' }));
  const week = await screen.findByRole('option', { name: 'Semaine 20' });
  fireEvent.pointerDown(week);
  fireEvent.click(week);
  // "Continuer" turns the change down: the text typed in column 1 is still in the PDF at the end.
  fireEvent.click(await screen.findByRole('button', { name: 'Continuer' }));
  // Going back meets the guard for unsaved texts, and the same answer keeps the editor open.
  phone.back();
  fireEvent.click(await screen.findByRole('button', { name: 'Continuer' }));

  fireEvent.click(screen.getByTestId('bouton_generer_pdf'));
  fireEvent.click(await screen.findByTestId('generer_avec_signataires'));
  await screen.findByText('Fichier créé');
  // The last week shown is stored on printing, so that a later distribution can follow it.
  expect(phone.preferences.getNumber('repartition_derniere_semaine_A')).toBe(lastWeek);
  const store = app.service(myDocuments);
  const [kept] = await store.listMyDocuments();
  expect(kept).toMatchObject({ type: 'Répartition mensuelle' });
  const { pages } = await readPdf((await store.read(kept!))!.bytes);
  expect(pages[0]!.text).toContain('Le saut à la corde');
});

test('what was typed when the phone ended the application is there again, until it is in a document', async () => {
  const { app, phone, screen } = await startApplication(testBackend(), { offline: true });
  const open = async () => {
    void app.navigator.open(routes.monthlyDistribution, forLevel('CM1'));
    fireEvent.click(await screen.findByTestId('section_eps'));
    return screen.getByTestId<HTMLTextAreaElement>('texte_eps_0');
  };
  // The clock moves on 500 ms before the route is closed, which leaves time for the begun work to
  // be stored. The route is closed by its id and not with the back button, so no question has to
  // be answered.
  const end = async () => {
    await phone.clock.advance(500);
    app.navigator.close(app.navigator.routes.value[0]!.id);
    await waitFor(() => expect(app.navigator.routes.value).toHaveLength(0));
  };
  fireEvent.change(await open(), { target: { value: 'Le saut à la corde' } });
  // A function, since the line is drawn anew when the screen is opened again and must be looked up
  // each time.
  const month = () => screen.getByTestId('parametres_resumes').textContent;
  const before = month();
  await end();
  expect((await open()).value).toBe('Le saut à la corde');
  expect(month()).toBe(before);
  // Serves as an assertion, for getByText throws when nothing matches.
  screen.getByText(/ont été repris/);

  fireEvent.click(screen.getByTestId('bouton_generer_pdf'));
  fireEvent.click(await screen.findByTestId('generer_avec_signataires'));
  await screen.findByText('Fichier créé');
  // The first step back closes the message about the file; the editor is still open behind it and
  // is ended below.
  phone.back();
  await waitFor(() => expect(screen.queryByText('Fichier créé')).toBeNull());
  await end();
  // The text is in a document now, so the proposal is back in its place.
  expect((await open()).value).toMatch(/^- /);
});

test('a programme that comes while the month is open takes the place of the old one, which nobody has written', async () => {
  const backend = testBackend();
  const { app, phone, screen } = await startApplication(backend);
  void app.navigator.open(routes.monthlyDistribution, forLevel('CM1'));
  fireEvent.click(await screen.findByTestId('section_eps'));
  const text = screen.getByTestId<HTMLTextAreaElement>('texte_eps_0');
  expect(text.value).toMatch(/^- /);
  // The path is relative, so the tests have to run from the root of the project.
  const published = readFileSync('assets/data/programme_de_cours_officiel.json', 'utf8');
  const programme = published.replaceAll('"contenu": "- ', '"contenu": "- Nouveau : ');
  backend.content = { ...backend.content, curricula: { programme } };
  await app.service(referenceDocuments).refresh();
  // This is still the textarea found before the refresh: the editor took over the new programme
  // without being mounted again.
  await waitFor(() => expect(text.value).toMatch(/^- Nouveau/));
  // No question comes up here, which shows that texts replaced by a newer programme don't count as
  // the teacher's.
  phone.back();
  await waitFor(() => expect(app.navigator.routes.value).toHaveLength(0));
});
