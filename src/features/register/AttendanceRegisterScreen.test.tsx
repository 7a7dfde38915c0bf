/*
 * Drives the whole app view on a simulated phone: calls are validated, absences ticked, pupils
 * archived or restored, the date moved on, and the outcome read from the screen or from the
 * register's data. Most tests begin with openRegister, which renders once and hands back helpers
 * tied to that screen. Each test has its own app and phone, whose state builds up from step to
 * step, so the order of the steps within a test matters. Waiting for a text or test id is what
 * tells that an asynchronous step has ended.
 */
import { fireEvent, render, waitFor, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import '../../../testing/library';
import { phoneWithClass } from '../../../testing/phoneWithClass';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { appView } from '../../app';
import { isInClassOn } from '../../data/attendanceRegister';
import { addPupil, archivePupil, restorePupil } from '../../data/client/pupilEdits';
import { routes } from '../../routes';
import { account } from '../account';
import { dataConsent } from '../conditions';
import { callOfDay, followClassList } from '.';
import { withLastDay } from './classPupils';
import { openedRegisters } from './registerEntry';

/** The register of a class of three, opened on the morning of Monday 5 October unless told. */
async function openRegister({ today = '2026-10-05', seen = 'valider_appel_barre' } = {}) {
  const known = await phoneWithClass();
  const { app, phone, schoolClass } = known;
  // The clock is replaced before anything is rendered, so the first render already sees the chosen
  // day.
  phone.clock.today = () => today;
  await app.service(dataConsent).recordDataConsent();
  const screen = within(render(appView(app, () => <p>Accueil</p>)).container as HTMLElement);
  void app.navigator.open(routes.attendanceRegister, { schoolClass });
  // Opening is not awaited; the element named by `seen` shows that the register is there. A day
  // outside the class's year has no validate bar, so such a test passes another id.
  await screen.findByTestId(seen);
  // A string must equal the button's whole accessible name, a pattern may match part of it. The
  // lookup does not wait and throws on none or several, so the button must already be on screen.
  const tap = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
  // The day changes while the home screen is shown, so the register opens on the new day instead
  // of being moved to it. It waits for the validate bar, and therefore suits only days whose call
  // is still to be validated.
  const reopened = async (day: string) => {
    phone.back();
    phone.clock.today = () => day;
    await screen.findByText('Accueil');
    void app.navigator.open(routes.attendanceRegister, { schoolClass });
    await screen.findByTestId('valider_appel_barre');
  };
  // Waits until the call is shown as validated, so that a test may leave or change the day right
  // after it.
  const validate = async () => {
    fireEvent.click(screen.getByTestId('valider_appel_barre'));
    await screen.findByTestId('appel_valide');
  };
  // The cell is looked up once, for the first pupil, and the query gives null instead of throwing
  // where no such cell is shown. A test that changes the day or reopens the register has to look
  // for its cell again.
  return {
    ...known,
    screen,
    tap,
    reopened,
    validate,
    cell: screen.queryByTestId(`case_${known.pupils[0]!.student_id}`)!,
  };
}

test('a call with a justified absence, which a full phone does not take for the next day', async () => {
  const { app, screen, tap, cell, phone } = await openRegister();
  screen.getByText("Aucun élève absent aujourd'hui");
  expect(screen.getByTestId('etat_appel_jour').textContent).toContain('Appel non enregistré');
  fireEvent.click(screen.getByTestId('valider_appel_barre'));
  await screen.findByText('Appel du lundi 5 octobre validé.');
  // Taking the validation back brings the bar back, so the rest of the test starts from a day
  // without a call.
  tap('Annuler');
  await screen.findByTestId('valider_appel_barre');
  // Without a layout the cell's left edge is at 0, and clientX is 0 unless given, so this press
  // counts as one on the cell itself. It reaches the justify action, which refuses because the day
  // has no absence.
  fireEvent.contextMenu(cell);
  await screen.findByText("Saisissez d'abord une absence pour la justifier");

  fireEvent.click(cell);
  const reason = await screen.findByRole<HTMLInputElement>('checkbox', { name: /^Absence justifiée/ });
  fireEvent.click(reason);
  expect(reason.checked).toBe(false); // there is no absence yet
  fireEvent.click(screen.getByRole('checkbox', { name: 'Absent le matin' }));
  fireEvent.click(screen.getByRole('checkbox', { name: "Absent l'après-midi" }));
  screen.getByRole('img', { name: 'Aperçu : Absent toute la journée' });
  tap('Enregistrer');
  await screen.findByText("1 élève absent aujourd'hui");
  // One pupil who is away morning and afternoon counts once among the absent pupils but as two
  // half-days.
  screen.getByText("2 demi-journées d'absence");
  await screen.findByText(/^Appel à valider/);
  fireEvent.click(screen.getByTestId('valider_appel_barre')); // nobody has said yet that the others are there
  await screen.findByTestId('appel_valide');
  fireEvent.contextMenu(cell, { clientX: -100 }); // a thumb rests on the name
  // The end anchor does the work here: had the press at -100, left of the cell's edge, justified
  // the absence, the label would go on with ", justifiée".
  expect(cell.getAttribute('aria-label')).toMatch(/, absent toute la journée$/);
  fireEvent.contextMenu(cell);
  await screen.findByText('Absence marquée justifiée');
  expect(cell.getAttribute('aria-label')).toMatch(/, absent toute la journée, justifiée$/);
  fireEvent.click(cell);
  // Asking for a ticked box proves that the editor opens with the justification set by the long
  // press; the click then removes it.
  fireEvent.click(await screen.findByRole('checkbox', { name: /^Absence justifiée/, checked: true }));
  tap('Enregistrer');
  await waitFor(() => expect(cell.getAttribute('aria-label')).toMatch(/, absent toute la journée$/));

  tap('Jour de classe suivant');
  screen.getByText('Mardi 6 octobre');
  screen.getByText('Appel à faire ce jour-là.');
  // Tuesday still lies ahead of today, so it can be looked at but not validated.
  expect(screen.queryByTestId('valider_appel_barre')).toBeNull();
  tap("Revenir à aujourd'hui");
  // The register is left on 6 October while today is the 5th. Once the clock moves on and the
  // phone resumes, the day already shown becomes today and gets its validate bar.
  tap('Jour de classe suivant');
  phone.clock.today = () => '2026-10-06'; // the phone lay there overnight
  phone.resume();
  await phone.clock.advance(10_000); // earlier messages end
  // From here on nothing can be stored. The validation must fail aloud and leave the bar in place,
  // since a call that was not written may not look done.
  phone.full = true;
  fireEvent.click(await screen.findByTestId('valider_appel_barre'));
  await screen.findByText('Enregistrement impossible sur ce téléphone. Réessayez.');
  screen.getByTestId('valider_appel_barre');
  expect(app.api.missing.has()).toBe(true); // the banner says why
});

test('a call that is taken back is still begun by the absence that was noted since', async () => {
  const { screen, tap, cell } = await openRegister();
  fireEvent.click(screen.getByTestId('valider_appel_barre'));
  await screen.findByTestId('appel_valide');
  fireEvent.click(cell);
  fireEvent.click(await screen.findByRole('checkbox', { name: 'Absent le matin' }));
  tap('Enregistrer');
  await screen.findByText("1 élève absent aujourd'hui");
  // Only the validation is undone. The absence noted after it stays, so the day falls back to "à
  // valider" and not to "non enregistré", where an untouched day would be.
  tap('Annuler');
  await expect.poll(() => screen.getByTestId('etat_appel_jour').textContent).toMatch(/^Appel à valider/);
});

test('what was ticked is not lost by leaving; an absence of a forgotten day says nothing of the others', async () => {
  const { app, screen, tap, phone } = await openRegister({ today: '2026-10-06' });
  // Set before the day is changed, so that the text for the forgotten day takes other phones into
  // account.
  app.service(account).hasOtherPhones = () => true;
  tap('Jour de classe précédent');
  screen.getByText('Chaque appel reste sur le téléphone où il est fait.'); // it may have been taken there
  // Looked up anew at each use, because the cells now belong to another day than the one
  // openRegister saw.
  const cell = () => screen.getAllByTitle("Modifier l'absence")[0]!;
  fireEvent.click(cell());
  await screen.findByRole('checkbox', { name: 'Absent le matin' });
  // Saving with nothing ticked is refused and the editor stays open: the next tick is made in the
  // same one.
  tap('Enregistrer');
  await screen.findByText("Cochez d'abord le matin ou l'après-midi.");
  fireEvent.click(screen.getByRole('checkbox', { name: 'Absent le matin' }));
  phone.back();
  await screen.findByText('Enregistrer ce changement ?');
  // The editor below the question has a button of the same name; the one of the question comes
  // last in the document.
  fireEvent.click(screen.getAllByRole('button', { name: 'Enregistrer' }).at(-1)!);
  await screen.findByText('Les autres élèves étaient présents ?');
  // "Non" keeps the absence but leaves the day without a call. The same question comes again with
  // the next change, and there "Oui" turns the day into a validated call.
  tap('Non');
  await screen.findByText(/^Appel non enregistré/);
  expect(cell().getAttribute('aria-label')).toMatch(/, absent le matin$/);

  fireEvent.click(cell());
  fireEvent.click(await screen.findByRole('checkbox', { name: "Absent l'après-midi" }));
  tap('Enregistrer');
  await screen.findByText('Les autres élèves étaient présents ?');
  tap('Oui');
  await screen.findByTestId('appel_valide');
});

test('a public holiday leaves the month, and the day says how to open it again', async () => {
  const { screen, tap } = await openRegister();
  fireEvent.click(screen.getByRole('radio', { name: 'Vue du mois' }));
  // The label of a day in the month goes on after the date, hence the pattern. Once the day is
  // closed, ", férié" stands between the date and the full stop.
  tap(/^Mardi 06\/10\/26\. /);
  fireEvent.click(await screen.findByText('Jour férié'));
  await screen.findByRole('button', { name: /^Mardi 06\/10\/26, férié\. / });
  // The closed day is marked for each of the three pupils.
  expect(screen.getAllByRole('img', { name: 'Férié' })).toHaveLength(3);
  expect(screen.getByRole('button', { name: 'Mois précédent' })).toHaveProperty('disabled', true);
  fireEvent.click(screen.getByRole('radio', { name: 'Appel du jour' }));
  // A closed day is not skipped when stepping through the days, otherwise it could not be reopened
  // from here.
  tap('Jour de classe suivant');
  screen.getByText('Jour férié : il ne compte pas dans les calculs.');
  tap('Rouvrir ce jour');
  await screen.findByText('Aucun élève absent le mardi 6 octobre');
  // The title is a button whose label joins the date and a hint that begins with "Touchez". It
  // leads to the same choice of reasons as the month does.
  tap(/^Mardi 6 octobre\. Touchez/);
  fireEvent.click(await screen.findByText('Vacances'));
  await screen.findByText('Vacances : ce jour ne compte pas dans les calculs.');
});

test('the month is made of whole weeks and says so; the one that the head names is printed', async () => {
  const { app, screen, tap } = await openRegister({ today: '2026-12-03' });
  const printed: string[] = [];
  // Notes which month would be printed and then fails, so no document is made and each print ends
  // with the error message that the test waits for.
  const build = (_: string, { model }: { model: { month: string } }) => {
    printed.push(model.month);
    return Promise.reject(new Error('enough'));
  };
  Object.assign(app, { documents: { prepare() {}, build } });
  fireEvent.click(screen.getByRole('radio', { name: 'Vue du mois' }));
  screen.getByText('Novembre 2026');
  // The five weeks from Monday 2 November to Friday 4 December hold 20 class days, four a week.
  // The last one lies after today, 3 December, so 19 of them lack a call.
  screen.getByText(/^20 jours de classe, dont 19 sans appel, du 02\/11 au 04\/12/);
  const print = async () => {
    tap('Imprimer le registre du mois');
    fireEvent.click(await screen.findByTestId('generer_avec_signataires'));
    await screen.findByText('Impossible de préparer le registre imprimable.');
    // The button is disabled while a print is under way, and a click on it would then do nothing;
    // the second print has to wait for it.
    await waitFor(() => expect(screen.getByRole('button', { name: /^Imprimer/ })).toHaveProperty('disabled', false));
  };
  await print();
  tap('Mois précédent');
  await print();
  // Today is in December, yet November is printed first, since the weeks on screen go under its
  // name.
  expect(printed).toEqual(['2026-11', '2026-10']);
});

test('who was added since the first call is asked about once, when the register is next opened; the calls say who was missed', async () => {
  const { app, phone, place, schoolClass, screen, tap, reopened, validate } = await openRegister();
  await validate();
  await reopened('2026-10-06');
  await validate();
  const { student_id } = await addPupil(app.api, place, { nom: 'ZADI', prenoms: 'Awa' });
  // The pupil was added to the class, not through the register; this step brings her into it. The
  // call of the 6th was validated without her, so it needs validating again.
  await followClassList(app, schoolClass);
  expect(await callOfDay(app, schoolClass, '2026-10-06')).toBe('à valider');
  await reopened('2026-10-08');
  await screen.findByText(/^1 élève ajouté : dans la classe depuis quand/);
  phone.back(); // that was no answer
  await reopened('2026-10-08');
  // With the 6th as her first day, the call of the 5th remains complete although she is not in it,
  // and the next opening has nothing left to ask.
  fireEvent.click(await screen.findByText('Depuis le 06/10'));
  await reopened('2026-10-08');
  expect(screen.queryByText(/depuis quand/)).toBeNull();
  expect(await callOfDay(app, schoolClass, '2026-10-05')).toBe('fait');

  await archivePupil(app.api, place, student_id);
  await followClassList(app, schoolClass);
  await reopened('2026-10-09');
  // This call is made while she is archived, which makes the 9th the third day validated without
  // her, after the 5th and the 6th.
  await validate();
  phone.clock.today = () => '2026-10-12';
  await restorePupil(app.api, place, student_id);
  await reopened('2026-10-12');
  fireEvent.click(await screen.findByText('Depuis la rentrée')); // no call ever had her
  // Counting her from the start of the year also puts her in the class on the 5th, so that call is
  // no longer done.
  await expect.poll(() => callOfDay(app, schoolClass, '2026-10-05')).toBe('à valider');
  // The class day before Monday 12 October is Friday the 9th.
  tap('Jour de classe précédent');
  await screen.findByText(/^Appel fait sans ZADI Awa.:/);
  tap('Imprimer le registre du mois');
  await screen.findByText(/^Appel non validé : 05\/10, 06\/10, 09\/10/);
});

test('who is back is asked about apart from newcomers, also before the register takes him back; going back changes nothing', async () => {
  const { app, phone, place, pupils, schoolClass, screen, tap, reopened, validate } = await openRegister();
  const [one, two] = pupils.map(({ student_id }) => student_id) as [string, string];
  await validate();
  for (const id of [one, two]) await archivePupil(app.api, place, id);
  await followClassList(app, schoolClass);
  await reopened('2026-10-06');
  await validate();
  phone.clock.today = () => '2026-10-08';
  // The class list is not followed after these changes, so the register opens while it still holds
  // both pupils as gone.
  for (const id of [one, two]) await restorePupil(app.api, place, id);
  await addPupil(app.api, place, { nom: 'ZADI', prenoms: 'Awa' });
  await reopened('2026-10-08');
  await screen.findByText(/^2 élèves de retour/);
  // Their last day was the 5th and they are back on the 8th, which leaves the 6th and 7th as days
  // away.
  screen.getByText('Hors de la classe du 06/10 au 07/10.');
  fireEvent.click(screen.getByText('De retour depuis le 08/10'));
  await screen.findByText(/^1 élève ajouté/);
  fireEvent.click(screen.getByText('Depuis le 08/10'));
  await validate();

  // Reads and changes the register directly, to compare the stored dates exactly instead of their
  // wording on screen.
  const entry = app.service(openedRegisters)(schoolClass);
  const datesOf = () => {
    const { exit, away } = entry.view.value.register.pupils.get(one)!;
    return { exit, away };
  };
  const back = datesOf();
  // Gives the pupil an exit without touching the class list. `back` and `gone` hold his dates
  // before and after it, for the two outcomes below.
  await entry.changePupils([withLastDay(entry.view.value.register.pupils.get(one)!, '2026-10-05')]);
  const gone = datesOf();
  await reopened('2026-10-09');
  tap('Élèves : entrées et sorties');
  const putBack = async () => {
    fireEvent.click(await screen.findByRole('button', { name: /jusqu'au 05\/10\/26$/ }));
    fireEvent.click(await screen.findByText('Remettre dans la classe'));
    await screen.findByText(/^1 élève de retour/);
  };
  await putBack();
  phone.back();
  // The question has to be gone before the dates are compared, or the check could run before the
  // going back was dealt with.
  await waitFor(() => expect(screen.queryByText(/^1 élève de retour/)).toBeNull());
  expect(datesOf()).toEqual(gone);
  await putBack();
  fireEvent.click(screen.getByText('Jamais quitté la classe'));
  // "Never left" takes back the exit just made and restores the dates as they stood before it.
  await waitFor(() => expect(datesOf()).toEqual(back));
});

test('who was deleted is put back on the class list, or the register would lose him again; he came on a day that is chosen', async () => {
  const { app, phone, place, pupils, schoolClass, screen, tap, reopened, validate } = await openRegister();
  const [{ student_id }] = pupils as [(typeof pupils)[0]];
  const isCalledOn = (day: string) =>
    isInClassOn(app.service(openedRegisters)(schoolClass).view.value.register.pupils.get(student_id)!, day);
  await validate();
  await archivePupil(app.api, place, student_id);
  await followClassList(app, schoolClass);
  // Three calls are validated while he is out of the class, so the day chosen later falls on one
  // that was made without him.
  for (const day of ['2026-10-06', '2026-10-08', '2026-10-09']) {
    await reopened(day);
    await validate();
  }
  await reopened('2026-10-12');
  tap('Élèves : entrées et sorties');
  fireEvent.click(await screen.findByRole('button', { name: /jusqu'au 05\/10\/26$/ }));
  fireEvent.click(await screen.findByText('Remettre dans la classe'));
  fireEvent.click(await screen.findByText('Choisir le jour'));
  await screen.findByText('Lundi 12 octobre 2026');
  // The first step back closes the choice of a day, the second the question beneath it. Neither is
  // an answer, so the next opening asks again.
  phone.back(); // that was no answer
  await waitFor(() => expect(screen.queryByText('Lundi 12 octobre 2026')).toBeNull());
  phone.back();
  await reopened('2026-10-13');
  await screen.findByText(/^1 élève de retour/);
  fireEvent.click(screen.getByText('Choisir le jour'));
  // Today is the 13th, and a return cannot be dated later than today.
  expect(await screen.findByRole('button', { name: /14 octobre/ })).toHaveProperty('disabled', true);
  // The leading space keeps 18 and 28 October from matching.
  fireEvent.click(screen.getByRole('button', { name: / 8 octobre/ }));
  tap('OK');
  // He was there until the 5th, away on the 6th, and is back from the 8th, the chosen day, on.
  await expect
    .poll(() => ['05', '06', '08', '13'].map((day) => isCalledOn(`2026-10-${day}`)))
    .toEqual([true, false, true, true]);
  expect(await callOfDay(app, schoolClass, '2026-10-08')).toBe('à valider');
});

test('where today lies outside the year of the class, the register says so; once that is corrected, the call is there', async () => {
  const { screen, tap } = await openRegister({ today: '2027-10-05', seen: 'registre_mois' });
  screen.getByText(/^Cette classe est de l'année 2026-2027/);
  // The button appears only once the class's entry is known, so the tap is tried again until it is
  // there.
  await waitFor(() => tap("Corriger l'année"));
  fireEvent.change(await screen.findByLabelText('Année scolaire'), { target: { value: '2027-2028' } });
  tap('Enregistrer');
  fireEvent.click(await screen.findByRole('button', { name: 'Corriger' }));
  // The new year makes the register start afresh, and today, now within it, is shown with its
  // call.
  await screen.findByTestId('valider_appel_barre');
  screen.getByText('Mardi 5 octobre');
  expect(screen.queryByText(/^Cette classe est de l'année/)).toBeNull();
});

test('a class that is prepared in the summer has no call yet, and its year is right', async () => {
  const { app, phone, schoolClass } = await phoneWithClass();
  phone.clock.today = () => '2026-08-25';
  await app.service(dataConsent).recordDataConsent();
  const screen = within(render(appView(app, () => <p>Accueil</p>)).container as HTMLElement);
  void app.navigator.open(routes.attendanceRegister, { schoolClass });
  // On 25 August the class's year is the one being prepared, so the note only says that it has not
  // begun and offers no correction.
  await screen.findByText(/^L'année 2026-2027 n'a pas encore commencé/);
  expect(screen.queryByRole('button', { name: "Corriger l'année" })).toBeNull();
});

test('without a class « Mes classes » takes the place of the register, and back leads where the teacher was', async () => {
  const { app, phone } = startServices(testBackend());
  await app.service(dataConsent).recordDataConsent();
  const screen = within(render(appView(app, () => <p>Accueil</p>)).container as HTMLElement);
  void app.navigator.open(routes.attendanceRegister);
  await screen.findByRole('heading', { name: 'Mes classes' });
  phone.back();
  // A single step back empties the stack, which proves that the register did not stay beneath the
  // list of classes.
  await expect.poll(() => app.navigator.routes.value).toEqual([]);
});
