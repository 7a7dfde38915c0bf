/*
 * Drives the journal screen through a simulated phone and a test backend, from opening the route
 * to reading the text of the finished PDF. Each test starts its own application, so nothing is
 * carried from one to the next. Within a test the order matters: the screen is left and opened
 * again to see what was kept, and the clock, the preferences or the backend's records are changed
 * between the visits. Tests that open the route without a class load the class hub first, since
 * the screen then depends on the active class.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { forLevel } from '../../../testing/forLevel';
import type { Journal } from '../../../backend/data/direction';
import { slow, unreachable } from '../../../backend/http/trouble';
import { readPdf } from '../../../testing/readPdf';
import { attachClasses, keepDirection, keepJournal } from '../../../backend/sample/sampleDirection';
import { firstAccount, keepSchool, sampleSchool } from '../../../backend/sample/sampleSchool';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { seededRandom } from '../../platform/simulated/seededRandom';
import { loadSchools } from '../../data/client/schoolData';
import { myDocuments } from '../../documents/myDocuments';
import { routes } from '../../routes';
import { schoolCalendar } from '../calendar';
import { defaultCalendar } from '../calendar/defaultCalendar';
import { activeClass, classHub } from '../schools';

// Follows one typed cell through to the stored file, and checks that making the document also
// records which week was made.
test('a week is corrected and printed offline', async () => {
  const { app, phone, screen } = await startApplication(testBackend(), { offline: true });
  void app.navigator.open(routes.classJournal, forLevel('CE1'));
  fireEvent.click(await screen.findByTestId('jour_0'));
  // A cell is named by the index of its day and its subject, so this is mathematics on the first
  // day.
  const cell = screen.getByTestId<HTMLTextAreaElement>('case_0|maths');
  expect(cell.value).toMatch(/^Mathématiques : /);
  fireEvent.change(cell, { target: { value: 'Calcul : Le boulier' } });
  fireEvent.click(screen.getByTestId('bouton_generer_pdf'));
  await screen.findByText('Fichier créé');
  expect(phone.preferences.getNumber('journal_derniere_semaine_A')).toBe(4); // that of the calendar
  const store = app.service(myDocuments);
  const [kept] = await store.listMyDocuments();
  expect(kept).toMatchObject({ type: 'Journal de classe' });
  // The PDF is read back from the phone's store, which proves that the typed words reached the
  // saved document and not just the screen.
  const { pages } = await readPdf((await store.read(kept!))!.bytes);
  expect(pages[0]!.text).toContain('Le boulier');
});

test('what was typed stays with its week, also once it is printed, until the proposed text is taken again', async () => {
  const { app, phone, screen } = await startApplication(testBackend(), { offline: true });
  const level = forLevel('CM1');
  const open = async () => {
    void app.navigator.open(routes.classJournal, level);
    fireEvent.click(await screen.findByTestId('jour_0'));
    return screen.getByTestId<HTMLTextAreaElement>('case_0|maths');
  };
  // An empty route list shows that the screen has really closed. A leave guard that asked
  // something would keep it open and make the wait fail.
  const leave = async () => {
    phone.back();
    await waitFor(() => expect(app.navigator.routes.value).toHaveLength(0));
  };
  // Week 3 is recorded as the last one, and the text stored below belongs to week 4, so the screen
  // resumes that week with its begun text.
  await phone.preferences.setNumber('journal_derniere_semaine_CM1', 3);
  // Where 2.0.0 has kept what was begun.
  await phone.preferences.setText(
    `journal_commence_${level.schoolClass.classId}`,
    '{"semaine":4,"textes":{"0|lecture":"Lecture : Ami"}}',
  );
  const first = await open();
  expect(screen.getByTestId<HTMLTextAreaElement>('case_0|lecture').value).toBe('Lecture : Ami');
  screen.getByText(/ont été repris/);
  fireEvent.change(first, { target: { value: 'Calcul : Le boulier' } });
  // Confirming the picker unchanged is enough to set a date. Its text is remembered to check that
  // the date is kept along with the words.
  fireEvent.click(screen.getByTestId('dates_journal'));
  fireEvent.click(await screen.findByRole('button', { name: 'OK' }));
  const dates = (await screen.findByTitle('Effacer les dates')).parentElement!.textContent;
  await leave(); // nothing is asked

  // With 9 as the last week, the screen would move on from there if nothing were begun. Opening on
  // week 4 therefore proves that begun work comes before the recorded week.
  await phone.preferences.setNumber('journal_derniere_semaine_CM1', 9);
  expect((await open()).value).toBe('Calcul : Le boulier');
  screen.getByText('Semaine 04');
  expect(screen.getByTitle('Effacer les dates').parentElement!.textContent).toBe(dates);
  fireEvent.click(screen.getByTestId('bouton_generer_pdf'));
  await screen.findByText('Fichier créé');
  // The first step back closes the message about the file, the second one leaves the journal.
  phone.back();
  await waitFor(() => expect(screen.queryByText('Fichier créé')).toBeNull());
  await leave();

  // Printing has ended the begun state and recorded week 4 in place of the 9, so the journal now
  // offers week 5 with its proposed text.
  expect((await open()).value).toMatch(/^Mathématiques : /);
  screen.getByText('Semaine 05');
  fireEvent.click(screen.getByTestId('semaine'));
  const option = await screen.findByText('Semaine 04');
  fireEvent.pointerDown(option);
  fireEvent.click(option);
  // The cell is looked up anew at each call, so the check reads what is on the page after the week
  // has changed.
  const cell = () => screen.getByTestId<HTMLTextAreaElement>('case_0|maths');
  // The printed words are still with week 4, though that week is no longer the one resumed on
  // opening.
  await waitFor(() => expect(cell().value).toBe('Calcul : Le boulier'));
  fireEvent.click(screen.getByText('Reprendre le texte proposé'));
  fireEvent.click(await screen.findByText('Reprendre'));
  // Once the proposed text is back, the draft is as proposed and the button that restores it has
  // nothing left to do, so it goes.
  await waitFor(() => expect(cell().value).toMatch(/^Mathématiques : /));
  expect(screen.queryByText('Reprendre le texte proposé')).toBeNull();
  await leave();
  await open();
  screen.getByText('Semaine 05'); // nothing is begun any more
});

test('a week that is given another Monday has the days off of that one, and none without a date', async () => {
  const { app, phone, screen } = await startApplication(testBackend(), { offline: true });
  phone.clock.now = () => new Date('2027-01-04T10:00');
  void app.navigator.open(routes.classJournal, forLevel('CM1'));
  // Card 3 is Friday although card 0 is Monday, because one weekday has no card. The check waits,
  // since a new date fetches a new proposal before the day's text changes.
  const friday = async (text: RegExp) =>
    waitFor(() => expect(screen.getByTestId('jour_3').textContent).toMatch(text), { timeout: 5000 });
  fireEvent.click(await screen.findByTestId('semaine'));
  const option = await screen.findByText('Semaine 13');
  fireEvent.pointerDown(option);
  fireEvent.click(option);
  // Week 13 comes with its own Monday, 14/12/26, whose Friday falls in the Christmas holidays.
  await friday(/18\/12\/26Congés de Noël/);
  // Without a date there can be no day off, so Friday goes back to its eleven lessons and shows no
  // day of the month.
  fireEvent.click(screen.getByTitle('Effacer les dates'));
  await friday(/^Vendredi11 séances/);
  // No Monday is set now, so the picker starts on the clock's today, Monday 04/01/27, and the
  // Friday becomes 08/01/27. The programme week is still 13.
  fireEvent.click(screen.getByTestId('dates_journal'));
  fireEvent.click(await screen.findByRole('button', { name: 'OK' }));
  await friday(/08\/01\/2711 séances/);
});

test('until the last day of class the journal has a week, empty where the programme is over', async () => {
  const { app, phone, screen } = await startApplication(testBackend(), { offline: true });
  // Opens the journal on a given day, notes the week, dates and first cell, then types a text that
  // names the day. Later visits can tell by that text which week they have opened.
  const openOn = async (day: string) => {
    phone.clock.now = () => new Date(`${day}T10:00`);
    void app.navigator.open(routes.classJournal, forLevel('CM1'));
    fireEvent.click(await screen.findByTestId('jour_0'));
    const cell = screen.getByTestId<HTMLTextAreaElement>('case_0|maths');
    const shown = [
      screen.getByTestId('semaine').textContent,
      screen.getByTestId('dates_journal').textContent,
      cell.value,
    ];
    fireEvent.change(cell, { target: { value: `Révision du ${day}` } });
    phone.back();
    await waitFor(() => expect(app.navigator.routes.value).toHaveLength(0));
    return shown.join(' ');
  };
  // The pattern ends in a space because the cell, joined last, is empty: the week exists in the
  // calendar but has no programme text.
  expect(await openOn('2027-06-14')).toMatch(/Semaine 34.*14\/06\/27 → 18\/06\/27 $/);
  // The text typed in June belongs to week 34. As 34 is below the current 39, it is not resumed
  // and does not hold up the present week.
  expect(await openOn('2027-07-19')).toMatch(/Semaine 39.*19\/07\/27 → 23\/07\/27 $/);
  // A day later it is still week 39, so the text typed the day before is resumed.
  expect(await openOn('2027-07-20')).toMatch(/Semaine 39.*Révision du 2027-07-19$/);
  // In August the old year has no week left to plan, and the journal turns to week 1 of the next
  // year with its programme text.
  expect(await openOn('2027-08-02')).toMatch(/Semaine 01.*Mathématiques/s);
});

// One week goes through its whole life here: refused without a date, sent, given a visa, changed
// after the visa, and at last sent back while the phone waits on a slow network.
test('a week goes to the direction, comes back to be corrected, and prints its visa once it has one', async () => {
  const backend = testBackend();
  const { app, phone, screen } = await startApplication(backend);
  await loadSchools(app.api);
  const account = firstAccount(backend.data);
  keepSchool(backend.data, account, sampleSchool({ classes: { CM1: 4 } }));
  attachClasses(backend.data, keepDirection(backend.data, 'director'), account);
  await app.service(classHub).load();
  const open = async () => {
    void app.navigator.open(routes.classJournal, {});
    fireEvent.click(await screen.findByTestId('jour_1'));
    return screen.getByTestId<HTMLTextAreaElement>('case_1|vie');
  };
  const cell = await open();
  await screen.findByText(/^Cette semaine n'a pas encore été envoyée à EPP Cocody 3/);
  fireEvent.change(cell, { target: { value: 'EPS : La course en sac' } });
  // Sending needs a Monday although printing does not, so with the dates erased the button answers
  // with a request for the date.
  fireEvent.click(screen.getByTitle('Effacer les dates'));
  fireEvent.click(screen.getByTestId('soumettre_journal'));
  await screen.findByText(/^Indiquez d'abord la date du lundi/);

  fireEvent.click(screen.getByTestId('dates_journal'));
  fireEvent.click(await screen.findByRole('button', { name: 'OK' }));
  await screen.findByTitle('Effacer les dates');
  fireEvent.click(screen.getByTestId('soumettre_journal'));
  await screen.findByText(/le journal partira seul/);
  // Sent, although the question that follows finds no network.
  backend.trouble.once(unreachable, 'GET /directeur/journal/ma-soumission');
  fireEvent.click(screen.getByTestId('envoyer_journal'));
  await screen.findByText(/: en attente de visa\.$/);
  // The key is kept so that the same record can be overwritten below, which plays the part of the
  // director's decision.
  const [[key, journal]] = [...backend.data.journals.entries()] as [[string, Journal]];
  expect(journal).toMatchObject({ semaine: 4, registre: null, statut: 'SOUMIS' });

  const visa = { statut: 'VISE', visa_nom: 'KOUASSI Aya', visa_titre: 'Mme la Directrice' } as const;
  const decided = { ...journal, ...visa, decide_le: '2026-10-09T10:00:00.000Z' };
  // The record is changed in the backend alone. The phone learns of the visa by asking again when
  // the journal is next opened.
  backend.data.transaction(() => backend.data.journals.set(key, decided));
  phone.back();
  await waitFor(() => expect(app.navigator.routes.value).toHaveLength(0));
  const again = await open();
  await screen.findByText('Visé par KOUASSI Aya, Directrice, le 09/10/26');
  expect(again.value).toBe('EPS : La course en sac');
  // Makes a PDF, closes the message and reads the first document listed, so it counts on the
  // newest one standing first.
  const printed = async () => {
    fireEvent.click(screen.getByTestId('bouton_generer_pdf'));
    await screen.findByText('Fichier créé');
    phone.back();
    await waitFor(() => expect(screen.queryByText('Fichier créé')).toBeNull());
    const store = app.service(myDocuments);
    const { pages } = await readPdf((await store.read((await store.listMyDocuments())[0]!))!.bytes);
    return pages[0]!.text;
  };
  expect(await printed()).toContain('Visé par KOUASSI Aya');
  const submit = screen.getByTestId('soumettre_journal');
  expect(submit.dataset['look']).toBe('outlined');
  // The visa was given to the text as it was sent. Once a cell differs, the document must no
  // longer bear it, and the submit button becomes filled because there is something to send.
  fireEvent.change(again, { target: { value: 'EPS : Le saut' } });
  expect(await printed()).not.toContain('Visé');
  expect(submit.dataset['look']).toBe('filled');
  fireEvent.click(submit);
  await screen.findByText(/Le visa déjà donné à cette semaine ne vaudra plus/);
  // The cancel button is found as the neighbour right after the send button. It has the strong
  // look here because sending again would cost the week its visa.
  const strong = screen.getByTestId('envoyer_journal').nextElementSibling as HTMLElement;
  expect([strong.textContent, strong.dataset['look']]).toEqual(['Annuler', 'filled']);
  fireEvent.click(strong);
  await waitFor(() => expect(screen.queryByTestId('envoyer_journal')).toBeNull());

  // On a weak network the phone shows what it knows; what was typed until the direction answers stays.
  phone.back();
  await waitFor(() => expect(app.navigator.routes.value).toHaveLength(0));
  const { classId } = app.service(activeClass).activeClassNotifier.value!;
  // Printing had recorded week 4, which would open week 5. Putting the record back to 3 brings
  // week 4 up again.
  await phone.preferences.setNumber(`journal_derniere_semaine_${classId}`, 3);
  for (const path of ['etat', 'journal/ma-soumission']) backend.trouble.once(slow(5000), `GET /directeur/${path}`);
  const late = await open();
  await screen.findByText('Visé par KOUASSI Aya, Directrice, le 09/10/26');
  // The cell shows the text that was sent, not the one printed after it, and it does so before the
  // slowed answers have come.
  expect(late.value).toBe('EPS : La course en sac');
  const typed = screen.getByTestId<HTMLTextAreaElement>('case_1|maths');
  fireEvent.change(typed, { target: { value: 'Calcul : Le boulier' } });
  // The decision changes while the phone is still waiting, so the answer brings news that the
  // phone could not have known.
  backend.data.transaction(() =>
    backend.data.journals.set(key, { ...decided, statut: 'A_REVOIR', commentaire: 'Précisez' }),
  );
  await expect
    .poll(async () => {
      // The simulated clock has to be moved by hand. Each poll takes it a step of 1000 further
      // until the answers, slowed by 5000, are in.
      await phone.clock.advance(1000);
      return screen.queryByText('À revoir : Précisez');
    })
    .toBeTruthy();
  // The received week is joined to the draft as it stands, so a cell typed during the wait
  // survives the answer.
  expect(typed.value).toBe('Calcul : Le boulier');
});

test('a week that was sent back is named where another one is open, and opened from there', async () => {
  const backend = testBackend();
  const { app, phone, screen, tap } = await startApplication(backend);
  await loadSchools(app.api);
  const account = firstAccount(backend.data);
  keepSchool(backend.data, account, sampleSchool({ classes: { CM1: 4 } }));
  attachClasses(backend.data, keepDirection(backend.data, 'director'), account);
  await app.service(classHub).load();
  const openOn = async (day: string) => {
    phone.clock.now = () => new Date(`${day}T10:00`);
    void app.navigator.open(routes.classJournal, {});
    await screen.findByText(/^Cette semaine n'a pas encore été envoyée/);
  };
  // The look of the submit button tells the state: filled while there is something to send,
  // outlined when the sent week matches the shown one.
  const look = () => screen.getByTestId('soumettre_journal').dataset['look'];
  // Sends the open week and returns how often the dialog remarked on a missing attendance
  // register. The number is read before the sending, while the dialog is still open.
  const send = async () => {
    fireEvent.click(screen.getByTestId('soumettre_journal'));
    await screen.findByTestId('envoyer_journal');
    const said = screen.queryAllByText(/^Aucun registre d'appel/).length;
    fireEvent.click(screen.getByTestId('envoyer_journal'));
    await screen.findByText(/: en attente de visa\.$/);
    await waitFor(() => expect(look(), 'nothing is to be sent').toBe('outlined'));
    return said;
  };
  // 11 October 2026 is a Sunday, and the week being prepared has not begun, so a missing register
  // is not worth a remark yet.
  await openOn('2026-10-11');
  expect(await send(), 'a register before its week').toBe(0);
  const [[key, journal]] = [...backend.data.journals.entries()] as [[string, Journal]];
  const remark = { statut: 'A_REVOIR', commentaire: 'Précisez' } as const;
  backend.data.transaction(() => backend.data.journals.set(key, { ...journal, ...remark }));
  phone.back();
  await waitFor(() => expect(app.navigator.routes.value).toHaveLength(0));

  // Eight days later another week is open. The one that was sent back is named there and can be
  // tapped.
  await openOn('2026-10-19');
  await tap(`Semaine 0${journal.semaine} à revoir`);
  await screen.findByText('À revoir : Précisez');
  // The week sent back can be submitted again, and its name is no longer offered as a link because
  // it is now the open one.
  expect([look(), screen.queryByText(/^Semaine .* à revoir$/)]).toEqual(['filled', null]);
  // The week is over by now and has no register, so this time the dialog says so once.
  expect(await send()).toBe(1);
});

test('the journal of a class that is not attached says so, and bears nothing of another class', async () => {
  const backend = testBackend();
  const { app, screen } = await startApplication(backend);
  await loadSchools(app.api);
  const account = firstAccount(backend.data);
  keepSchool(backend.data, account, sampleSchool({ classes: { CM1: 4 }, annee_scolaire: '2025-2026' }));
  const school = keepDirection(backend.data, 'director');
  const [before] = attachClasses(backend.data, school, account);
  // Last year's class has a visa for week 4. The class kept next has the same level but was never
  // attached, so that visa must not appear in its journal.
  keepJournal(backend.data, before!, { semaine: 4, statut: 'VISE', visa_nom: 'KOUASSI Aya' });
  keepSchool(backend.data, account, sampleSchool({ classes: { CM1: 5 }, random: seededRandom(4) }));
  await app.service(classHub).load();
  void app.navigator.open(routes.classJournal, {});
  await screen.findByText(/^Pour envoyer ce journal à la direction, rattachez votre classe CM1 A 2026-2027/);
  expect(screen.queryByTestId('carte_direction')).toBeNull();

  fireEvent.click(screen.getByTestId('rattacher_classe_journal'));
  // The form opens with this class already chosen.
  expect((await screen.findByRole('combobox', { name: /^Classe/ })).textContent).toMatch(/^CM1 A/);
});

test('a week of the new year that is prepared in the class of the last one bears nothing of what was sent then', async () => {
  const backend = testBackend();
  const trimestres = [{ nom: '1er trimestre', debut: '2027-09-13', fin: '2027-12-03' }];
  // The next year's calendar is a copy of the known one with its own start, a single term and no
  // holidays.
  const next = { ...defaultCalendar['2026-2027']!, annee: '2027-2028', rentree: '2027-09-13', trimestres, conges: [] };
  backend.content = { ...backend.content, calendar: { ...defaultCalendar, '2027-2028': next } };
  const { app, phone, screen } = await startApplication(backend);
  await loadSchools(app.api);
  const account = firstAccount(backend.data);
  keepSchool(backend.data, account, sampleSchool({ classes: { CM1: 4 } }));
  const [attached] = attachClasses(backend.data, keepDirection(backend.data, 'director'), account);
  // The sent week is number 1 of the old year, the same number as the week opened below. Matching
  // by number alone would show its visa on the wrong year.
  keepJournal(backend.data, attached!, { semaine: 1, lundi: '2026-09-14', statut: 'VISE', visa_nom: 'KOUASSI Aya' });
  await app.service(classHub).load();
  app.service(schoolCalendar).current();
  // The screen reads the calendar of a year without waiting for it, so the new one must have
  // arrived before the journal is opened.
  await expect.poll(() => app.service(schoolCalendar).ofYear('2027-2028')).toBeDefined();
  // Each row gives the day of the visit, the expected heading of the Monday card and how many
  // buttons offer to add the new class: none in August, one after the start of the year.
  for (const [day, monday, offered] of [
    ['2027-08-25', 'Lundi  ·  13/09/27', 0],
    ['2027-09-14', 'Lundi', 1],
  ] as const) {
    phone.clock.now = () => new Date(`${day}T10:00`);
    void app.navigator.open(routes.classJournal, {});
    await screen.findByText(/^Ce journal est pour votre classe de 2027-2028. Pour l'envoyer/);
    screen.getAllByText('Semaine 01');
    expect(screen.getAllByTestId('jour_0').at(-1)!.textContent).toBe(`${monday}9 séances`);
    expect(screen.queryByText(/^Visé par/)).toBeNull();
    expect(screen.queryAllByRole('button', { name: 'Ajouter ma classe 2027-2028' })).toHaveLength(offered);
    phone.back();
    await waitFor(() => expect(app.navigator.routes.value).toHaveLength(0));
  }
});
