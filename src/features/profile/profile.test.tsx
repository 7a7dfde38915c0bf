/*
 * Drives the running application through its screen and then compares three places: the fields of
 * the form, the services on the phone, and the data of a test backend. Each test starts an
 * application of its own, either as a new teacher who must fill in the profile first, or through
 * `phoneWithProfile`, which has a school and opens the form from there. The simulated phone is
 * switched during a test: `offline` cuts the network, `full` makes storing fail, and its clock
 * moves only as far as the test advances it. Saving links the school in the background, so several
 * expectations poll instead of reading once.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { writeProfile } from '../../../backend/routes/profile';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { preparedSchoolYear } from '../../core/schoolYears';
import { createSchool } from '../../data/client/schoolEdits';
import { routes } from '../../routes';
import { activeSchool } from '../schools';
import { profileSharing } from './sharing/profileSharing';
import { teacherProfile } from '../../data/teacherProfile';

type Phone = Awaited<ReturnType<typeof startApplication>>;
/**
 * The list opens on the first click, and its options are awaited because they appear only then.
 * `fireEvent` sends just the event it is asked for, so the press that precedes a real click is
 * sent separately.
 */
const choose = async ({ screen }: Phone, list: string, value: string) => {
  fireEvent.click(await screen.findByRole('combobox', { name: list }));
  const option = await screen.findByRole('option', { name: value });
  fireEvent.pointerDown(option);
  fireEvent.click(option);
};
/**
 * Serves both as what the account delivers and as what a teacher has saved. It has no IEPP,
 * DRENAET or sector, so tests can fill those in from one side or the other.
 */
const identity = { fullName: 'KOFFI Awa', school: 'EPP 1', schoolYear: '2026-2027', classHeld: 'CM1' };
/**
 * The first account with its id, as `[id, account]`. The `!` only quiets the type: before the
 * phone has reached the backend the list can be empty, so a caller that polls needs `?.`.
 */
const account = (backend: ReturnType<typeof testBackend>) => [...backend.data.accounts.entries()][0]!;

test('from an empty phone without network into the application; the profile leaves it once the teacher agrees', async () => {
  const backend = testBackend();
  const phone = await startApplication(backend, { offline: true, asNew: true });
  const { app, screen } = phone;
  app.service(profileSharing).start();
  app.service(activeSchool).start();
  app.sync.start();
  // The school year is not among what is missing, because the form proposes one by itself.
  await screen.findByText('À renseigner : Nom et prénoms, École, Classe tenue.');
  expect(screen.queryByRole('button', { name: 'Retour' })).toBeNull();
  // The spaces around the name are deliberate: the backend must receive `KOFFI Awa`, since saving
  // trims each edited text.
  await phone.type('Nom et prénoms', ' KOFFI Awa ');
  await choose(phone, 'Année scolaire', '2027-2028');
  await choose(phone, 'Classe tenue', 'CM1');
  await screen.findByText('À renseigner : École.');
  // With the school still missing, the button saves nothing and takes the teacher to the field
  // that has to be filled in.
  fireEvent.click(screen.getByRole('button', { name: 'Enregistrer' }));
  expect(document.activeElement).toBe(screen.getByLabelText('École'));
  await phone.phone.clock.advance(4000);
  await phone.type('École', 'EPP 1');
  await phone.tap('Enregistrer');
  await screen.findByText('Profil enregistré.');
  await phone.tap('Ajouter une classe');
  await phone.tap('Annuler');
  // Still offline, the phone already has the school named in the profile, with the year chosen in
  // the form and not the one first proposed.
  expect(app.service(activeSchool).current.value).toMatchObject({ nom: 'EPP 1', annee_scolaire: '2027-2028' });

  await phone.phone.clock.advance(1500);
  await phone.tap("J'accepte");
  phone.phone.offline = false;
  // Consent and network are both there from here on. The exchange runs by itself, so the account
  // is polled, and it may not exist at the first look.
  await expect.poll(() => account(backend)?.[1].profile).toMatchObject({ nom_prenoms: 'KOFFI Awa', ecole: 'EPP 1' });
  expect(backend.data.schools.all().map(({ record }) => record.nom)).toEqual(['EPP 1']);
});

test('a new teacher is told what « Civilité » is for; the year that the form proposes is kept without a touch', async () => {
  const phone = await startApplication(testBackend(), { asNew: true });
  const { app, screen } = phone;
  await screen.findByText(/^Pour signer/);
  await choose(phone, 'Civilité', 'Mme');
  expect(screen.queryByText(/^Pour signer/)).toBeNull();
  // Written wholly in capitals, the name gives no hint which part is the given name. The first
  // word after the surname is taken then: `ANNE-MARIE` becomes `anne-marie`, then `Anne-Marie`.
  await phone.type('Nom et prénoms', 'KOUAMÉ ANNE-MARIE');
  expect(screen.getByLabelText("Prénom affiché sur l'accueil")).toHaveProperty('value', 'Anne-Marie');
  await choose(phone, 'Classe tenue', 'CM1');
  await phone.type('École', 'EPP 1');
  await phone.tap('Enregistrer');
  await screen.findByText('Profil enregistré.');
  // The untouched year is not among the edits. `saveProfileForm` adds it because the profile has
  // none yet, and it is computed from the phone's simulated day, so the test holds in any year.
  const year = preparedSchoolYear(phone.phone.clock.today());
  expect(app.service(teacherProfile).currentTeacherProfile.value.schoolYear).toBe(year);
});

