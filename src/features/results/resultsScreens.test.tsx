/*
 * Drives the result screens as a teacher would, with the real routes and services running against
 * a simulated phone and backend. Most tests take a class from phoneWithClass, record the data
 * consent, render the app and open a route; knownClass does this and first brings the class's
 * marks onto the phone. Network trouble is set per request: `begin` returns the function that ends
 * it, so a test decides when an answer becomes possible. Texts are matched on `textContent`, where
 * neighbouring elements run together without spaces.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { MarkRecord } from '../../../backend/data/model';
import { silent, unreachable } from '../../../backend/http/trouble';
import '../../../testing/library';
import { phoneWithClass } from '../../../testing/phoneWithClass';
import { startServices } from '../../../testing/startServices';
import { appView } from '../../app';
import { saveComment } from '../../data/client/markEdits';
import { updatePupil } from '../../data/client/pupilEdits';
import { refreshClassMarks } from '../../data/client/schoolData';
import { settle } from '../../platform/simulated/simulatedClock';
import { routes } from '../../routes';
import { dataConsent } from '../conditions';

const text = (testId: string) => screen.getByTestId(testId).textContent;
const button = (name: string | RegExp) => screen.findByRole('button', { name });

/** A class of three with a year of marks, all of them on the phone. */
async function knownClass(keeps?: (mark: MarkRecord) => boolean) {
  // `keeps` filters the marks the class starts with; left out, the whole year is there.
  const known = await phoneWithClass({ keeps });
  const { app, place } = known;
  await app.service(dataConsent).recordDataConsent();
  // The marks have to be on the phone before a test goes offline, or there would be nothing to
  // calculate averages and ranks from.
  await refreshClassMarks(app.api, place.schoolId, place.classId, place.schoolYear);
  render(appView(app, () => <p>Accueil</p>));
  return known;
}

