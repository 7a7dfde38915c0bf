/*
 * Drives the search screen inside the whole application, with a sample class and a simulated
 * phone. Results are awaited by their headings or testIds, because the list is read asynchronously
 * and the query is deferred. Between them the tests cover what is found, telling namesakes apart,
 * opening a result during a slow reading, and the life of the microphone.
 */
import { fireEvent } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openWithClass } from '../../../testing/openWithClass';
import { updatePupil } from '../../data/client/pupilEdits';
import { myDocuments } from '../../documents/myDocuments';
import { routes } from '../../routes';

/** The search above a school with a CM2 of twelve pupils. */
async function openSearch() {
  const { app, phone, screen, sample } = await openWithClass({ level: 'CM2', pupils: 12 });
  // The search looks at a document's type and name, not its content, so a single byte will do.
  await app.service(myDocuments).copyToDownloads('liste_eleves.pdf', new Uint8Array([1]));
  // Not awaited: the promise ends only when the screen is left again.
  void app.navigator.open(routes.search);
  const field = await screen.findByTestId('recherche_champ');
  const search = (value: string) => fireEvent.change(field, { target: { value } });
  return { app, phone, screen, sample, field, search };
}

// One long walk through a single open screen, so each search also proves that the one before
// leaves nothing behind.
test('pupils, documents, lessons and screens are found; what changed meanwhile too', async () => {
  const { app, phone, screen, sample, search } = await openSearch();
  // The pupils' names don't hold this text; they are found by the class label in their subtitle.
  search('cm2 a');
  await screen.findByText('Élèves (12)');
  // Twelve are found and eight shown, which leaves the 4 of the next line.
  expect(screen.getAllByTestId(/^recherche_Élèves_/)).toHaveLength(8);
  screen.getByText('… et 4 autres : précisez votre recherche.');
  search('  fraction ');
  await screen.findByText(/^Programme CM2 \(\d+\)$/);
  // Neither capitals nor accents count: the file is called « liste », without an accent.
  search('LISTÉ');
  await screen.findByText('Mes documents (1)');
  search('reglages');
  await screen.findByText('Écrans (1)');
  for (const [asked, found] of [
    ['schemas', 'Outils_Schémas et cartes'],
    ['calculatrice', 'Outils_Calculatrice'],
    ['cantine', 'Outils_Cantine'],
    ['corbeille', 'Écrans_Corbeille'],
    ['téléphone', 'Écrans_Mes appareils'],
    ['parrainage', 'Écrans_Parrainage & Récompenses'],
    ['service client', 'Écrans_Écrire au service client'],
    ['tutoriel', 'Outils_Bon à savoir'],
    ['fiche de préparation', 'Écrans_Préparer une fiche'],
    ['fiche de leçon', 'Écrans_Préparer une fiche'],
    ['convertisseur', 'Outils_Conversions'],
    ['la coopérative', 'Outils_Coopérative'],
    ['médaille', 'Outils_Formation continue'],
    ['personnel', 'Écrans_Ma fiche du personnel'],
    ['serpent', 'Bon à savoir_Une morsure de serpent'],
  ]) {
    // Each round waits for its own row, as the results come later than the change of the field.
    search(asked!);
    await screen.findByTestId(`recherche_${found}`);
  }
  for (const [asked, offered] of [
    ['notes', 'Saisie des notes'],
    ['moyenne', 'Résultats des compositions'],
    ['bulletins', 'Bulletins de la classe (PDF)'],
    ['importer', 'Importer depuis Excel'],
    ['saisir les notes', 'Saisie des notes'],
    ['liste de la classe', 'Liste des élèves (PDF / Word)'],
    ['moyennes de la classe', 'Résultats des compositions'],
  ]) {
    search(asked!);
    // What a class offers is listed under the name of that class, so the testId begins with « CM2
    // A » and not with a fixed heading.
    await screen.findByTestId(`recherche_CM2 A_${offered}`);
  }
  // Two characters are needed after trimming, so this brings back the hint.
  search(' x ');
  await screen.findByText(/^Tapez au moins deux lettres/);

  const { school_id, classroom_id, student_id, nom, prenoms } = sample.pupils[0]!;
  search(`${prenoms} ${nom}`);
  // The query had the first names in front while the title begins with the surname: the order of
  // words doesn't matter. The first match is taken, as names in the sample may repeat.
  fireEvent.click((await screen.findAllByTestId(`recherche_Élèves_${nom} ${prenoms}`))[0]!);
  await screen.findByText("Modifier l'élève");
  // Changed behind the open form, so only a new reading after the return can bring the new name
  // into the search.
  await updatePupil(app.api, { schoolId: school_id, classId: classroom_id }, student_id, { nom: 'ZÉZÉ' });
  phone.back();
  await expect.poll(() => screen.queryByText("Modifier l'élève")).toBeNull();
  search('zeze');
  await screen.findByText('Élèves (1)');
  // The start of a word finds the whole word, but a longer query doesn't find a shorter name.
  search('zezette');
  await screen.findByText('Aucun résultat pour « zezette ».');
});

