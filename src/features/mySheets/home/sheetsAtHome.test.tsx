/*
 * Runs the welcome screen as a whole, on a simulated phone and backend, to check how sheets show
 * up there: the count of the day, the button of each lesson, the last work, and the way to
 * remediation. Each test starts from `welcome`, which sets up the data before it renders and
 * returns helpers for reading and tapping. Time moves when a test advances the phone's clock, so
 * the hour of the day is part of each scenario.
 */
import { fireEvent, render, screen, waitFor, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { unreachable } from '../../../../backend/http/trouble';
import { generateSheet } from '../../../../testing/sampleSheet';
import '../../../../testing/library';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { appView } from '../../../app';
import { AppError } from '../../../core/errors';
import { dataConsent } from '../../conditions';
import { WelcomeScreen } from '../../home';
import { editRecords } from '../../remediation/module/moduleContext';
import { openClassModule } from '../../remediation/module/openModule';
import { createSession } from '../../remediation/records/sessions';
import { activeClass } from '../../schools';
import { sheetCopies, sheetList } from '../../sheetCopies';
import { showSheetsAtHome } from '..';

/** On the home screen of a CM1, at 8 o'clock on Monday 5 October 2026, with a sheet for each discipline. */
async function welcome(...disciplines: string[]) {
  const { app, phone, backend, schoolClass } = await phoneWithClass();
  // Makes the Word export fail with a known message, which the deletion test looks for on the
  // screen.
  vi.spyOn(app.service(sheetCopies), 'exported').mockRejectedValue(new AppError('Le fichier manque.'));
  await app.service(dataConsent).recordDataConsent();
  // Consent and the active class are recorded before any sheet is generated and before the screen
  // is drawn.
  await app.service(activeClass).setActiveClass(schoolClass);
  for (const discipline of disciplines) await generateSheet(app, discipline);
  render(appView(app, WelcomeScreen));
  showSheetsAtHome(app);
  // The text of the number and that of its label run together without a space, hence « 1 / 9fiches
  // prêtes » in the expectations.
  const ready = () => screen.getByTestId('aujourdhui_chiffre_fiches').textContent;
  // Narrows the search to the list item of one lesson, since several lessons have a button of the
  // same name.
  const rowOf = (activity: string) => within(screen.getByText(activity).closest('li')!);
  // The parameter `within` hides the imported function of that name inside this helper; by default
  // the whole screen is searched.
  const tap = async (name: string | RegExp, within = screen) =>
    fireEvent.click(await within.findByRole('button', { name }));
  return { app, phone, backend, schoolClass, ready, rowOf, tap };
}

test('the day tells which lessons have a sheet; another one is begun with the choices that its lesson makes', async () => {
  const { phone, ready, rowOf, tap } = await welcome('Mathematiques');
  await expect.poll(ready).toMatch(/^1 \/ 9fiches prêtes$/);
  rowOf('Mathématiques').getByText('En cours · fiche prête');
  rowOf('Lecture').getByText('fiche à préparer');
  fireEvent.click(rowOf('Lecture').getByRole('button', { name: 'Préparer' }));
  // The lesson has passed its sub-subject on to the preparation, so « Lecture » is already chosen.
  await screen.findByRole('button', { name: /^Sous-matière : Lecture/ });
  phone.back();
  fireEvent.click(rowOf('Mathématiques').getByRole('button', { name: 'Voir la fiche' }));
  await screen.findByRole('button', { name: 'Modifier' });
  phone.back();
  await tap(/^Préparer une fiche/);
  await screen.findByRole('heading', { name: 'Préparer une fiche' });
  phone.back();
  await tap('Mes classes');
  // The banner of the next lesson, on another screen, finds the same sheet through its own button.
  await within(await screen.findByTestId('bandeau_prochain_cours')).findByRole('button', { name: 'Voir la fiche' });
});

test('once the day is over, the next one is prepared: its sheets are for its own lessons', async () => {
  const { phone, ready, rowOf, tap } = await welcome();
  phone.hide(); // else each minute is drawn
  // Ten hours on from 8 o'clock it is 18:00, when the card has turned to the next day.
  await phone.clock.advance(10 * 3_600_000);
  phone.resume();
  await screen.findByText('Demain · mardi 6 octobre');
  // The lessons are no longer of today, so the label names their weekday instead of saying «
  // prêtes ».
  await expect.poll(ready).toBe('0 / 8fiches pour mardi');
  fireEvent.click(rowOf('Histoire').getByRole('button', { name: 'Préparer' }));
  await screen.findByRole('button', { name: /^Séance : Séance/ });
  await tap(/^Leçon/);
  fireEvent.click((await screen.findAllByRole('radio'))[7]!);
  // The date is that of the lesson, 6 October, although the phone's clock still stands at the 5th.
  await screen.findByRole('button', { name: /^Date : 06\/10\/2026/ });
  await screen.findByText('45 min');
});

test('the last sheet is deleted, and comes back by « Annuler »; a refused export and deletion are told', async () => {
  const { phone, backend, ready, tap } = await welcome('EDHC');
  await tap('Exporter en Word');
  await screen.findByText('Le fichier manque.');
  await phone.clock.advance(4000);
  const remove = async () => {
    await tap('Supprimer');
    fireEvent.click(within(await screen.findByRole('dialog')).getByRole('button', { name: 'Supprimer' }));
  };
  // The id is needed to name the one request that is to fail.
  const [{ record }] = backend.data.sheets.all() as unknown as [{ record: { fiche_id: string } }];
  // Just the first attempt meets the failure: the first `remove` shows the message, the second one
  // succeeds.
  backend.trouble.once(unreachable, `POST /fiches/${record.fiche_id}/archiver`);
  await remove();
  await screen.findByText('Impossible de supprimer la fiche. Vérifiez votre connexion.');
  await phone.clock.advance(4000);
  await remove();
  // This wording is the one for a teacher without any sheet; a sheet that was merely old would
  // give the text about the last 8 hours.
  await screen.findByText("Aucune fiche pour l'instant. Touchez ici pour préparer votre première fiche.");
  await waitFor(() => expect(ready()).toMatch(/^0 /));
  await tap('Annuler');
  // The delete button is drawn for a sheet or a preparation but not for an invitation, so its
  // return shows that the sheet is back.
  await screen.findByTestId('dernier_travail_supprimer');
});

test('a lesson of remediation leads to its module, and to the sheet of the session that is planned for it', async () => {
  const { app, phone, schoolClass, rowOf } = await welcome();
  const [date, start, name] = ['2026-10-05', '10H15', 'Lecture (Remédiation)'];
  // Moves the clock from 8:00 to 9:30, ahead of the lesson of 10H15.
  await phone.clock.advance(90 * 60_000);
  fireEvent.click(await rowOf(name).findByRole('button', { name: 'Préparer' }));
  // No session is planned yet, so the tap falls back on the general screen of the module.
  await screen.findByText('Programmation et fiches');
  phone.back();
  const context = await openClassModule(app, schoolClass.classId);
  // `slotKey` has to match the lesson exactly: joined, it reads `2026-10-05|10H15|Lecture
  // (Remédiation)`. It ties the session to this lesson.
  await editRecords(context, (editing) =>
    createSession(editing, {
      ...{ discipline: 'lecture', slotKey: [date, start, name].join('|'), date, start, end: '10H45' },
      ...{ sharedFriday: false, schoolWeek: 4, source: { type: 'bibliotheque', ordre: 1, id: '' } },
    }),
  );
  await app.service(sheetList).load();
  // A planned session isn't yet a sheet, so the button still says « Préparer »; this time the tap
  // opens the session's own sheet.
  fireEvent.click(await rowOf(name).findByRole('button', { name: 'Préparer' }));
  expect((await screen.findByRole('article')).textContent).toContain('1/108');
  phone.back();
  // Coming back lets `openLessonSheets` go on to its refresh, after which the row tells that the
  // sheet is there.
  await rowOf(name).findByText('fiche prête');
});