test('a profile that comes from the account does not take away what a new phone is being told', async () => {
  const phone = await startApplication(testBackend(), { asNew: true });
  await phone.type('Nom et prénoms', 'KOFFI Awa Marie');
  // The account's profile is complete and could end the first form at once. The form has to stay,
  // with the typed name kept and the empty fields filled.
  await phone.app.service(teacherProfile).takeFromAccount(identity);
  expect(await phone.screen.findByLabelText('École')).toHaveProperty('value', 'EPP 1');
  expect(phone.screen.getByLabelText('Nom et prénoms')).toHaveProperty('value', 'KOFFI Awa Marie');
  await phone.tap('Enregistrer');
  await phone.screen.findByRole('heading', { name: 'Mes classes' });
  // The name comes from the keyboard, while school, year and class come from the account without
  // having been typed.
  expect(phone.app.service(teacherProfile).currentTeacherProfile.value).toEqual(
    expect.objectContaining({ ...identity, fullName: 'KOFFI Awa Marie' }),
  );
});

/** « Mon profil » of a teacher who works in a school, as the menu opens it. */
async function phoneWithProfile() {
  const backend = testBackend();
  const phone = await startApplication(backend);
  const profile = phone.app.service(teacherProfile);
  // The school comes first, so that the profile saved next names the active one. Otherwise saving
  // any field would bring up the question about another school.
  await phone.app.service(activeSchool).createAndActivateSchool('EPP 1');
  await profile.saveTeacherProfileFields({ ...identity, directorCivility: 'Monsieur' });
  const closed = phone.app.navigator.open(routes.profile);
  await phone.screen.findByText('Personnalisez vos informations professionnelles.');
  // `closed` settles only when the form closes. It travels inside an object because an async
  // function that returned the bare promise would wait for it, and no test could touch the open
  // form.
  return { backend, phone, profile, closed };
}

