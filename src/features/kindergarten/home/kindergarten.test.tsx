/*
 * Drives the kindergarten home as a teacher would, on a simulated phone and backend, and checks
 * both what the screen shows and what is stored. The tests start from openHome, which opens one
 * tab and hands back the store of records, the pupils in order of name and helpers that wait
 * before they tap. What is typed goes from a form into the store and from there to the backend by
 * a synchronisation, which some tests disturb through backend.trouble. Steps within a test build
 * on one another, so their order matters.
 */
import { fireEvent } from '@testing-library/react';
import { expect, test } from 'vitest';
import { recordKey } from '../../../../backend/data/records';
import { silent, unreachable } from '../../../../backend/http/trouble';
import { openWithClass } from '../../../../testing/openWithClass';
import { secondPhone } from '../../../../testing/secondPhone';
import { absenceKey, emptyRegister, pupilsById, type AttendanceRegister } from '../../../data/attendanceRegister';
import { kindergartenRecords } from '../../../data/moduleRecords/moduleRecords';
import { saveRegisterRecord } from '../../../data/registerStore';
import { routes } from '../../../routes';
import { readClassTimetable } from '../../timetable';
import { noLesson, visibleObservations } from '../observations/observation';
import { sortPupilsByName } from '../../../data/pupilOrder';
import { pupilFullName } from '../../pupils';
import type { KindergartenTab } from './tabs';

/** The home of a class of GS with three pupils; the teacher has one of MS too. */
async function openHome(tab: KindergartenTab = 'suivi') {
  // The three pupils of GS are the ones under test; the class of MS makes sure that the home copes
  // with a teacher who has more than one.
  const { sample, ...phone } = await openWithClass({ classes: { GS: 3, MS: 1 } });
  void phone.app.navigator.open(routes.kindergarten, { section: 'GS', tab });
  const { screen } = phone;
  const find = (testId: string) => screen.findByTestId<HTMLButtonElement>(testId);
  /** As soon as it may be tapped. */
  const tap = async (testId: string) => {
    // A click on a disabled button does nothing and raises no error, so without this wait a test
    // would fail much later, at a text that does not come. The button is looked up again for the
    // click, as it may have been drawn anew meanwhile.
    await expect.poll(async () => (await find(testId)).disabled).toBe(false);
    fireEvent.click(await find(testId));
  };
  const store = await phone.app.service(kindergartenRecords).open();
  // The slice comes before the sort, so it counts on the sample listing the pupils of GS first.
  // Since names is mapped from the sorted list, names[1] belongs to pupils[1] throughout.
  const pupils = sortPupilsByName(sample.pupils.slice(0, 3));
  return { ...phone, sample, store, find, tap, pupils, names: pupils.map(pupilFullName) };
}

