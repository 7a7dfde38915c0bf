/*
 * Drives the group screens through the whole application, by their visible French labels, and
 * checks both what is shown and what the phone has stored. The first test is one long story in
 * which each step builds on the groups left by the one before, so its order matters. The other two
 * cover ticks that outlive a restart and a phone that refuses to write.
 */
import { fireEvent } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openWithClass } from '../../../testing/openWithClass';
import { readPdf } from '../../../testing/readPdf';
import { startApplication } from '../../../testing/startApplication';
import { myDocuments } from '../../documents/myDocuments';
import { routes } from '../../routes';
import { classHub } from '../schools';
import { epsGroupsKey, readEpsGroups } from './epsGroup';

test('a teacher forms groups and teams, moves a pupil and prints them', async () => {
  const { app, screen, sample, tap } = await openWithClass({ pupils: 3 });
  // Waits for the checkboxes, so it can follow straight after the tap that opens a picker. A click
  // toggles: the same index twice would untick.
  const tick = async (index: number) => fireEvent.click((await screen.findAllByRole('checkbox'))[index]!);
  // Reads the preferences afresh at each call, so it shows what was really written and not what
  // the screen holds.
  const stored = () => {
    const { preferences } = app.platform;
    return readEpsGroups(preferences.getText(epsGroupsKey(sample.classes[0]!.classroom_id))!)!;
  };
  void app.navigator.open(routes.epsGroups);
  expect((await screen.findByTestId('resume_groupes')).textContent).toContain('0/3 élèves réparti');
  for (const name of ['Groupe 1', 'Groupe 2']) {
    await tap('Créer un groupe');
    expect((await screen.findByLabelText<HTMLInputElement>('Nom du groupe')).value).toBe(name);
    await tap('Enregistrer');
    await screen.findByText(name);
  }

  await tap(/^Groupe 1/);
  await tap('Ajouter des élèves');
  await tick(0);
  await tick(1);
  await tap('Valider');
  await tap('Options');
  await tap('Désigner capitaine', 'menuitem');
  await screen.findByText('Capitaine');
  await tap('Créer');
  await tap('Enregistrer');
  await tick(1);
  await tap('Valider');
  await screen.findByText('1 membre sans équipe.');
  // Kept to compare with after the undo: two members, a captain, and a team with the captain in
  // it.
  const before = stored();
  // The second row is the captain's, so removing that pupil must also clear `captain`, as the
  // check on the stored group shows.
  fireEvent.click((await screen.findAllByRole('button', { name: /^Options : / }))[1]!);
  await tap('Retirer du groupe', 'menuitem');
  await screen.findByText('Élève retiré du groupe.');
  expect(stored()[0]).toMatchObject({ members: [before[0]!.members[0]], captain: undefined });
  await tap('Annuler');
  // Polls because the undo writes asynchronously. Comparing the whole list proves that the
  // captain's role and the place in the team come back too, not just the membership.
  await expect.poll(stored).toEqual(before);
  const [first] = stored();
  expect(first!.members).toHaveLength(2);
  expect(first!.captain).toBe(first!.members[1]);
  expect(first!.teams[0]!.members).toEqual([first!.captain]);

  await tap('Retour');
  await tap(/^Groupe 2/);
  await tap('Ajouter des élèves');
  await screen.findAllByRole('checkbox', { name: /Déjà dans\s: Groupe 1$/ });
  // The second candidate is the captain of Groupe 1. Ticking them here announces the move, and
  // confirming it takes them out of the first group.
  await tick(1);
  await screen.findByRole('checkbox', { name: /Sera retiré de\s: Groupe 1$/ });
  await tap('Valider');
  await screen.findByText('Facultatif : divisez le groupe en équipes.');
  // Each group now has one member, and Groupe 1 has lost its captain with the pupil who moved.
  // That leaves 3 - 2 = 1 pupil without a group for the summary and the PDF.
  expect(stored().map(({ members, captain }) => [members.length, captain])).toEqual([
    [1, undefined],
    [1, undefined],
  ]);

  await tap('Retour');
  await screen.findByText('1 élève sans groupe · voir la liste');
  await tap('Exporter en PDF ou Word');
  await tap('PDF');
  await screen.findByText('Fichier créé');
  const store = app.service(myDocuments);
  const [kept] = await store.listMyDocuments();
  expect(kept).toMatchObject({ type: "Groupes d'EPS", fichier: expect.stringMatching(/^Groupes_EPS_CM1_A_/) });
  const { pages } = await readPdf((await store.read(kept!))!.bytes);
  expect(pages[0]!.text).toContain('Élèves sans groupe (1)');
});

test('pupils that were ticked are so again where the phone ended the application', async () => {
  const { app, backend, phone, screen, tap } = await openWithClass();
  void app.navigator.open(routes.epsGroups);
  await tap('Créer un groupe');
  await tap('Enregistrer');
  await tap(/^Groupe 1/);
  await tap('Ajouter des élèves');
  const [first, second] = await screen.findAllByRole('checkbox');
  fireEvent.click(first!);
  fireEvent.click(second!);
  await screen.findByText('2 choisis');
  // « Valider » is never tapped, so the group itself still has no members and the ticks found
  // later can only come from the begun work.
  await phone.clock.advance(500);

  // A second application over the same storage stands for the restart; everything after this must
  // go through `later`, not the first screen.
  const later = await startApplication(backend, { storage: phone.storage });
  await later.app.service(classHub).load();
  void later.app.navigator.open(routes.epsGroups);
  await later.tap(/^Groupe 1/);
  await later.tap('Ajouter des élèves');
  expect(await later.screen.findAllByRole('checkbox', { checked: true })).toHaveLength(2);
});

test('a phone that refuses to write says so, and shows the group all the same', async () => {
  const { app, screen } = await openWithClass();
  void app.navigator.open(routes.epsGroups);
  await screen.findByTestId('resume_groupes');
  // Replaced only once the screen is open, so that nothing but the saving of the new group meets
  // the refusal.
  app.platform.preferences.setText = () => Promise.resolve(false);
  fireEvent.click(screen.getByRole('button', { name: 'Créer un groupe' }));
  fireEvent.click(await screen.findByRole('button', { name: 'Enregistrer' }));
  await screen.findByText('Enregistrement impossible.');
  expect(screen.getByTestId('resume_groupes').textContent).toContain('1 groupe  ·');
});