// Both children get one name, so only the subtitle, with class and date of birth, can tell which
// row is whose.
test('two children of one name are told apart, and so are their classes', async () => {
  const { app, sample, screen } = await openWithClass({ level: 'CM2', pupils: 3 });
  const [one, other] = sample.pupils;
  const { nom, prenoms } = one!;
  const place = { schoolId: one!.school_id, classId: one!.classroom_id };
  await updatePupil(app.api, place, other!.student_id, { nom, prenoms, date_naissance: '2015-03-07' });
  void app.navigator.open(routes.search);
  fireEvent.change(await screen.findByTestId('recherche_champ'), { target: { value: nom } });
  // The form must then show this date, which proves that the row opened the second child and not
  // the first.
  fireEvent.click(await screen.findByText(/^CM2 A · Née? le 07\/03\/15$/));
  await screen.findByText('CM2 A', { selector: 'header *' }); // the form says whose class it is
  expect((await screen.findByLabelText<HTMLInputElement>(/^Date de naissance/)).value).toBe('07/03/15');
});

test('a result opens while the phone still reads again what can be found', async () => {
  const { app, phone, screen, search } = await openSearch();
  search('Dictionnaire');
  await screen.findByText('Outils (1)');
  // A promise that never settles holds up the whole reading after the return, since all sources
  // are awaited together. The list read before must go on serving.
  vi.spyOn(app.service(myDocuments), 'listMyDocuments').mockReturnValue(new Promise(() => {})); // a slow phone
  fireEvent.click(screen.getByTestId('recherche_Outils_Dictionnaire'));
  await screen.findByTestId('recherche_dictionnaire');
  phone.back();
  await expect.poll(() => screen.queryByTestId('recherche_dictionnaire')).toBeNull();
  search('Conjugueur');
  fireEvent.click(await screen.findByTestId('recherche_Outils_Conjugueur'));
  await screen.findByRole('heading', { name: 'Conjugueur' });
});

// One button both opens and closes the microphone, so `speak` is a toggle.
test('what the teacher says is searched; typing or leaving closes the microphone', async () => {
  const { phone, screen, field, search } = await openSearch();
  const speak = () => fireEvent.click(screen.getByTestId('bouton_dictee'));
  speak();
  await screen.findByText(/^La recherche vocale n'est pas disponible/);
  // Until this is set, a tap shows the message and opens no session.
  phone.canListen = true;
  speak();
  // Each text heard replaces the whole field: « mes » and then « mes classes » leave only the
  // second.
  phone.say('mes', false);
  phone.say('mes classes');
  await expect.poll(() => (field as HTMLInputElement).value).toBe('mes classes');
  expect(phone.listening).toBe(true);
  // Emptying the field counts as typing too.
  search('');
  expect(phone.listening).toBe(false);

  speak();
  expect(phone.listening).toBe(true);
  // The microphone closes when the screen is unmounted, which may come a little after the tap,
  // hence the poll.
  phone.back();
  await expect.poll(() => phone.listening).toBe(false);
});