test('a whole class is observed at once, then one pupil corrected; the history keeps both', async () => {
  const { app, phone, screen, find, tap, store, pupils, names } = await openHome();
  // The second pupil by name is the absent one; the first and the third are taken two lines below.
  const [, { student_id: pupilId, classroom_id }] = pupils as [unknown, (typeof pupils)[number]];
  const day = phone.clock.today();
  const absent = { id: pupilId, name: names[1]!, sex: '' } as const;
  const [late, gone] = [pupils[0]!.student_id, pupils[2]!.student_id];
  // One pupil for each case: the second is absent today, the third leaves today, and the first has
  // an entry a week ahead of today, which must not count as an absence.
  const register: AttendanceRegister = {
    ...emptyRegister,
    pupils: pupilsById([
      absent,
      { id: late, name: names[0]!, sex: '', entry: '2026-10-12' }, // in the class before the name was typed
      { id: gone, name: names[2]!, sex: '', exit: day },
    ]),
    absences: new Map([[absenceKey(pupilId, day), { pupilId, day, value: 2, justified: false }]]),
  };
  // Saved before the form is opened, because the form reads the absences of its day from the
  // register.
  await saveRegisterRecord(app.platform.texts, classroom_id, register, await app.identity.getDeviceId());
  await tap('observer_classe');
  // Assigned again after each reopening: the button of a closed form is no longer on the page.
  let save = await find('enregistrer_observations');
  await screen.findByText('Absent');
  screen.getByText('A quitté la classe');
  const appreciate = async (pupil: number, choice: number) =>
    fireEvent.click((await find(`appreciation_${pupils[pupil]!.student_id}`)).querySelectorAll('button')[choice]!);
  // Tapped without a criterion, the button only gives its reason. The count of 0 below shows that
  // nobody was judged by it.
  fireEvent.click(screen.getByText('Tous acquis'));
  await screen.findByText('Écrivez ce que vous observez.');
  expect(save.textContent).toBe('Enregistrer (0 élève)');
  fireEvent.change(await find('critere_classe'), { target: { value: ' Chante ' } });
  // The same tap now holds for the first pupil alone: the second is absent and the third has left,
  // so both are passed over.
  fireEvent.click(screen.getByText('Tous acquis'));
  // Choice 2 is « non acquis », after « acquis » (0) and « en cours » (1). A pupil who has left
  // can still be judged by hand.
  await appreciate(2, 2);
  // The phone ends the application in the middle.
  await phone.clock.advance(500);
  // Closed by its id, without the question that a form with begun work asks on leaving. The form
  // was opened last, so it is the last of the routes.
  app.navigator.close(app.navigator.routes.value.at(-1)!.id);
  await tap('observer_classe');
  await screen.findByText(/ont été reprises/);
  save = await find('enregistrer_observations');
  // The first pupil through « Tous acquis » and the third by a choice of its own; the absent one
  // is not counted.
  expect(save.textContent).toBe('Enregistrer (2 élèves)');
  fireEvent.click(save);
  await screen.findByText('2 observations enregistrées.');
  // Saving forgets the begun work, so this opening finds an empty form. It also puts a second form
  // in the way of the undo that follows.
  await tap('observer_classe');
  expect((await find('enregistrer_observations')).textContent).toBe('Enregistrer (0 élève)');
  // The form is there again with what was chosen, and not the empty one.
  fireEvent.click(screen.getByRole('button', { name: 'Annuler' }));
  await screen.findByText('Enregistrer (2 élèves)');
  // Saved once more after the undo, which proves that the restored form is complete enough to be
  // stored again.
  save = await find('enregistrer_observations');
  fireEvent.click(save);
  await screen.findByText('2 observations enregistrées.');
  await tap('observer_classe');
  expect((await find('enregistrer_observations')).textContent).toBe('Enregistrer (0 élève)');
  // Nothing is typed in this form, so going back closes it without a question.
  phone.back();
  await expect.poll(() => screen.queryByTestId('enregistrer_observations')).toBeNull();
  // The cards join name and appreciation with a no-break space somewhere, which would make the
  // comparison with plain text fail. Given a string, replace changes the first one only.
  const titles = () =>
    screen.getAllByText(/ · (Acquis|Non encore acquis)$/).map(({ textContent }) => textContent.replace('\u00A0', ' '));
  // Both sides are sorted, since the order of the cards is not what is tested here.
  expect(titles().toSorted()).toEqual([`${names[0]} · Acquis`, `${names[2]} · Non encore acquis`].toSorted());

  const card = screen.getByText(`${names[0]} · Acquis`).closest('article')!;
  fireEvent.click(card.querySelector('button')!);
  await screen.findByText("Corriger l'observation");
  // A correction stays with its pupil: only what was observed can be changed.
  expect((await find('eleve_observe')).disabled).toBe(true);
  const criterion = await find('critere_eleve');
  // A criterion of spaces alone counts as empty and is refused, with the form left open.
  fireEvent.change(criterion, { target: { value: ' ' } });
  fireEvent.click(screen.getByText('Enregistrer'));
  await screen.findByText('Écrivez ce que vous observez.');
  fireEvent.change(criterion, { target: { value: 'Chante seul' } });
  fireEvent.click(screen.getByText('Enregistrer'));
  await screen.findByText(/Chante seul/);
  // Still two cards: the corrected observation takes the place of the one it replaces on the
  // screen, though both are in the store.
  expect(titles()).toHaveLength(2);

  // Nothing is overwritten or deleted: 2 from the first save, 2 that take them back, 2 from the
  // second save and 1 correction make 7.
  const records = await store.listRecordsOfType('observation');
  expect(records).toHaveLength(7); // two taken back, two again, one corrected
  const correction = records.find(({ donnees }) => donnees['critere'] === 'Chante seul')!;
  // The appreciation was not touched in the form, so it must come over from the observation that
  // is corrected.
  expect(correction).toMatchObject({ student_id: pupils[0]!.student_id, donnees: { appreciation: 'acquis' } });
  // No lesson was chosen, so this is the context that stands for none; the records that take
  // others back carry it too.
  expect(records.every(({ donnees }) => donnees['contexte'] === 'Activités de la classe')).toBe(true);
});

