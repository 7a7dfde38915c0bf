/*
 * Runs the application against a test backend and follows a director through the weekly journals.
 * `openJournals` prepares three attached classes, two of them with a journal, and stops at the
 * open tab. The tests then decide, lose answers, go offline and have a text replaced, and compare
 * the screen with what the backend holds. Time passes when the phone's clock is advanced, which is
 * what lets a held visa go out. The last test calls the text functions directly.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { answerLost, unreachable } from '../../../../backend/http/trouble';
import { attachClasses, keepDirection, keepJournal } from '../../../../backend/sample/sampleDirection';
import { firstAccount, keepSchool, sampleSchool } from '../../../../backend/sample/sampleSchool';
import { startApplication } from '../../../../testing/startApplication';
import { testBackend } from '../../../../testing/testBackend';
import { loadSchools } from '../../../data/client/schoolData';
import { seededRandom } from '../../../platform/simulated/seededRandom';
import { routes } from '../../../routes';
import { columnLabel, statusLine, weekCounts, weekTitle } from './journalTexts';

/** A director whose teachers sent week 3, but for the one of CM2. */
async function openJournals() {
  const backend = testBackend();
  const application = await startApplication(backend);
  const { app, screen } = application;
  await loadSchools(app.api);
  const school = keepDirection(backend.data, firstAccount(backend.data));
  // Each level gets its own account and school. CM2 is attached without a journal, which makes the
  // "1 non soumis" of the counts, and the level serves as the journal's id.
  ['CM1', 'CM2', 'CE1'].forEach((level, index) => {
    keepSchool(backend.data, level, sampleSchool({ classes: { [level]: 2 }, random: seededRandom(index) }));
    const [attachment] = attachClasses(backend.data, school, level);
    if (level !== 'CM2') keepJournal(backend.data, attachment!, { id: level, version: 2 });
  });
  // Loaded beforehand, so that opening them later doesn't hold up a step.
  await Promise.all([routes.directorSpace, routes.journalToVisa].map((to) => to.load()));
  void app.navigator.open(routes.directorSpace);
  // The number in the tab's name counts the journals that wait for a decision.
  fireEvent.click(await screen.findByRole('tab', { name: 'Journaux (2)' }));
  return { backend, ...application };
}

test('a week is visaed, another sent back with what is to be corrected', async () => {
  const { backend, phone, screen, tap } = await openJournals();
  await screen.findByText('2 à viser · 0 visé · 1 non soumis');
  // Without a journal there is nothing to open, so the row is no button.
  expect(screen.queryByRole('button', { name: /CM2 A/ })).toBeNull();
  await tap(/^CM1 A/);
  await screen.findByText('Calcul : Le boulier');
  await screen.findByText('Aucune séance inscrite.');
  await tap('Viser');
  await screen.findByText('Semaine 3 de CM1 A visée.');
  await screen.findByText('1 à viser · 1 visé · 1 non soumis');
  // Taken back while the visa is still held: the list returns to its former counts and the backend
  // has seen no decision.
  await tap('Annuler');
  await screen.findByText('2 à viser · 0 visé · 1 non soumis');
  expect(backend.data.journals.all().map(({ statut }) => statut)).toEqual(['SOUMIS', 'SOUMIS']);
  await tap(/^CM1 A/);
  // The backend carries out the visa, but its answer doesn't arrive.
  backend.trouble.once(answerLost, 'POST /directeur/journal/decider');
  await tap('Viser');
  await screen.findByText('1 à viser · 1 visé · 1 non soumis');
  // Lets the holding time run out, so that the request is sent and fails.
  await phone.clock.advance(10_000);
  await screen.findByText('Semaine 3 de CM1 A : visa non envoyé. Pas de connexion au serveur.');
  await screen.findByRole('tab', { name: 'Journaux (1)', selected: true });
  // The failure is told, yet the count stays at one visaed: the list was read again and the server
  // knew the visa.
  await screen.findByText('1 à viser · 1 visé · 1 non soumis');

  await tap(/^CE1 A/);
  await tap('À revoir');
  await phone.clock.advance(10_000);
  // An empty comment is not accepted, and the dialog stays open for the text.
  await tap('Envoyer');
  await screen.findByText("Écrivez d'abord votre texte.");
  fireEvent.change(await screen.findByLabelText(/^Commentaire/), { target: { value: 'Précisez la séance' } });
  // The sending fails after the dialog has closed; the comment is kept for the second attempt
  // below.
  phone.offline = true;
  await tap('Envoyer');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  phone.offline = false;
  backend.trouble.once(unreachable, 'GET /directeur/journaux'); // what was decided is shown all the same
  await tap('À revoir'); // what was written is still there
  await tap('Envoyer');
  await screen.findByText('0 à viser · 1 visé · 1 non soumis');
  await screen.findByRole('tab', { name: 'Journaux', selected: true });
  const decided = backend.data.journals.all().map(({ id, statut, commentaire }) => [id, statut, commentaire]);
  // The visa whose answer was lost stands, and it carries no comment. The comment sent at the
  // second attempt is the one typed at the first.
  expect(decided).toEqual([
    ['CM1', 'VISE', null],
    ['CE1', 'A_REVOIR', 'Précisez la séance'],
  ]);
  // Read from the kept copy, which must have been changed along with the decision.
  phone.offline = true;
  await tap(/^CE1 A/);
  // `\s` also matches the no-break space that French typography puts before a colon.
  await screen.findByText(/^À revoir\s: Précisez la séance/);
});

