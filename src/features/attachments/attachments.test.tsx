/*
 * These tests play whole conversations between a teacher's phone, a director's phone and one
 * sample backend, from asking for an attachment to sending the personnel sheet. Each test seeds
 * `backend.data` before it opens the screen concerned, then taps and types through the visible
 * French texts. Requests are made to fail through `backend.trouble`: `once` spoils one request,
 * `begin` spoils them until the function it returns is called. Steps build on each other, so a
 * test has to be read from its top. Most tests end by comparing what the backend then holds.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { answerLost, unreachable } from '../../../backend/http/trouble';
import { phoneForDirection } from '../../../testing/phoneForDirection';
import { attachClasses, keepDirection } from '../../../backend/sample/sampleDirection';
import { keepSchool, sampleSchool } from '../../../backend/sample/sampleSchool';
import { testBackend } from '../../../testing/testBackend';
import { routes } from '../../routes';
import { teacherProfile } from '../../data/teacherProfile';
import { classHub } from '../schools';

test('a teacher attaches a class with the code and an agreement; the director confirms it', async () => {
  const backend = testBackend();
  const teacher = await phoneForDirection(backend);
  const director = await phoneForDirection(backend);
  // The CM1 class belongs to the teacher's account and the code to the director's, so the two are
  // linked only by what the test does on screen.
  keepSchool(backend.data, teacher.account, sampleSchool({ classes: { CM1: 6 } }));
  const school = keepDirection(backend.data, director.account, { code: 'ABCD-EFGH-JK' });

  await teacher.openSpace(routes.attachClass);
  await teacher.tap('Rattacher une classe');
  await teacher.screen.findByText('Jamais partagé :');
  const send = () => teacher.screen.getByRole('button', { name: 'Envoyer la demande' });
  // Three spaces count as no code. The name is filled in and the box ticked, so the code is the
  // one thing left for the form to complain about.
  await teacher.type("Code de l'établissement", '   ');
  await teacher.type('Nom montré à la direction', ' KONAN Yao ');
  fireEvent.click(teacher.screen.getByRole('checkbox'));
  fireEvent.click(send());
  await teacher.screen.findByText("Indiquez le code de l'établissement.");
  // This code differs from the right one in its last letter alone, so the form lets it through and
  // the answer is that it does not exist.
  await teacher.type("Code de l'établissement", ' abcd efgh jl ');
  await teacher.tap('Envoyer la demande');
  await teacher.screen.findByText(/^Ce code n'existe pas/);
  // Small letters, spaces instead of hyphens and blanks around the code still find 'ABCD-EFGH-JK'.
  await teacher.type("Code de l'établissement", ' abcd efgh jk ');
  // The teacher is told that there is no connection, yet the request turns up in the list
  // afterwards: it had been recorded, and only the answer went missing.
  backend.trouble.once(answerLost, 'POST /directeur/rattacher');
  await teacher.tap('Envoyer la demande');
  await teacher.screen.findByText('Pas de connexion au serveur.');
  teacher.phone.back();
  await teacher.tap('Quitter');
  await teacher.screen.findByText(/^CM1 A · .* — En attente de confirmation$/);

  await director.openSpace();
  const openTab = async (name: string) => fireEvent.click(await director.screen.findByRole('tab', { name }));
  await openTab('Classes');
  await director.screen.findByText(/^Aucune classe rattachée/);
  await openTab('Tableau de bord');
  await director.tap('1 demande à confirmer');
  await director.screen.findByRole('tab', { name: 'Enseignants (1)', selected: true });
  await director.screen.findByText(/^KONAN Yao — demande du/);
  // Refusing empties the list of requests, and 'Annuler' takes the refusal back. Without that step
  // there would be no request left for 'Confirmer' to act on.
  await director.tap('Refuser');
  await director.screen.findByText('Demande refusée : KONAN Yao, CM1 A.');
  await director.screen.findByText('Demandes de rattachement (0)');
  await director.tap('Annuler');
  backend.trouble.once(unreachable, 'GET /directeur/rattachements'); // what was decided is shown all the same
  await director.tap('Confirmer');
  // Read at once, without waiting: while the confirmation is under way, the opposite decision
  // cannot be tapped.
  expect(director.screen.getByText('Refuser')).toHaveProperty('disabled', true);
  await director.screen.findByText('Enseignants rattachés (1)');
  await director.screen.findByText('Demandes de rattachement (0)');
  await openTab('Classes');
  await director.screen.findByRole('button', { name: /^CM1 CM1 A/ });

  // The teacher's phone shows the director's decision after it has asked again.
  fireEvent.click(teacher.screen.getByTitle('Actualiser'));
  await teacher.screen.findByText(/— Rattachée$/);
  // The agreement can be withdrawn and given back while the class stays attached.
  await teacher.tap('Retirer mon accord de partage');
  await teacher.screen.findByText(/partage nominatif retiré/);
  await teacher.tap('Annuler');
  await teacher.screen.findByText(/partage nominatif accepté/);
  await teacher.tap('Corriger mon nom');
  await teacher.type('Nom et prénoms', 'KONAN Yao Bertin');
  await teacher.tap('Enregistrer');
  await teacher.screen.findByText(/au nom de KONAN Yao Bertin/);
  await teacher.tap('Quitter (départ, mutation)');
  await teacher.screen.findByText(/^La direction de « .* » ne pourra plus consulter CM1 A\./);
  await teacher.tap('Oui');
  await teacher.screen.findByText(/— Quittée$/);
  // An array given to `toMatchObject` must also have the same length, so this proves that the
  // school has exactly one attachment. It went through refusal, confirmation, correction and
  // leaving, and is kept as 'TERMINE' instead of being deleted.
  expect(backend.data.attachments.where((one) => one.etablissement_id === school.id)).toMatchObject([
    { statut: 'TERMINE', nom_enseignant: 'KONAN Yao Bertin' },
  ]);

  // the school's papers give its director one name, in her own class too
  await director.tap('Ma classe');
  await director.tap('Rattacher une classe');
  const name = await director.screen.findByLabelText<HTMLInputElement>('Nom montré à la direction');
  expect(name.value).toBe(school.role.nom);
});

test('a teacher without a class makes it where it is attached; it is asked for once the backend has it', async () => {
  const backend = testBackend();
  const teacher = await phoneForDirection(backend);
  const { account, app, screen, tap, type } = teacher;
  keepSchool(backend.data, account, sampleSchool({ classes: {} }));
  await app.service(classHub).load();
  keepDirection(backend.data, 'director', { code: 'ABCD-EFGH-JK' });
  await teacher.openSpace(routes.attachClass);
  await tap('Rattacher une classe');
  await type("Code de l'établissement", 'ABCD-EFGH-JK');
  await type('Nom montré à la direction', 'KONAN Yao');
  await tap('Créer ma classe');
  // The failure lasts until `online()` is called, so the new class exists on the phone alone when
  // the first request for its attachment is tried.
  const online = backend.trouble.begin(unreachable, 'POST /sync/operations');
  await type('Nom de la classe', 'CM1 A');
  await tap('Ajouter');
  const chosen = () => screen.getByRole('combobox', { name: /^Classe/ }).textContent;
  // The class just made is selected without a further tap.
  await waitFor(() => expect(chosen()).toMatch(/^CM1 A/));
  fireEvent.click(screen.getByRole('checkbox'));
  await tap('Envoyer la demande');
  await screen.findByText(/^Cette classe n'est pas encore sur le serveur/);
  // The choice survives the failed attempt, so the second tap on the same button is enough once
  // the backend can be reached.
  expect(chosen()).toMatch(/^CM1 A/);
  online();
  await tap('Envoyer la demande');
  await screen.findByText(/^CM1 A · .* — En attente de confirmation$/);
});

test('a kindergarten teacher who agreed before observations were named is asked for them', async () => {
  const backend = testBackend();
  const teacher = await phoneForDirection(backend);
  const { account, screen, tap } = teacher;
  keepSchool(backend.data, account, sampleSchool({ classes: { GS: 3 } }));
  // The attachment is seeded with accord '1', which makes the app ask for the wider agreement;
  // accepting it must store '2'.
  const [attachment] = attachClasses(backend.data, keepDirection(backend.data, 'director'), account, { accord: '1' });
  await teacher.openSpace();
  await tap(/^Partager aussi mes observations/);
  await tap("J'accepte");
  await waitFor(() => expect(screen.queryByText('Partager aussi mes observations')).toBeNull());
  expect(backend.data.attachments.get(attachment!.id)!.accord).toBe('2');
});

test('the personnel sheet begins with the profile, stays on the phone, and is sent and withdrawn', async () => {
  const backend = testBackend();
  const { app, account, phone, screen, tap, type } = await phoneForDirection(backend);
  keepSchool(backend.data, account, sampleSchool({ classes: { CM1: 6 } }));
  attachClasses(backend.data, keepDirection(backend.data, 'director'), account);
  await app
    .service(teacherProfile)
    .saveTeacherProfileFields({ fullName: 'Koffi Aya', civility: 'Mlle', contact: '0701020304' });
  const open = async () => {
    await routes.personnelSheet.load();
    void app.navigator.open(routes.personnelSheet);
  };
  // The first question about earlier sendings fails, which has to read differently from a sheet
  // that was not sent.
  backend.trouble.once(unreachable, 'GET /directeur/mes-envois');
  await open();
  await screen.findByText('Impossible de vérifier si votre fiche a été envoyée.');
  await tap('Réessayer');
  await screen.findByText('Pas encore envoyée.');
  // Both values come from the profile: 'Koffi Aya' is put in capitals, and 'Mlle' gives the genre
  // 'F'.
  expect(screen.getByLabelText<HTMLInputElement>('Nom et prénoms').value).toBe('KOFFI AYA');
  expect(screen.getByTestId('fiche_genre').textContent).toBe('F');

  await type('Nom et prénoms', '  ');
  await tap('Envoyer au directeur');
  await screen.findByText('Indiquez votre nom et vos prénoms.');
  // The blanks around both values are deliberate: the draft must keep them, while the sheet that
  // is sent must not.
  await type('Nom et prénoms', 'KOFFI AYA ');
  await type('Matricule', ' 345120K ');
  // Time has to pass on the phone's clock before the screen goes, so that the begun sheet is kept.
  await phone.clock.advance(500);
  app.navigator.close(app.navigator.routes.value.at(-1)!.id); // the phone ends the application
  await waitFor(() => expect(screen.queryByText('Ma fiche du personnel')).toBeNull());
  await open();
  // The blanks show that this is the draft as it was typed, since a saved sheet would have been
  // trimmed.
  expect((await screen.findByLabelText<HTMLInputElement>('Matricule')).value).toBe(' 345120K ');
  await tap('Envoyer au directeur');
  await tap('Envoyer');
  await screen.findByText(/^Envoyée le .* à EPP Cocody 3\.$/);
  // What arrives is trimmed, and a field left blank arrives as an empty text instead of being
  // absent.
  expect(backend.data.sendings.all()).toMatchObject([
    { type: 'FICHE_PERSONNEL', contenu: { nom: 'KOFFI AYA', genre: 'F', matricule: '345120K', contact2: '' } },
  ]);
  await tap("Retirer l'envoi");
  await screen.findByText('Pas encore envoyée.');
  expect(backend.data.sendings.all()).toEqual([]);

  // Sending has saved the sheet, so going back asks no question. The number found on reopening is
  // the trimmed one, and withdrawing the sending did not remove it from the phone.
  await app.navigator.back();
  await waitFor(() => expect(screen.queryByText('Ma fiche du personnel')).toBeNull());
  await open();
  expect((await screen.findByLabelText<HTMLInputElement>('Matricule')).value).toBe('345120K');
});