test('a lesson proposes its criterion, but never in place of what the teacher wrote', async () => {
  const { screen, find, tap } = await openHome();
  await tap('observer_classe');
  const criterion = await find('critere_classe');
  // Picks the lesson at a place in the list and returns the criterion that the form then holds.
  const choose = async (place: number) => {
    await tap('lecon_observee');
    // The options exist only while the list is open, so they are looked up at each choice.
    const option = (await screen.findAllByRole('option'))[place]!;
    fireEvent.pointerDown(option);
    fireEvent.click(option);
    // The value is read only once the list has closed, when the choice has been taken in.
    await expect.poll(() => screen.queryAllByRole('option').length).toBe(0);
    return criterion.value;
  };
  const first = await choose(0);
  expect(first).not.toBe('');
  // A criterion that came from a lesson gives way to that of the next lesson, as the teacher has
  // not typed anything.
  expect(await choose(1)).not.toBe(first);
  fireEvent.change(criterion, { target: { value: 'Reconnaît son prénom' } });
  // The first lesson again, which filled the field at the start: this time the typed words must
  // stay.
  expect(await choose(0)).toBe('Reconnaît son prénom');
});

test('a session marked as done by mistake is planned again, also long after', async () => {
  const { app, screen, store, pupils } = await openHome();
  const { school_id, classroom_id } = pupils[0]!;
  const donnees = { niveau: 'GS', discipline: 'FR', libelle: 'S1 : Dire une comptine', date: '2026-10-05' };
  // The planned session is written straight into the store, which spares the test the whole
  // proposal of a year.
  await store.edit((records) => records.createRecord({ type: 'planification', school_id, classroom_id, donnees }));
  void app.navigator.open(routes.kindergarten, { section: 'GS', tab: 'organiser' });
  fireEvent.click(await screen.findByLabelText(/^Marquer comme réalisée/));
  fireEvent.click(await screen.findByText('OK'));
  // The total stays at 1 while the second number moves from 0 to 1 and back, so the session is
  // changed in place and not doubled.
  await screen.findByText(/^1 séance · 1 réalisée/);
  fireEvent.click(await screen.findByLabelText(/^Remettre en « prévue »/));
  await screen.findByText(/^1 séance · 0 réalisée/);
  // Whatever marking the session wrote into the journal must be gone once it is planned again.
  expect(await store.listRecordsOfType('journal')).toEqual([]);
});