test('a text that the teacher sent again meanwhile is shown before anything is decided about it', async () => {
  const { backend, screen, tap } = await openJournals();
  await tap(/^CM1 A/);
  await screen.findByText('Calcul : Le boulier');
  expect(screen.queryByText("Registre d'appel")).toBeNull(); // sent the day before the week began
  const [attachment] = backend.data.attachments.where(({ account }) => account === 'CM1');
  const jours = [{ nom: 'Lundi', date: '05/10/26', cases: { maths: [['Calcul', 'La retenue']] } }] as const;
  // The teacher's third version arrives while the second is still on screen. It has another id, so
  // a decision about the old id no longer fits.
  keepJournal(backend.data, attachment!, {
    ...{ id: 'CM1~3', version: 3, contenu: { jours }, commentaire: 'Quel calcul ?' },
    soumis_le: '2026-10-09T12:00:00.000Z',
  });
  await tap('À revoir');
  fireEvent.change(await screen.findByLabelText(/^Commentaire/), { target: { value: 'Précisez la séance' } });
  await tap('Envoyer');
  // The refusal makes the screen load again, which brings the new text in place of the old one.
  await screen.findByText(/^L'enseignant a renvoyé cette semaine/);
  await screen.findByText('Calcul : La retenue');
  screen.getByText(/^Correction demandée\s: Quel calcul/);
  // Sent on 9 October, after the week had begun, so the card appears although no register came
  // with it.
  screen.getByText("Registre d'appel");
  // The comment written for the old text is offered again, and this time goes out with the new id.
  await tap('À revoir');
  await tap('Envoyer');
  // One journal fewer is waiting, but none counts as visaed.
  await screen.findByText('1 à viser · 0 visé · 1 non soumis');
  expect(backend.data.journals.get(`${attachment!.id}|3`)).toMatchObject({ version: 3, statut: 'A_REVOIR' });
});

test('offline a week is read, and nothing is decided', async () => {
  const { phone, screen, tap } = await openJournals();
  // Opening the week while connected is what leaves a copy to read offline.
  await tap(/^CM1 A/);
  await screen.findByRole('button', { name: 'Viser' });
  phone.back();
  phone.offline = true;
  // The button goes with the closed screen; waiting for that keeps the last check from finding the
  // old one.
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Viser' })).toBeNull());
  await tap(/^CM1 A/);
  await screen.findByText('Calcul : Le boulier');
  expect(screen.queryByRole('button', { name: 'Viser' })).toBeNull();
});

test('weeks and statuses are told with what is known of them', () => {
  // A time after the date does no harm, and a Monday that is no date is repeated as it is.
  expect(weekTitle({ semaine: 4, lundi: '2026-10-19T00:00' })).toBe('Semaine 4 · lundi 19/10/26');
  expect([undefined, 'octobre'].map((lundi) => weekTitle({ semaine: 4, lundi }))).toEqual([
    'Semaine 4',
    'Semaine 4 · lundi octobre',
  ]);
  expect(weekCounts({ semaine: 4 })).toBe('0 à viser · 0 visé · 0 non soumis');
  // A missing comment leaves the place after the colon empty instead of printing "null".
  expect(statusLine({ statut: 'A_REVOIR', commentaire: null })).toBe('À revoir : ');
  expect(columnLabel({}, 'eps')).toBe('eps');
});
