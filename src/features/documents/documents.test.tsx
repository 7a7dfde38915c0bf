/*
 * Runs the document features through the started application, with a simulated phone and a test
 * backend in place of real ones. Each test starts its own application, acts through visible texts
 * and test ids, then checks both the screen and what the phone or the backend received. Several
 * calls are deliberately left pending while the test answers the sheet or dialog they opened, and
 * awaited afterwards. The phone's clock is moved by hand where one message has to make way for the
 * next.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { unreachable } from '../../../backend/http/trouble';
import { keepDirection } from '../../../backend/sample/sampleDirection';
import { firstAccount } from '../../../backend/sample/sampleSchool';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { myDocuments } from '../../documents/myDocuments';
import { routes } from '../../routes';
import { teacherProfile } from '../../data/teacherProfile';
import { directorStatus } from '../direction';
import { askDocumentSignatures, sendDocumentToDirection, showFileCreatedSheet } from './index';

/**
 * In base64 these four bytes are `JVBERg==`, which the last test expects in the backend.
 */
const bytes = new TextEncoder().encode('%PDF');
const start = async () => {
  const backend = testBackend();
  const application = await startApplication(backend);
  /** What closed a moment ago still plays its closing: the last one is meant. */
  const tap = async (text: string) => fireEvent.click((await application.screen.findAllByText(text)).at(-1)!);
  return { ...application, backend, tap };
};

test('who signs is asked once, and proposed the next time', async () => {
  const { app, backend, screen } = await start();
  await app
    .service(teacherProfile)
    .saveTeacherProfileFields({ fullName: 'KOFFI Aya', civility: 'Mme', adviserCivility: 'M.' });

  const asked = { kind: 'registre', classId: 'CLS-1' } as const;
  // Not awaited here: it settles only once the sheet is answered below.
  const first = askDocumentSignatures(app, asked);
  await screen.findByText('La maîtresse');
  // Nothing is stored yet, so the sheet starts from the defaults of `registre`, director and
  // adviser. Neither has a name in the profile, hence both in the warning.
  screen.getByText(/^Nom non renseigné dans « Mon profil » : Le directeur, Le conseiller pédagogique\. La ligne/);
  // The first two clicks untick the defaults and the third ticks the teacher, whose name is known,
  // so the warning goes.
  fireEvent.click(screen.getByTestId('signataire_directeur'));
  fireEvent.click(screen.getByTestId('signataire_conseiller'));
  fireEvent.click(screen.getByTestId('signataire_maitre'));
  expect(screen.queryByTestId('avertissement_noms_manquants')).toBeNull();
  fireEvent.click(screen.getByTestId('generer_avec_signataires'));
  expect(await first).toEqual([{ role: 'maitre', title: 'La maîtresse', name: 'KOFFI Aya' }]);

  // whoever directs the school need not type her name again
  const status = app.service(directorStatus);
  await status.fetchState();
  keepDirection(backend.data, firstAccount(backend.data));
  // The direction was put straight into the backend's data, so the application has to fetch its
  // state again to learn of it.
  await status.fetchState();
  await status.settled();
  const second = askDocumentSignatures(app, asked);
  await screen.findByText('KOUASSI Aya');
  screen.getByText('La directrice');
  // The teacher is ticked because of the stored answer; the defaults of `registre` do not include
  // that role.
  await waitFor(() => expect(screen.getByTestId<HTMLInputElement>('signataire_maitre').checked).toBe(true));
  // Unticked, then left with back: the answer is undefined and the stored choice must still be
  // `maitre`.
  fireEvent.click(screen.getByTestId('signataire_maitre'));
  await app.navigator.back();
  expect(await second).toBeUndefined();
  expect(app.platform.preferences.getList('signataires_registre')).toEqual(['maitre']);
});

test('a new document is kept, then shared with a fresh tap, or handed over where sharing is not possible', async () => {
  const { app, phone, screen, tap } = await start();
  // No copy reaches the downloads, so the message names « Mes documents » alone.
  phone.downloads.save = () => Promise.resolve(undefined);
  // Used up in order: the first file meets `needsTap`, then `done` after the fresh tap; the second
  // file meets `unavailable`.
  phone.shareResults.push('needsTap', 'done', 'unavailable');
  const file = { name: 'Liste_CM1.docx', bytes };

  const shared = showFileCreatedSheet(app, file, { shareText: 'Liste · CM1' });
  await screen.findByText('Copie enregistrée dans « Mes documents » (gardée 30 jours).');
  await tap('Partager');
  await screen.findByText('Le document est prêt');
  await tap('Partager');
  await shared;
  const kept = { name: 'Liste_CM1_20261005-080000.docx', bytes };
  // Two attempts, both with the same file and text: the fresh tap repeats the whole share.
  expect(phone.shared).toMatchObject([0, 1].map(() => ({ files: [kept], text: 'Liste · CM1' })));

  const handedOver = showFileCreatedSheet(app, file);
  // The same name at the same moment gets `-2`, so the first document is not overwritten.
  await screen.findByText('Liste_CM1_20261005-080000-2.docx');
  await tap('Partager');
  await handedOver;
  // With sharing unavailable, `shareDocument` opens the file instead.
  expect(phone.opened).toEqual([{ ...kept, name: 'Liste_CM1_20261005-080000-2.docx' }]);
  await screen.findByText(/partagez-le de là/);
});