test('what was changed elsewhere too is settled by the teacher', async () => {
  const { backend, app, screen, find, tap, store, pupils } = await openHome();
  const { school_id, classroom_id } = pupils[0]!;
  // Only the text differs between the versions, « Chants », « Rondes » and « Danse », so each
  // expectation below tells which one won.
  const journal = (texte: string) => ({ niveau: 'GS', texte });
  const { id } = await store.edit((records) =>
    records.createRecord({ type: 'journal', school_id, classroom_id, donnees: journal('Chants') }),
  );
  // The trouble lasts until the returned function is called; the first synchronisation is put off
  // and the record stays on the phone.
  const restored = backend.trouble.begin(unreachable, 'GET /sync/maternelle/capacites');
  await tap('synchroniser_maternelle');
  await screen.findByText(/^Synchronisation de la maternelle reportée/);
  restored();
  await tap('synchroniser_maternelle');
  // From here the backend holds the record too, which the change made on its side below depends
  // on.
  await screen.findByText('Données de la maternelle à jour.');

  const key = recordKey('maternelle', { id, classroom_id });
  // Plays another device: the version goes up by one, so the one known to this phone is out of
  // date when it sends its own change.
  backend.data.transaction(() => {
    const row = backend.data.moduleRecords.get(key)!;
    const record = { ...row.record, donnees: journal('Rondes') };
    backend.data.moduleRecords.set(key, { ...row, version: row.version + 1, record });
  });
  // Changed here before the phone has heard of « Rondes »: both sides now differ from what they
  // last shared.
  await store.edit((records) => records.updateRecord(id, journal('Danse')));
  // compareDocumentPosition returns a set of bits, of which FOLLOWING says that the other element
  // comes later in the page. It is masked because further bits may be set with it.
  const isAbove = async (one: string, other: string) =>
    ((await find(one)).compareDocumentPosition(await find(other)) & Node.DOCUMENT_POSITION_FOLLOWING) > 0;
  // The synchronisation that runs without a tap: it meets the conflict, but the page must stay as
  // it is.
  await app.service(kindergartenRecords).synchronise([]);
  await store.listClassRecords(classroom_id); // as the screen has
  expect(await isAbove('observer_classe', 'envois_maternelle')).toBe(true); // by itself nothing moves under the finger
  // Now the teacher asked for it, so the card with the open question may move above the button.
  await tap('synchroniser_maternelle');
  await screen.findByText(/^1 élément de la maternelle à vérifier/);
  expect(await isAbove('envois_maternelle', 'observer_classe')).toBe(true);
  await tap('envois_maternelle');
  // The s flag lets the dot cross line breaks between the heading and the text.
  await screen.findByText(/Sur cet appareil.*Danse/s);
  screen.getByText(/Version du serveur.*Rondes/s);
  fireEvent.click(screen.getByText('Conserver celui du serveur'));
  // Keeping the server's version must overwrite « Danse » in the store, not just close the
  // question. The write follows the tap, hence the poll.
  await expect.poll(async () => (await store.getRecord(id))!.donnees).toEqual(journal('Rondes'));

  // what the backend will never take must not wait for ever
  const lost = { type: 'journal', school_id, classroom_id: 'CLS-inconnue', donnees: journal('Contes') };
  await store.edit((records) => records.createRecord(lost));
  await tap('synchroniser_maternelle');
  await screen.findByText(/^1 élément de la maternelle à vérifier/);
  await tap('envois_maternelle');
  fireEvent.click(await screen.findByText('Abandonner cette saisie'));
  fireEvent.click(await screen.findByText('Abandonner'));
  // Giving up must take the operation out of the queue; otherwise the same refusal would come back
  // at each synchronisation.
  await expect.poll(async () => (await store.countOperations()).pending).toBe(0);
  await tap('envois_maternelle');
  await screen.findByText(/^Tout est envoyé/);
  // With nothing left to settle, the card returns to its place below the button.
  expect(await isAbove('observer_classe', 'envois_maternelle')).toBe(true);
});

