/*
 * Walks a started application through the remediation module by the roles and French texts on its
 * screens, so changing a label can break a test. Each test starts from openedModule, which leaves
 * the phone on the module's first page with its data up to date. From there a test taps, types and
 * goes back in the order a teacher would, and each step relies on the page the one before it left
 * open. Saving and repainting take time, so results are awaited with findBy queries or
 * expect.poll, and the small helpers query the page again on each call rather than keep a node.
 */
import { fireEvent, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import { addFirstPupil, openWithClass } from '../../../testing/openWithClass';
import { startApplication } from '../../../testing/startApplication';
import { remediationRecords } from '../../data/moduleRecords/moduleRecords';
import { routes } from '../../routes';

type Phone = Awaited<ReturnType<typeof startApplication>>;
/**
 * Several radios can bear the same name, and the last in document order is the one clicked. The
 * query waits until at least one exists and rejects if none comes, which is why the non-null
 * assertion holds.
 */
const choose = async ({ screen }: Phone, name: string | RegExp) =>
  fireEvent.click((await screen.findAllByRole('radio', { name })).at(-1)!);

/** The module of a class, on a phone of its teacher. */
async function openedModule(level: 'CE1' | 'CP2', pupils = 4) {
  // Four pupils by default; the counts that the tests expect further down depend on this number.
  const phone = await openWithClass({ level, pupils });
  // The promise is dropped on purpose: what tells that the module is ready is the text awaited
  // next, not the end of the navigation.
  void phone.app.navigator.open(routes.remediation);
  await phone.screen.findByText('Données PNAPAS à jour.');
  return phone;
}

test('a pupil is evaluated, corrected and placed; what another phone has changed is settled', async () => {
  const phone = await openedModule('CE1');
  const { screen, backend, app } = phone;
  // The first pupil of the list that stands last in the document. It is looked up anew each time,
  // because a save may replace the row.
  const pupil = async () => {
    const lists = await screen.findAllByRole('list', { name: 'Élèves' });
    return within(lists.at(-1)!).getAllByRole('listitem')[0]!;
  };
  // Expects the choice of level to be open already. It returns only once the pupil's row shows the
  // new level, so the next step cannot run ahead of the save.
  const evaluate = async (level: string) => {
    await choose(phone, level);
    await phone.tap('Enregistrer');
    await expect.poll(async () => (await pupil()).textContent).toContain(level);
  };
  await phone.tap(/^Évaluations ASER/);
  fireEvent.click(within(await pupil()).getAllByRole('button')[0]!);
  await evaluate('Mot');
  fireEvent.click(within(await pupil()).getAllByRole('button')[0]!); // the wrong level, put right at once
  await choose(phone, 'Syllabe');
  await phone.tap('Enregistrer');
  // The second entry still reads as the initial evaluation: putting a level right does not move
  // the pupil on to a later phase.
  await expect.poll(async () => (await pupil()).textContent).toContain('Syllabe · Évaluation initiale');
  fireEvent.click(within(await pupil()).getByRole('button', { name: /^Historique/ }));
  await phone.tap('Corriger');
  fireEvent.click(await screen.findByLabelText(/^Cas litigieux/));
  // Going back with a changed form asks first. 'Rester' keeps the form open, and the correction to
  // 'Lettre' is then made in that same form.
  phone.phone.back();
  await screen.findByText('Quitter sans enregistrer ?');
  await phone.tap('Rester');
  await evaluate('Lettre');
  await phone.tap('Retour');

  await phone.tap(/^Groupes/);
  await phone.tap(/^Appliquer la proposition/);
  // One placement out of four pupils, since only the first has been evaluated. The last
  // correction, 'Lettre', is what puts that pupil in the group of letters.
  await screen.findByText('1 affectation proposée ; les choix manuels sont conservés.');
  await expect.poll(async () => (await pupil()).textContent).toContain('Groupe 1 : lettres');
  // Undoing must bring the pupil back to no group, and the proposal must then be there to apply a
  // second time.
  await phone.tap('Annuler');
  await expect.poll(async () => (await pupil()).textContent).toContain('Sans groupe');
  await phone.tap(/^Appliquer la proposition/);
  await expect.poll(async () => (await pupil()).textContent).toContain('Groupe 1 : lettres');
  await phone.tap('Retour');
  // The number counts what the steps above have saved on the device, so a step added or removed
  // before this line changes it.
  await screen.findByText(/^7 saisies enregistrées sur cet appareil/);
  await phone.tap('Synchroniser');
  await screen.findByText('Données PNAPAS à jour.');

  // The group is renamed on another phone, and taken as a group of the class's own here.
  const [key, group] = [...backend.data.moduleRecords.entries()].find(([, { record }]) => record.type === 'groupe')!;
  // Only the name differs; the other fields of the record are copied, so the conflict below is
  // about the name alone.
  const renamed = { ...group.record, donnees: { ...group.record.donnees, nom: 'Les lettres' } };
  // The higher version is what makes this phone's copy out of date. Without it, the local edit
  // that follows would not meet a newer record on the backend.
  backend.data.transaction(() =>
    backend.data.moduleRecords.set(key, { ...group, version: group.version + 1, record: renamed }),
  );
  // The same record gets another name here, straight through the store. This has to happen before
  // the next synchronisation, which would otherwise just fetch the new name and leave nothing to
  // settle.
  const store = await app.service(remediationRecords).open();
  await store.edit((records) => records.updateRecord(group.record.id, { ...group.record.donnees, nom: 'Les sons' }));
  await phone.tap('Synchroniser');
  await phone.tap('Voir');
  await screen.findByText('Modifié sur un autre appareil.');
  // The dot in the pattern stands for the space before the colon, whichever kind of space the
  // screen puts there.
  screen.getByText(/^Sur cet appareil.: Les sons$/);
  screen.getByText(/^Version enregistrée.: Les lettres$/);
  // Choosing the saved version gives up 'Les sons'; the heading awaited at the end of the test
  // proves that the groups screen follows.
  await phone.tap('Garder la version enregistrée');
  await screen.findByText('Rien à vérifier.');
  await phone.tap('Retour');
  await phone.tap(/^Groupes/);
  await screen.findByRole('heading', { name: 'Les lettres' });
});

test('a screen that was opened without pupils leads to the list of the class; it has them on return, as have the others', async () => {
  const phone = await openedModule('CE1', 0);
  const { app, screen, tap } = phone;
  await tap(/^Évaluations ASER/);
  await addFirstPupil(phone);
  // Two routes remain after the detour: the pages used to add the pupil must not stay on the
  // stack, or 'Retour' below would lead elsewhere.
  await expect.poll(() => app.navigator.routes.value).toHaveLength(2);
  fireEvent.click(await screen.findByRole('button', { name: /^YAO Koffi/ }));
  await choose(phone, 'Mot');
  await tap('Enregistrer');
  await screen.findByText(/^Mot · Évaluation initiale/);
  await tap('Retour');
  await tap(/^Groupes/);
  // This screen was not opened while the class was empty; it must show the new pupil too, as one
  // without a group.
  await screen.findByText('Sans groupe');
});

test('CP2 has no mathematics, and says so', async () => {
  const phone = await openedModule('CP2');
  // Checked before the discipline changes, so that the absence of the button at the end is known
  // to come from choosing mathematics.
  expect(phone.screen.getByRole('button', { name: /^Diagnostic des acquisitions/ })).toBeDefined();
  await choose(phone, 'Mathématiques');
  await phone.screen.findByText(/^Mathématiques CP2.: aucune ressource de soutien documentée/);
  expect(phone.screen.queryByRole('button', { name: /^Diagnostic/ })).toBeNull();
});

test('the weeks fill by themselves; a session is marked, and its sheet opened', async () => {
  const phone = await openedModule('CE1');
  const { screen, app } = phone;
  await phone.tap(/^Programmation et fiches/);
  await phone.tap('Choisir la date de début');
  await phone.tap('OK');
  await screen.findByText(/^Date de rentrée de la classe/);
  await phone.tap('Annuler'); // no day of return: the calendar counts the weeks
  // Matches regions whose name has a comma, a space, then two digits and a colon, as in ', 08:'.
  // That picks out the slots of the timetable from other regions.
  const slots = async () => screen.findAllByRole('region', { name: /, \d\d:/ });
  const first = async () => (await slots())[0]!;
  await expect.poll(async () => (await first()).textContent).toContain('Séance 1/108 de la bibliothèque');
  // Marks the first slot as done. It is used three times: before the undo, after it, and again
  // once the status has been taken back.
  const held = async () => fireEvent.click(within(await first()).getByRole('button', { name: 'Effectuée' }));
  await held();
  await phone.tap('Annuler'); // the wrong one
  await expect.poll(async () => (await first()).textContent).toContain('Statut : prévue');
  await held();
  await expect.poll(async () => (await first()).textContent).toContain('Statut : effectuée');
  expect(within(await first()).queryByRole('button', { name: 'Non réalisée' })).toBeNull();
  // The undo offered after a tap is one way back; the status itself is the other, and it must also
  // return the session to planned.
  fireEvent.click(within(await first()).getByRole('button', { name: /^Statut : effectuée/ })); // seen days later
  await expect.poll(async () => (await first()).textContent).toContain('Statut : prévue');
  await held();
  await expect.poll(async () => (await first()).textContent).toContain('Statut : effectuée');
  // The second slot has not taken place yet, so marking it asks for confirmation, and 'Pas encore'
  // must leave it planned.
  const toCome = async () => within((await slots())[1]!);
  fireEvent.click((await toCome()).getByRole('button', { name: 'Effectuée' }));
  await screen.findByText('Cette séance est à venir');
  await phone.tap('Pas encore');
  (await toCome()).getByText('Statut : prévue');
  // The last slot belongs to no discipline until it is given to one. Once given to Lecture, it
  // takes a numbered session of the library.
  const shared = (await slots()).at(-1)!;
  fireEvent.click(within(shared).getByRole('button', { name: 'Attribuer à Lecture' }));
  await expect.poll(async () => (await slots()).at(-1)!.textContent).toMatch(/Séance \d+\/108/);

  fireEvent.click(within(await first()).getByRole('button', { name: 'Fiche' }));
  await screen.findByText('LECTURE CE1');
  await phone.tap('Retour');
  await phone.tap('Semaine suivante');
  await screen.findByText(/^Semaine du/);
  await phone.tap('Retour');
  // The same slot seen from the other discipline: it must say that Lecture has it rather than
  // offer it again.
  await choose(phone, 'Mathématiques');
  await phone.tap(/^Programmation et fiches/);
  await expect.poll(async () => (await slots()).at(-1)!.textContent).toContain('Attribué à Lecture');
  expect(app.navigator.routes.value).toHaveLength(2);
});

test('a later first day asks what became of the sessions that are over', async () => {
  const phone = await openedModule('CE1');
  const { screen } = phone;
  await phone.tap(/^Programmation et fiches/);
  await phone.tap('Choisir la date de début');
  await phone.tap('OK');
  await screen.findByText(/^Date de rentrée de la classe/);
  await phone.tap('Annuler');
  await screen.findByText('Séance 1/108 de la bibliothèque');
  // Two days in milliseconds, 172,800,000. The clock moves past planned sessions, so that the
  // later start date chosen below leaves some of them behind.
  await phone.phone.clock.advance(2 * 86_400_000);
  await phone.tap('Dates');
  fireEvent.click(await screen.findByText('12'));
  await phone.tap('OK');
  await screen.findByText(/^2 séances prévues avant le 12\/10\/26/);
  // Keeping the two past sessions means they stay used up: the week of the 12th goes on with
  // session 3 of 108, not with session 1.
  await phone.tap('Garder');
  await screen.findByText(/^Date de rentrée de la classe/);
  await phone.tap('Annuler');
  await screen.findByText(/^Semaine du 12/);
  expect(await screen.findByText('Séance 3/108 de la bibliothèque')).toBeDefined();
});

test('the plan of the week is changed line by line; an activity is found; a pupil is observed', async () => {
  const phone = await openedModule('CE1');
  const { screen } = phone;
  // Sets the whole value of the last field with that label, in one change event; it replaces what
  // was there and does not append.
  const type = async (label: string, value: string) =>
    fireEvent.change((await screen.findAllByLabelText(label)).at(-1)!, { target: { value } });
  await phone.tap(/^Programmation et fiches/);
  await phone.tap('Choisir la date de début');
  await phone.tap('OK');
  await screen.findByText(/^Date de rentrée de la classe/);
  await phone.tap('Annuler');
  await phone.tap(/^Plan de session de la semaine/);
  await phone.tap(/^Les deux groupes/);
  // One minute above the upper limit of 180. The form must refuse it and stay open, since the next
  // step types into the same field.
  await type('Durée (minutes)', '181');
  await phone.tap('Enregistrer');
  await screen.findByText('Indiquez une durée entre 1 et 180 minutes.');
  await type('Durée (minutes)', '25');
  await phone.tap('Enregistrer');
  await screen.findByText("25'");
  await phone.tap('Ajouter une ligne');
  // A line without an activity is not taken: the form is still there for the next step to fill in
  // and save.
  await phone.tap('Enregistrer');
  await type('Activités', 'Chanter');
  await phone.tap('Enregistrer');
  await screen.findByText('ajout');
  await phone.phone.clock.advance(10_000);
  // The name of the group alone would also match a line of the guide; with 'Chanter' the pattern
  // finds the added one.
  await phone.tap(/^Les deux groupes.*Chanter/);
  await phone.tap('Supprimer la ligne');
  await expect.poll(() => screen.queryByText('ajout')).toBeNull();
  await phone.tap('Annuler');
  await screen.findByText('ajout');
  await phone.tap(/Toucher pour modifier$/);
  await type('Objectif de la semaine', 'Lire en riant.');
  await phone.tap('Enregistrer');
  await screen.findByText(/objectif.: Lire en riant\.$/);
  await phone.tap('Retour');
  await phone.tap('Retour');

  await phone.tap(/^Catalogue des activités/);
  await choose(phone, 'Paragraphe');
  // Typed in capitals, yet it must find 'La lecture en écho', so the search may not depend on
  // case.
  fireEvent.change(await screen.findByPlaceholderText('Rechercher une activité'), { target: { value: 'ÉCHO' } });
  await screen.findByText('1 activité');
  await phone.tap(/^La lecture en écho/);
  await screen.findByRole('heading', { name: 'Déroulement' });
  await phone.tap('Retour');
  await phone.tap('Retour');

  await phone.tap(/^Suivi individuel/);
  fireEvent.click(within(await screen.findByRole('list', { name: 'Élèves' })).getAllByRole('button')[0]!);
  // Reads the list at once, in the order shown, without waiting. Where a save is still under way,
  // callers wrap it in expect.poll.
  const notes = () =>
    within(screen.getByRole('list', { name: 'Observations' }))
      .getAllByRole('listitem')
      .map((item) => item.textContent);
  // The index starts at 0, so the list must hold count + 1 items after each save: one, then two.
  for (const [count, text] of ['Lit trois mots.', 'Lit seul.'].entries()) {
    await phone.tap('Observation');
    await type('Observation', ` ${text} `);
    await phone.tap('Enregistrer');
    await expect.poll(notes).toHaveLength(count + 1);
    // Five seconds apart, the two notes have distinct times, and the later one is expected on top.
    await phone.phone.clock.advance(5000);
  }
  // A digit directly after the full stop shows that the spaces typed around the text were removed
  // before it was saved.
  expect(notes()).toEqual([expect.stringMatching(/^Lit seul\.\d/), expect.stringMatching(/^Lit trois mots\.\d/)]);
  await phone.tap(/^Lit trois mots/);
  await phone.tap('Corriger');
  await type('Observation', 'Lit dix mots.');
  await phone.tap('Enregistrer');
  // Corrected, the older note keeps its second place; correcting must not bring it to the top.
  // Likewise, undoing the removal below puts the newer note back in first place.
  await expect.poll(() => notes()[1]).toMatch(/^Lit dix mots/);
  await phone.tap(/^Lit seul/);
  await phone.tap('Retirer cette observation');
  await expect.poll(notes).toHaveLength(1);
  await phone.tap('Annuler');
  await expect.poll(() => notes()[0]).toMatch(/^Lit seul/);
});