test('what arrives late fills only what the teacher has not touched, and only that is saved', async () => {
  const { phone, profile, closed } = await phoneWithProfile();
  const { screen } = phone;
  await phone.type('IEPP (inspection)', 'Cocody');
  // Two late values meet the open form: `Plateau` for a field already typed in, which keeps
  // `Cocody`, and `Abidjan 2` for an untouched one, which shows it.
  await profile.takeFromAccount({ iepp: 'Plateau', drena: 'Abidjan 2' });
  expect(screen.getByLabelText('IEPP (inspection)')).toHaveProperty('value', 'Cocody');
  expect(screen.getByLabelText('DRENAET (direction régionale)')).toHaveProperty('value', 'Abidjan 2');

  phone.phone.back();
  await screen.findByText('Quitter sans enregistrer vos modifications ?');
  await phone.tap('Rester');
  // A failed save must leave the form open with its edits, so the same button succeeds once there
  // is room again. `closed` then shows that the second attempt went through.
  phone.phone.full = true;
  await phone.tap('Enregistrer');
  await screen.findByText(/^Le profil n'a pas pu être enregistré/);
  phone.phone.full = false;
  await phone.tap('Enregistrer');
  await closed;
  expect(profile.currentTeacherProfile.value).toMatchObject({
    iepp: 'Cocody',
    drena: 'Abidjan 2',
    directorCivility: 'Monsieur',
  });
});

test('a school that is still to be chosen among two stays in the profile when something else is saved', async () => {
  const { phone, profile, closed } = await phoneWithProfile();
  // Both names match `EPP NORD` when case is ignored, so the application can't choose and answers
  // `inchangee`. The name goes on waiting.
  for (const nom of ['EPP Nord', 'Epp nord']) await createSchool(phone.app.api, { nom, annee_scolaire: '2026-2027' });
  await profile.saveTeacherProfileFields({ school: 'EPP NORD' });
  expect(await phone.app.service(activeSchool).applyProfileSchoolName('EPP NORD')).toBe('inchangee');
  // The school in the form differs from the active `EPP 1` but equals the awaited name.
  // `saveProfileForm` therefore neither asks nor links, and the name must still be waiting
  // afterwards.
  await phone.type('IEPP (inspection)', 'Cocody');
  expect(phone.screen.getByLabelText('École')).toHaveProperty('value', 'EPP NORD');
  await phone.tap('Enregistrer');
  await closed;
  expect(profile.currentTeacherProfile.value).toMatchObject({ iepp: 'Cocody', school: 'EPP NORD' });
  expect(phone.app.service(activeSchool).awaitedName).toBe('EPP NORD');
});

test('what was typed is there again when the phone ended the application, as its camera does', async () => {
  const { phone } = await phoneWithProfile();
  const { app, screen } = phone;
  const sector = () => screen.findByLabelText<HTMLInputElement>('Secteur pédagogique');
  // Closes the form by its route and not by the back button, so no question is asked and the begun
  // text is not forgotten. The wait keeps the next lookup from finding the field of the old form.
  const reopen = async () => {
    app.navigator.close(app.navigator.routes.value.at(-1)!.id);
    await waitFor(() => expect(screen.queryByLabelText('Secteur pédagogique')).toBeNull());
    void app.navigator.open(routes.profile);
  };
  await phone.type('Secteur pédagogique', 'Riviera');
  await phone.phone.clock.advance(500);
  await reopen();
  expect((await sector()).value).toBe('Riviera');
  phone.phone.back();
  // Leaving on purpose forgets the begun text, unlike the sudden end above, so the form opens
  // empty the next time.
  await phone.tap('Quitter');
  await waitFor(() => expect(screen.queryByLabelText('Secteur pédagogique')).toBeNull());
  void app.navigator.open(routes.profile);
  expect((await sector()).value).toBe('');
});

// The columns are the answer tapped, the school active afterwards, all schools of the phone, and
// the school in the profile. Cancelling changes none of them, using adds `EPP 2`, and renaming
// leaves one school.
test.each([
  ['Annuler', 'EPP 1', ['EPP 1'], 'EPP 1'],
  ["Utiliser l'école « EPP 2 »", 'EPP 2', ['EPP 1', 'EPP 2'], 'EPP 2'],
  ['Renommer « EPP 1 »', 'EPP 2', ['EPP 2'], 'EPP 2'],
])('another school is typed: %s', async (answer, active, all, inProfile) => {
  const { phone, profile, closed } = await phoneWithProfile();
  const schools = phone.app.service(activeSchool);
  await phone.type('École', 'EPP 2 ');
  await phone.tap('Enregistrer');
  await phone.tap(answer);
  // After `Annuler` the form stays open and `closed` would not settle, so the typed text is
  // awaited instead. It still has its trailing space, which is why only its beginning is matched.
  await (answer === 'Annuler' ? phone.screen.findByDisplayValue(/^EPP 2/) : closed);
  await expect.poll(() => schools.current.value?.nom).toBe(active);
  expect(schools.schools.value.map(({ nom }) => nom)).toEqual(all);
  expect(profile.currentTeacherProfile.value.school).toBe(inProfile);
});

test('a new spelling renames the school without a question; a name that is taken is that of the other school', async () => {
  const { phone, profile, closed } = await phoneWithProfile();
  const schools = phone.app.service(activeSchool);
  // `Épp-1` and `EPP 1` differ only in accent, case and hyphen. That counts as the same school
  // spelt anew, so it is renamed without a dialog.
  await phone.type('École', 'Épp-1');
  await phone.tap('Enregistrer');
  await closed;
  await expect.poll(() => schools.schools.value.map(({ nom }) => nom)).toEqual(['Épp-1']);
  expect(profile.currentTeacherProfile.value.school).toBe('Épp-1');

  // This school is made through the interface of the backend, past the service, which has to be
  // refreshed to know that the name is taken.
  await createSchool(phone.app.api, { nom: 'EPP 2', annee_scolaire: '2026-2027' });
  await schools.refreshActiveSchool();
  void phone.app.navigator.open(routes.profile);
  await phone.type('École', 'EPP 2');
  await phone.tap('Enregistrer');
  await phone.screen.findByText("Utiliser l'école « EPP 2 »");
  expect(phone.screen.queryByText(/^Renommer/)).toBeNull();
});

test('corrections of the customer service are settled field by field; that of the school names the classes’ school', async () => {
  const { backend, phone, profile } = await phoneWithProfile();
  const { screen } = phone;
  const sharing = phone.app.service(profileSharing);
  sharing.start();
  await sharing.recordSharingDecision('ACCEPTE');
  await screen.findByText(/^Profil transmis le /);
  phone.phone.offline = true;
  // The IEPP now changes on both sides, which is a conflict. The school changes only in the
  // account, but its name is asked about all the same, which makes the two that the card
  // announces.
  await profile.saveTeacherProfileFields({ iepp: 'Cocody' });
  const [id] = account(backend);
  backend.data.transaction(() => writeProfile(backend.data, id, { iepp: 'Plateau', ecole: 'EPP Plateau 1' }));
  phone.phone.offline = false;
  await screen.findByText(/^Votre compte a 2 autres informations que ce téléphone/);
  await phone.tap('Choisir');
  await phone.tap('Garder ma saisie : Cocody');
  // The section disappears only after its choice is recorded, so this wait puts the two choices
  // one after the other.
  await expect.poll(() => screen.queryByTestId('conflit-iepp')).toBeNull();
  await phone.tap('Prendre celle du compte : EPP Plateau 1');
  await screen.findByText(/^Profil transmis le /);
  expect(account(backend)[1].profile).toMatchObject({ iepp: 'Cocody', ecole: 'EPP Plateau 1' });
  // No other school bore the corrected name, so the active one was renamed to it, and the open
  // form follows.
  expect(phone.app.service(activeSchool).current.value?.nom).toBe('EPP Plateau 1');
  expect(screen.getByLabelText('École')).toHaveProperty('value', 'EPP Plateau 1');
});