test('a mark corrected offline on the transcript changes average, total and rank at once', async () => {
  const { app, phone, schoolClass, pupils } = await knownClass();
  // From here on nothing can come from the backend: the new average, total and rank have to be
  // worked out on the phone, which the local calculation indicator confirms.
  phone.offline = true;
  const pupil = { ...pupils[0]!, sexe: 'F' };
  void app.navigator.open(routes.pupilTranscript, { schoolClass, pupil });
  await screen.findByTestId('indicateur_calcul_local');
  // Marks are entered on the app's own keypad, one key at a time, so '50' is the keys 5 and 0.
  const type = (...keys: string[]) => keys.forEach((key) => fireEvent.click(screen.getByTestId(`touche_${key}`)));
  fireEvent.click(screen.getByTestId('note_Exploitation de texte_Composition 1'));
  await screen.findByTestId('feuille_matiere');
  // The subjects are in the order in which 'suivant' moves through the sheet. Four marks make 50 +
  // 50 + 20 + 49 = 169 of 170, and 169 / 170 × 20 = 19,88.
  for (const [subject, mark] of [
    ['Exploitation de texte', '50'],
    ['Éveil au milieu', '50'],
    ['Dictée', '20'],
    ['Mathématiques', '49'],
  ] as const) {
    // The sheet has to show the next subject before the keys are touched, otherwise the digits
    // would go to the previous one.
    await waitFor(() => expect(text('feuille_matiere')).toBe(subject));
    type(...mark.split(''), 'suivant');
  }
  await waitFor(() =>
    expect(text('resultat_evaluation')).toMatch(/Moyenne19,88 \/ 20Total169 \/ 170Rang1(re|er) \/ 3$/),
  );
  // The message about Dictée holds the mark that was replaced. It is read from there, so the test
  // needs no knowledge of the generated marks to check that 'Annuler' brings it back.
  const [, before] = / au lieu de (\S+) \(Dictée/.exec((await screen.findByText(/^Note : 20/)).textContent)!;
  fireEvent.click(await button('Annuler'));
  await waitFor(() => expect(text('note_Dictee_Composition 1')).toBe(`Dictée${before} / 20`));

  fireEvent.click(screen.getByRole('tab', { name: 'Informations' }));
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Très bon travail.' } });
  // Going back with an unsaved appreciation asks first; 'Rester' keeps both the screen and the
  // text, which the next step relies on.
  phone.back();
  fireEvent.click(await button('Rester'));
  // Making the PDF saves the typed text before asking who signs.
  fireEvent.click(await button('Générer le PDF')); // says what stands in the field
  await screen.findByText('Appréciation enregistrée.');
  await screen.findByTestId('generer_avec_signataires');
  // The first step back closes only the sheet of signatories, the second leaves the transcript. No
  // question comes this time, because the appreciation has been saved.
  phone.back();
  await waitFor(() => expect(screen.queryByTestId('generer_avec_signataires')).toBeNull());
  phone.back();
  await waitFor(() => expect(screen.queryByRole('textbox')).toBeNull());
  // The phone is still offline, so the saved appreciation has to be waiting among the operations
  // to be sent.
  const waiting = (await app.api.getMainStore())!.db.query('SELECT type FROM operations');
  expect((await waiting).map(({ type: name }) => name)).toContain('enregistrer_appreciation');
});

test('the year of a pupil says which composition nobody of the class has', async () => {
  // Composition 1 is removed for the whole class, not just for this pupil: the note under the
  // annual rank is about a composition that nobody has.
  const { app, schoolClass, pupils } = await knownClass(({ type_evaluation }) => type_evaluation !== 'Composition 1');
  void app.navigator.open(routes.pupilTranscript, { schoolClass, pupil: { ...pupils[0]! } });
  await waitFor(() => expect(text('bilan_annuel')).toMatch(/Rang.*Moyenne calculée sans la Composition 1/));
});

test('marks corrected before those of the class have come agree with the backend, and a begun appreciation is there again', async () => {
  // knownClass would not do here, since it loads the marks of the class, and this test needs them
  // to be missing at first.
  const { app, backend, phone, kept, place, schoolClass, pupils } = await phoneWithClass();
  await app.service(dataConsent).recordDataConsent();
  // Only the class's marks are cut off; the pupil's transcript can still open. `marksArrive` lifts
  // this later.
  const marksArrive = backend.trouble.begin(unreachable, `GET /classes/${place.classId}/notes`);
  const { unmount } = render(appView(app, () => <p>Accueil</p>));
  const given = { schoolClass, pupil: { ...pupils[0]! } };
  void app.navigator.open(routes.pupilTranscript, given);
  fireEvent.click(await screen.findByTestId('note_Dictee_Composition 1'));
  await screen.findByTestId('feuille_matiere');
  backend.trouble.begin(unreachable, `GET /classes/${place.classId}/students`);
  for (const key of ['3', 'enregistrer']) fireEvent.click(screen.getByTestId(`touche_${key}`));
  await waitFor(() => expect(text('note_Dictee_Composition 1')).toBe('Dictée3 / 20'));
  // The correction reaches the backend, as the pending count of 0 shows, but the phone still lacks
  // the marks of the class. It must therefore say that the results are to be recalculated rather
  // than show an average or a rank it cannot know.
  await app.sync.requestSync();
  expect(app.sync.status.value).toMatchObject({ pendingCount: 0 });
  await waitFor(() => expect(text('resultat_evaluation')).toContain('Résultats à recalculer'));
  marksArrive();
  await refreshClassMarks(app.api, place.schoolId, place.classId, place.schoolYear);
  await waitFor(() => expect(text('resultat_evaluation')).toMatch(/^Résultats · Compo. 1Moyenne/));

  fireEvent.click(screen.getByRole('tab', { name: 'Informations' }));
  // Saving an untouched field only says that nothing has changed.
  fireEvent.click(await button('Enregistrer'));
  await screen.findByText("Vous n'avez rien changé.");
  const write = (value: string) => fireEvent.change(screen.getByRole('textbox'), { target: { value } });
  // Kept so that the field can later be put back exactly as it was, which is what makes it count
  // as unchanged.
  const { value: before } = screen.getByRole<HTMLTextAreaElement>('textbox');
  write('Lit');
  const { schoolId: school_id, classId: classroom_id, schoolYear: annee_scolaire } = place;
  const { student_id } = pupils[0]!;
  // Another text is stored while 'Lit' stands unsaved in the field. What is being typed must not
  // be overwritten, so the stored text may appear only after the field is back at its first value.
  await saveComment(app.api, { school_id, classroom_id, student_id, annee_scolaire, texte: 'Progresse.' });
  app.api.marksChanged.tell({ why: 'restored', classId: classroom_id }); // the transcript reads what another phone wrote
  // Lets the reading set off by marksChanged finish while 'Lit' is still there; without this wait
  // the test might restore the field too early and prove nothing.
  await settle();
  write(before);
  await screen.findByDisplayValue('Progresse.');
  write('Lit bien.');
  // 'Lit bien.' is never saved with the button. Time moves on before the screen goes, so that the
  // begun text can be kept.
  await phone.clock.advance(500);
  unmount(); // the camera needed the memory
  // A second app on the same backend, storage and clock stands for a restart: what it shows can
  // come only from what was kept, not from the memory of the first.
  const again = startServices(backend, kept, phone.clock).app;
  render(appView(again, () => <p>Accueil</p>));
  void again.navigator.open(routes.pupilTranscript, given);
  expect(((await screen.findByRole('textbox')) as HTMLTextAreaElement).value).toBe('Lit bien.');
});

test('an appreciation is saved at once, however long the marks of a new phone take to come', async () => {
  const { app, backend, phone, place, schoolClass, pupils } = await phoneWithClass();
  await app.service(dataConsent).recordDataConsent();
  const ofClass = `GET /classes/${place.classId}`;
  // The screen first opens with the class out of reach, then the trouble changes from a refusal to
  // silence. A save that waited for those requests would hang, whereas one made at once gets its
  // message.
  const reachable = backend.trouble.begin(unreachable, ofClass);
  render(appView(app, () => <p>Accueil</p>));
  void app.navigator.open(routes.pupilTranscript, { schoolClass, pupil: { ...pupils[0]! } });
  fireEvent.click(await screen.findByText('Informations'));
  reachable();
  backend.trouble.begin(silent, ofClass);
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Lit bien.' } });
  fireEvent.click(await button('Enregistrer'));
  await screen.findByText('Appréciation enregistrée.');
  phone.back();
  await waitFor(() => expect(screen.queryByRole('textbox')).toBeNull());
});

test('the results of the phone are there while the network keeps everyone waiting', async () => {
  const { app, backend, schoolClass } = await knownClass();
  // Does nothing until the request has come in; the handler then replaces it with the function
  // that lets the real answer through.
  let answer = () => {};
  backend.trouble.once(
    (handle) => new Promise((resolve) => (answer = () => resolve(handle()))),
    `GET /classes/${schoolClass.classId}/resultats-evaluation`,
  );
  void app.navigator.open(routes.evaluationResults, { schoolClass });
  // The list is there while the progress bar still runs, so these ranks were worked out from the
  // phone's own marks.
  const list = await screen.findByRole('list', { name: 'Élèves' });
  screen.getByRole('progressbar', { name: 'Actualisation' });
  expect([...list.querySelectorAll('[class*=rank]')].map((rank) => rank.textContent)).toEqual(['1', '2', '3']);
  // `answer` is called again on each attempt because the request may not have arrived at the first
  // one. Calling it more than once is harmless, as a promise resolves only once.
  await waitFor(() => {
    answer();
    expect(screen.queryByRole('progressbar')).toBeNull();
  });
  // With the backend's answer on screen, the sign of a local calculation has to go.
  expect(screen.queryByTestId('indicateur_calcul_local')).toBeNull();

  fireEvent.click(screen.getByRole('radio', { name: 'Mars' }));
  await screen.findByText(/ne compte pas dans la moyenne générale annuelle/);
});

test('where no composition has marks the results open on the latest month that has some', async () => {
  // Both months have marks and no composition does. Mars comes later in the school year than
  // Octobre, so it is the one to open.
  const months = ['Composition mensuelle - Octobre', 'Composition mensuelle - Mars'];
  const { app, schoolClass } = await phoneWithClass({
    keeps: ({ type_evaluation }) => months.includes(type_evaluation),
  });
  await app.service(dataConsent).recordDataConsent();
  render(appView(app, () => <p>Accueil</p>));
  void app.navigator.open(routes.evaluationResults, { schoolClass });
  expect(await screen.findByRole('heading', { name: 'Composition mensuelle — Mars' })).toBeTruthy();
});

test('a class never loaded says so offline, and comes once there is a network', async () => {
  const { app, backend, schoolClass } = await phoneWithClass();
  await app.service(dataConsent).recordDataConsent();
  render(appView(app, () => <p>Accueil</p>));
  // Only the statistics are out of reach, and nothing was loaded before, so there is neither an
  // answer nor a copy on the phone to fall back on.
  const reachable = backend.trouble.begin(unreachable, `GET /classes/${schoolClass.classId}/statistiques`);
  void app.navigator.open(routes.classStatistics, { schoolClass });
  const reason = await screen.findByRole('alert');
  expect(reason.textContent).toMatch(/^Pas de connexion, et ces informations n'ont pas encore été enregistrées/);
  reachable();
  // Ending the trouble does not reload by itself in this test; the button asks again, and the same
  // screen then fills.
  fireEvent.click(await button('Réessayer'));
  await screen.findByText('3 élèves classés sur 3 (moyenne annuelle requise).');
  fireEvent.click(await button(/^Composition 2/));
  await screen.findByRole('heading', { name: 'Composition 2' });
});

test('the statistics of a class without marks lead to their entry', async () => {
  // No mark is kept, so the annual figures have nothing to show, and the entry of marks opens with
  // a dash for the pupil.
  const { app, schoolClass } = await phoneWithClass({ keeps: () => false });
  await app.service(dataConsent).recordDataConsent();
  render(appView(app, () => <p>Accueil</p>));
  void app.navigator.open(routes.classStatistics, { schoolClass });
  expect(await screen.findAllByText("En fin d'année")).toHaveLength(4);
  fireEvent.click(await button('Saisie des notes'));
  expect((await screen.findByTestId('e1')).textContent).toContain('–');
});

test('the ranking of the year is a list of its own, and two pupils of one name are told apart wherever they are ranked', async () => {
  const { app, schoolClass, pupils } = await knownClass();
  const place = { schoolId: schoolClass.schoolId, classId: schoolClass.classId };
  // The cast tells the compiler that there is a first pupil, so that the names can be taken out
  // without a check.
  const [{ nom, prenoms }] = pupils as [(typeof pupils)[0]];
  await updatePupil(app.api, place, pupils[0]!.student_id, { sexe: 'F', date_naissance: '2016-03-05' });
  // The second pupil takes the full name of the first, leaving the date of birth as the only
  // difference that a teacher can see.
  await updatePupil(app.api, place, pupils[1]!.student_id, { nom, prenoms, sexe: 'F', date_naissance: '2017-04-06' });
  void app.navigator.open(routes.classStatistics, { schoolClass });
  fireEvent.click(await button("Classement de l'année"));
  const list = await screen.findByRole('list', { name: 'Élèves' });
  const rows = [...list.children].map(({ textContent }) => textContent);
  expect(rows.map((row) => row[0])).toEqual(['1', '2', '3']);
  // Each date must be in exactly one row: none would mean the namesakes look alike, two that a
  // date was put on the wrong pupil.
  for (const born of ['05/03/16', '06/04/17'])
    expect(rows.filter((row) => row.includes(`Née le ${born}`))).toHaveLength(1);

  void app.navigator.open(routes.evaluationResults, { schoolClass });
  await screen.findByText(/^Née le 05\/03\/16 · /);
  void app.navigator.open(routes.marksEntry, { schoolClass });
  await waitFor(() => expect(screen.getByTestId('e1').parentElement!.textContent).toMatch(/Née le 05\/03\/16/));
});

test('a result goes to one of two parents, whose numbers are typed on the way: attached, or as the teacher chooses; who signs is asked once', async () => {
  const { app, phone, schoolClass, pupils } = await knownClass();
  const pupil = pupils[0]!;
  const place = { schoolId: schoolClass.schoolId, classId: schoolClass.classId };
  // Without contacts there is no number to send to, so the way to the parent has to pass through
  // the pupil's form.
  await updatePupil(app.api, place, pupil.student_id, { contacts: '' });
  phone.offline = true;
  void app.navigator.open(routes.evaluationResults, { schoolClass });
  const choose = async (label: string) => {
    fireEvent.click(await button(new RegExp(`${pupil.nom} ${pupil.prenoms}`)));
    fireEvent.click(await button(label));
  };
  // Asked twice on purpose: the search for 'Renseigner' fails if two such buttons exist, so a
  // repeated touch must not pile up messages.
  for (let touch = 1; touch <= 2; touch++) await choose('Au parent');
  fireEvent.click(await button('Renseigner'));
  // Two numbers in one free text, so the teacher has to be asked which parent is meant.
  const contacts = 'Mère 07 01 02 03 04, père 05 06 07 08 09';
  fireEvent.change(await screen.findByTestId('eleve_contacts'), { target: { value: contacts } });
  expect(screen.queryByRole('button', { name: 'Renseigner' })).toBeNull();
  fireEvent.click(await button('Enregistrer'));
  await waitFor(() => expect(screen.queryByTestId('eleve_contacts')).toBeNull());

  const send = async () => {
    await choose('Au parent');
    // Numbers are shown with no-break spaces so that they do not wrap, and the button's name is
    // compared with those same characters.
    fireEvent.click(await button('+225 05 06 07 08 09'.replaceAll(' ', '\u00A0')));
  };
  // With WhatsApp able to take the file, the PDF goes attached to the chosen number; the message
  // carries the pupil, the evaluation, the class and the year.
  phone.whatsApp = true;
  await send();
  fireEvent.click(await screen.findByTestId('generer_avec_signataires'));
  await waitFor(() => expect(phone.sentByWhatsApp).toHaveLength(1));
  const { phoneNumber, message, file } = phone.sentByWhatsApp[0]!;
  expect([phoneNumber, message]).toEqual([
    '2250506070809',
    `Bonjour, voici le résultat de ${pupil.prenoms} ${pupil.nom} à la Composition 1 (CM1 A, année scolaire 2026-2027). Cordialement.`,
  ]);
  expect(file.name).toMatch(/^Resultat_Compo_1_.*\.pdf$/);

  // Now the file cannot be attached, so a link opens the conversation with the text already in it.
  // No signatories are asked for on this second sending, while sharing as Word brings that sheet
  // up again.
  phone.whatsApp = false;
  await send();
  fireEvent.click(await button('Ouvrir WhatsApp'));
  await waitFor(() => expect(phone.openedLinks[0]).toMatch(/^https:\/\/wa\.me\/2250506070809\?text=Bonjour%2C/));
  await choose('Partager le Word');
  await screen.findByTestId('generer_avec_signataires');
});