test('"Mes documents" shows what is kept, by category, and deletes after asking', async () => {
  const { app, phone, screen, tap } = await start();
  const store = app.service(myDocuments);
  // Two documents of different types, since the category chips appear only from two types on.
  await store.copyToDownloads('Registre_mars.pdf', bytes);
  const list = await store.copyToDownloads('Liste_CM1_A.docx', bytes);
  void app.navigator.open(routes.myDocuments);

  fireEvent.click(await screen.findByRole('radio', { name: "Registre d'appel" }));
  expect(screen.queryByText('Liste CM1 A.docx')).toBeNull();
  await tap('Registre mars.pdf');
  await waitFor(() => expect(phone.opened).toHaveLength(1));

  // Printing now fails, so `printDocument` opens the file instead and the count of opened files
  // goes from one to two.
  phone.prints = false;
  fireEvent.click(screen.getByRole('button', { name: /^Actions/ }));
  await tap('Imprimer');
  await screen.findByText(/imprimez-le de là/);
  expect(phone.opened).toHaveLength(2);
  await phone.clock.advance(4000);

  fireEvent.click(screen.getByRole('button', { name: /^Actions/ }));
  await tap('Supprimer');
  await screen.findByText(/La copie de Téléchargements\/Marelune\/Mes documents reste sur le téléphone/);
  // The second `Supprimer` answers the confirmation; `tap` takes the last match, which is the
  // dialog's button.
  await tap('Supprimer');
  await screen.findByText('Document supprimé de « Mes documents ».');

  // Removes the file but not its entry in the list. Tapping the entry then finds nothing to read,
  // and the reload empties the page.
  await phone.files.delete(`documents/mes_documents/${list.name}`);
  await tap('Liste CM1 A.docx');
  await screen.findByText(/Aucun document pour l'instant/);
  await phone.clock.advance(4000);
  await screen.findByText("Ce document n'est plus sur le téléphone.");
});

test('a document goes to the direction once the teacher agrees, and its next copy replaces it', async () => {
  const { app, backend, phone, screen, tap } = await start();
  const document = {
    categorie: 'liste_classe',
    titre: 'Liste — CM1',
    schoolClass: { classId: 'CLS-1', schoolYear: '2026 / 2027' },
  } as const;
  const send = async (button: string) => {
    const sent = sendDocumentToDirection(app, document, { name: 'Liste.XLSX', bytes });
    await screen.findByText(/« Liste — CM1 » sera transmis .* \(copie du fichier Excel\)/);
    await tap(button);
    return sent;
  };
  expect(await send('Annuler')).toBe(false);
  // Agreed this time, but the class is not attached to a direction yet, so the message offers to
  // attach it rather than to retry.
  expect(await send('Envoyer')).toBe(false);
  await screen.findByText(/^Document non envoyé\. Rattachez d'abord votre classe de 2026-2027/);
  await tap('Rattacher ma classe');
  await screen.findByText('Rattacher ma classe à mon établissement');
  await app.navigator.back();

  keepDirection(backend.data, firstAccount(backend.data), { nom: 'EPP Cocody 1' });
  await phone.clock.advance(4000);
  // Only the next request fails, so the retry gets through.
  backend.trouble.once(unreachable, 'POST /directeur/document');
  expect(await send('Envoyer')).toBe(false);
  await screen.findByText('Document non envoyé. Pas de connexion au serveur.');
  await tap('Réessayer'); // without the question
  await screen.findByText('Document envoyé à EPP Cocody 1.');
  await phone.clock.advance(4000);
  // Same category and class, and no part: the backend replaces the copy sent by the retry, and one
  // document remains.
  expect(await send('Envoyer')).toBe(true);
  await screen.findByText('Nouvelle copie envoyée à EPP Cocody 1.');
  expect(backend.data.sentDocuments.all()).toMatchObject([{ nom_fichier: 'Liste.XLSX', octets: 'JVBERg==' }]);
});