test('a silent network holds up nothing that the phone does by itself', async () => {
  const { backend, screen, tap } = await openHome();
  // Unlike an unreachable backend, a silent one gives no answer at all, so the synchronisation
  // tapped next stays open until the test ends.
  backend.trouble.begin(silent, 'GET /sync/maternelle/capacites');
  await tap('synchroniser_maternelle');
  // This tap waits for an enabled button, so it would time out if the pending request locked the
  // screen.
  await tap('observer_eleve');
  expect(await screen.findByLabelText(/^Ce que l'on observe/)).toBeTruthy();
});

test('a session found in the programme gets its lesson sheet, and the next one its number', async () => {
  const { backend, phone, screen, find, tap, store } = await openHome('programme');
  // The first button inside a part is the one that opens it.
  const unfold = async (testId: string) => fireEvent.click((await find(testId)).querySelector('button')!);
  // From the outermost part to the lesson: each is looked up after the one before was opened, so
  // the order cannot change.
  for (const part of ['GS-FR-C1', 'GS-FR-T1', 'GS-FR-L01']) await unfold(part);
  // Place 1 is the second session of the lesson, the « S2 » found on the finished sheet below.
  const choose = async () => fireEvent.click((await screen.findAllByLabelText(/^Préparer cette séance/))[1]!);
  await choose();
  expect((await find('maternelle_seance')).textContent).toContain('Dire le poème des grands');
  // there again where the phone ended the application
  await phone.clock.advance(500);
  // The draft must already be in the preferences, since an application that is ended gets no
  // chance to write it later.
  expect(phone.preferences.getText('preparation_maternelle_commencee')).toContain('GS-FR-L01');
  const duration = await find('duree_fiche');
  // The values proposed before the teacher types: 30 minutes, and number 1 as the class has no
  // sheet yet.
  expect([duration.value, (await find('numero_fiche')).value]).toEqual(['30', '1']);
  // Zero is a number but no duration, so it must be refused like an empty field.
  fireEvent.change(duration, { target: { value: '0' } });
  await tap('preparer_fiche_maternelle');
  await screen.findByText('Indiquez le N° de fiche et la durée en minutes.');
  fireEvent.change(duration, { target: { value: '25' } });
  // without network the choices stay
  backend.trouble.once(unreachable, 'POST /maternelle/fiches/generer');
  // This attempt meets the trouble set for one request only, so the same tap succeeds further
  // down.
  await tap('preparer_fiche_maternelle');
  fireEvent.click(await screen.findByText('Modifier ma sélection'));
  await expect.poll(() => screen.queryByText('Modifier ma sélection')).toBeNull();
  expect((await find('maternelle_seance')).textContent).toContain('Dire le poème des grands');
  await tap('preparer_fiche_maternelle');
  await screen.findByText(/Écoutent le texte en entier/);
  const [sheet] = backend.data.sheets.where(() => true);
  // The 25 minutes typed before the failure must arrive in the sheet, not the 30 that were
  // proposed.
  expect(sheet).toMatchObject({
    record: { niveau: 'GS', duree: '25 min par jour, pendant 13 jours', seance: 'S2 : Dire le poème des grands' },
    contenu: { modele: 'MATERNELLE', en_tete: { NumeroFiche: '1', Support: 'Je suis grand' } },
  });

  backend.trouble.begin(silent, 'GET /fiches'); // a list that nobody waits for
  phone.back();
  // the plan has another one next
  await expect
    .poll(async () => (await find('maternelle_seance')).textContent)
    .not.toContain('Dire le poème des grands');
  // it has become a record of the class, which is read and corrected without network
  const id = sheet!.record.fiche_id;
  await expect.poll(() => store.getRecord(id)).toMatchObject({ type: 'fiche', donnees: { niveau: 'GS' } });
  await store.edit(async (records) => {
    const { donnees } = (await records.getRecord(id))!;
    // The old fields are spread first, so the two changes win and the rest of the sheet is handed
    // over with them.
    await records.updateRecord(id, { ...donnees, validee: true, modifications: { cellules: { x: 'Chanter' } } });
  });
  await tap('synchroniser_maternelle');
  await screen.findByText('Données de la maternelle à jour.');
  // One set of donnees on the phone is divided here: validee goes into the record of the sheet,
  // the modifications stand beside it.
  expect(backend.data.sheets.get(id)).toMatchObject({
    modifications: { cellules: { x: 'Chanter' } },
    record: { validee: true },
  });
  fireEvent.click(screen.getByText('Programme'));
  for (const part of ['GS-FR-C1', 'GS-FR-T1', 'GS-FR-L01']) await unfold(part);
  await choose();
  // Sheet 1 exists by now, so the same session is offered with the next number.
  await expect.poll(async () => (await find('numero_fiche')).value).toBe('2');
});

test('from a lesson of the timetable: the next session of its kind, for the day of that lesson', async () => {
  const { app, backend, sample, screen, find, tap } = await openHome();
  const { classroom_id: classId, school_id: schoolId, annee_scolaire: schoolYear, nom: name } = sample.classes[0]!;
  const schoolClass = { classId, schoolId, schoolYear, name, schoolName: '', level: 'GS' } as const;
  const timetable = await readClassTimetable(app, schoolClass);
  // The lesson is picked by its name from the timetable of that day; the test needs one for poetry
  // on 6 October.
  const poem = timetable.on('2026-10-06').find((lesson) => lesson.name.includes('poésie'))!;
  // Opened with the lesson and without a session: the preparation has to find the session by
  // itself.
  void app.navigator.open(routes.sheetPreparation, { schoolClass, taughtIn: poem });
  await expect.poll(async () => (await find('maternelle_seance')).textContent).toContain('Dire le poème des questions');
  screen.getByText(/cette séance sert 10 jours, du 06\/10 au/);
  await tap('preparer_fiche_maternelle');
  await screen.findByText(/Écoutent le texte en entier/);
  const [sheet] = backend.data.sheets.where(() => true);
  // Day, slot and hour come from the lesson of the timetable, not from today, which is the day
  // before.
  expect(sheet!.record).toMatchObject({ date: '06/10/26', semaine: '4', creneau: poem.name, heure: poem.start });
  expect(sheet!.record.dernier_jour).toMatch(/^2026-10-/);
});

test('a class that is observed by groups judges each child once for a criterion of a lesson', async () => {
  const { app, phone, screen, find, tap, store, pupils } = await openHome();
  const { school_id, classroom_id } = pupils[0]!;
  // Writes an observation as the form would. What is passed as change is spread last and so
  // replaces the defaults; remplace_id names the observation that a new one takes the place of.
  const observe = (pupil: number, change: object, remplace_id?: string) =>
    store.edit((records) =>
      records.createRecord({
        ...{ id: store.newId(), type: 'observation', school_id, classroom_id, remplace_id },
        student_id: pupils[pupil]!.student_id,
        donnees: {
          ...{ niveau: 'GS', discipline: 'FR', date: '2026-09-30', critere: 'Chante', contexte: noLesson },
          ...{ appreciation: 'non_acquis', ...change },
        },
      }),
    );
  await observe(0, {});
  // None of these is the same: another subject, another lesson, too long ago, taken back.
  await observe(1, { discipline: 'MATH' });
  await observe(1, { contexte: 'Une comptine' });
  // Three weeks before 5 October, while a judgement counts for two.
  await observe(1, { date: '2026-09-14' });
  const { id } = await observe(1, {});
  // Taken back by a newer record that replaces it, so the second pupil ends up with no judgement
  // that counts.
  await observe(1, { appreciation: 'non_observe' }, id);
  phone.back();
  await expect.poll(() => app.navigator.routes.value).toHaveLength(0);
  void app.navigator.open(routes.kindergarten, { section: 'GS', tab: 'suivi' });
  await tap('observer_classe');
  const row = async (pupil: number) => find(`appreciation_${pupils[pupil]!.student_id}`);
  // The place of the checked button for each pupil: 0 for acquis, 1 for en cours, 2 for non
  // acquis, and -1 where none is checked.
  const shown = async () =>
    Promise.all(
      pupils.map(async (_, pupil) => {
        const buttons = [...(await row(pupil)).querySelectorAll('button')];
        return buttons.findIndex((choice) => choice.getAttribute('aria-checked') === 'true');
      }),
    );
  const type = async (value: string) => fireEvent.change(await find('critere_classe'), { target: { value } });
  const appreciate = async (pupil: number, choice: number) =>
    fireEvent.click((await row(pupil)).querySelectorAll('button')[choice]!);
  // Leaves the form as an ended application would and opens it again, half a second after the last
  // input so that the draft is written.
  const isCalledAway = async () => {
    await phone.clock.advance(500);
    app.navigator.close(app.navigator.routes.value.at(-1)!.id);
    await tap('observer_classe');
    await screen.findByText(/ont été reprises/);
  };
  await type('Danse');
  await appreciate(2, 1);
  fireEvent.click(screen.getByText('Tous acquis'));
  // Nobody was judged for « Danse » before, so the tap reaches all but the third pupil, who has a
  // choice of its own.
  await expect.poll(shown).toEqual([0, 0, 1]);
  await isCalledAway();
  await expect.poll(shown).toEqual([0, 0, 1]);
  // It was the wrong criterion.
  await type('Chante');
  // Five days old, with the same subject, context and criterion, so it counts for the first pupil.
  expect((await row(0)).textContent).toContain('Non encore acquis le 30/09');
  expect((await row(1)).textContent).not.toContain(' le ');
  // The first pupil loses the « acquis » that came from the common button, because the judgement
  // of 30 September now stands. The other two keep theirs.
  await expect.poll(shown).toEqual([-1, 0, 1]);
  // Who is judged anew on purpose stays so, whatever is typed; one who is taken back is nobody's.
  await appreciate(0, 1);
  // The second pupil shows « acquis » already, so tapping it again takes it back.
  await appreciate(1, 0);
  await isCalledAway();
  await type('Danse');
  await type('Chante');
  // After a restart and two changes of criterion, the chosen « en cours » and the withdrawn choice
  // are both still there: the second pupil does not fall back to « acquis ».
  await expect.poll(shown).toEqual([1, -1, 1]);
  // A new tap on the common button does include the withdrawn pupil again, but leaves alone those
  // with a choice.
  fireEvent.click(screen.getByText('Tous acquis'));
  await expect.poll(shown).toEqual([1, 0, 1]);
});

test('groups observed day by day, on a phone left open overnight and on another one: each child once, on its day', async () => {
  const { backend, app, phone, screen, find, tap, store, pupils } = await openHome();
  const type = async (field: string | RegExp, value: string) =>
    fireEvent.change(await screen.findByLabelText(field), { target: { value } });
  const appreciate = async (pupil: number, choice: number) =>
    fireEvent.click((await find(`appreciation_${pupils[pupil]!.student_id}`)).querySelectorAll('button')[choice]!);
  const save = async () => {
    fireEvent.click(await find('enregistrer_observations'));
    await expect.poll(() => screen.queryByTestId('enregistrer_observations')).toBeNull();
  };
  await tap('observer_classe');
  await type(/^Ce que l'on observe/, 'Chante');
  await appreciate(0, 0);
  await save();

  await tap('observer_classe');
  // Past midnight with the form open: the observation must get the day on which typing starts, 6
  // October, not that of the opening.
  phone.clock.now = () => new Date('2026-10-06T09:00'); // the form lay open, empty
  // Written with a small letter and a full stop, it must still pass for the same criterion as «
  // Chante ».
  await type(/^Ce que l'on observe/, 'chante.');
  await type(/^Remarque commune/, 'À voix basse');
  await appreciate(1, 0);
  await save();

  const other = await secondPhone(backend, app);
  // The second phone has a clock of its own, which has to be moved to the same day.
  other.platform.clock.today = () => '2026-10-06';
  const { school_id, classroom_id, student_id } = pupils[2]!;
  const elsewhere = await other.service(kindergartenRecords).open();
  const common = { niveau: 'GS', discipline: 'FR', date: '2026-10-06', critere: 'Chante', contexte: noLesson };
  const donnees = { ...common, appreciation: 'non_acquis' };
  await elsewhere.edit((records) =>
    records.createRecord({ type: 'observation', school_id, classroom_id, student_id, donnees }),
  );
  // Sent to the backend, from where the first phone has to fetch it.
  await other.service(kindergartenRecords).synchronise([]);

  await tap('observer_classe');
  await type(/^Ce que l'on observe/, 'Chante');
  // The other phone has taken over the account, so this one must claim it back before it receives
  // anything.
  await tap('bandeau_utiliser_ici');
  await screen.findByText('Non encore acquis le 06/10');
  fireEvent.click(screen.getByText('Tous acquis'));
  // Each child has a judgement from the last two weeks, the third one from the other phone, so the
  // common button adds nobody.
  await screen.findByText('Enregistrer (0 élève)');
  await appreciate(1, 1); // a slip is put right
  await save();
  // Drops what was replaced or taken back, so a child judged twice would show up as two entries.
  const held = visibleObservations(await store.listRecordsOfType('observation'));
  const judged = pupils.map((pupil) =>
    held
      .filter((record) => record.student_id === pupil.student_id)
      .map(({ donnees: { date, appreciation, fait_observe } }) => [date, appreciation, fait_observe]),
  );
  // The second child has one entry, though judged twice that day: the new appreciation with the
  // remark of the first, since the form left it empty. The third has no remark at all, because the
  // other phone wrote none.
  expect(judged).toEqual([
    [['2026-10-05', 'acquis', '']],
    [['2026-10-06', 'en_cours', 'À voix basse']],
    [['2026-10-06', 'non_acquis', undefined]],
  ]);
});

test('the year of every discipline is proposed at once; this week, the next one and the journal stand together', async () => {
  const { store, screen, find, tap } = await openHome('organiser');
  await tap('proposer_repartition');
  fireEvent.click(await screen.findByText('Proposer'));
  await screen.findByText(/séances réparties du/);
  const planned = await store.listRecordsOfType('planification');
  // Several disciplines from a single proposal show that it was not limited to the one selected in
  // the home.
  expect(new Set(planned.map(({ donnees }) => donnees['discipline'])).size).toBeGreaterThan(3);
  const weeks = () => screen.getAllByTestId(/^semaine_/).map(({ dataset }) => dataset['testid']);
  // The week of 12 October is missing because no session starts in it; at first only the current
  // and the next planned week are shown.
  expect(weeks()).toEqual(['semaine_2026-10-05', 'semaine_2026-10-19']); // two weeks for each session
  await tap('semaines_suivantes');
  expect(weeks().length).toBeGreaterThan(10);

  // From now on a discipline is proposed alone.
  await tap('proposer_repartition');
  await find('repartir_FR');
  // With a plan in place, the proposal comes with one discipline ticked instead of all, so the
  // others are not planned over unasked.
  expect(screen.getAllByRole('checkbox', { checked: true })).toHaveLength(1);
});
