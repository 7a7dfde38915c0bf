/*
 * Runs the application against a test backend and goes through the bureau of a committee as a
 * teacher would: choosing offices, typing members, sending, removing and undoing. Some tests
 * prepare the bureau through `committeeBureaus` and then look at the form it opened, which is the
 * one the screens change. The last ones cover a stored text that is damaged and an undo that comes
 * after its screen has closed.
 */
import { fireEvent } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { BureauMember } from '../../core/committees';
import { keepDirection } from '../../../backend/sample/sampleDirection';
import type { Sending } from '../../../backend/data/direction';
import { firstAccount } from '../../../backend/sample/sampleSchool';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { routes } from '../../routes';
import { committeeBureaus } from './bureau/committeeBureaus';

/**
 * Starts a fresh application for each test, with helpers that wait for an element to appear before
 * they act on it.
 */
async function start() {
  const backend = testBackend();
  const started = await startApplication(backend);
  const { screen } = started;
  return {
    ...started,
    backend,
    // Where several buttons have the name, the last in the document is tapped.
    tap: async (name: string | RegExp) => fireEvent.click((await screen.findAllByRole('button', { name })).at(-1)!),
    tick: async (id: string) => fireEvent.click(await screen.findByTestId(id)),
    type: async (id: string, value: string) => fireEvent.change(await screen.findByTestId(id), { target: { value } }),
  };
}

test('a teacher composes the bureau of a committee and sends it to the direction', async () => {
  const { app, backend, phone, screen, tap, tick, type } = await start();
  // The account appears some time after the start, and the direction below is made from it.
  await expect.poll(() => backend.data.accounts.entries().next().value).toBeDefined();
  keepDirection(backend.data, firstAccount(backend.data));
  void app.navigator.open(routes.committees, { committee: 'cooperative' as const });
  await screen.findByText("Aucun membre : choisissez d'abord les fonctions.");
  await tick('rubrique_bureau');
  // Ticked against the order of offices: the president must still come first in what is read and
  // sent below.
  await tick('fonction_Vice-président(e)');
  await tick('fonction_Président(e)');
  await tap('Ajouter un parent');
  await tap('Ajouter');
  await tick('bureau_suivant');
  await screen.findByText('0 sur 3 membres complété (nom et signature).');

  await tap(/^Président/);
  await type('membre_nom', ' KONE Awa ');
  // The blanks around the name and the hyphen in the contact are typed on purpose: neither is in
  // what is kept.
  await type('membre_contact', '0701020304/05-06');
  // Nothing was confirmed and the screen is still open: half a second is enough for the typed
  // texts to be stored.
  await phone.clock.advance(500);
  // the phone may end the application here
  const { read, currentYear } = committeeBureaus(app, 'cooperative');
  // `read` goes to the stored text and not to the open form, so this shows what a restart would
  // find.
  expect(read(currentYear)).toMatchObject([{ nom: 'KONE Awa', contact: '0701020304/0506' }, {}, {}]);
  await tap('Retour');
  await screen.findByText('0701020304/0506');
  await tap(/^Président/);
  // Replaces a contact that was there, which is told with a way back; the first one filled a gap
  // and was not.
  await type('membre_contact', '05');
  await tap('Retour');
  await screen.findByText('Contact : 05, au lieu de 0701020304/0506.');
  await tap('Annuler');
  await screen.findByText('0701020304/0506');
  await tap('Envoyer au directeur');
  // All three count: even KONE Awa, who has a name, has not signed.
  await screen.findByText(/3 membres ne sont pas complétés/);
  await tap('Envoyer');
  await screen.findByText('Bureau envoyé à EPP Cocody 3.');
  expect([...backend.data.sendings.all()]).toMatchObject([
    { type: 'BUREAU', activite: 'cooperative', contenu: { membres: [{ nom: 'KONE Awa' }, {}, {}] } },
  ]);

  // from another phone of the account, with members that are not here
  const [[key, sent]] = [...backend.data.sendings.entries()] as [[string, Sending]];
  // The same sending under another phone's name: sending again must now ask first, and « Annuler »
  // must leave it as it is.
  backend.data.transaction(() => backend.data.sendings.set(key, { ...sent, telephone: 'another' }));
  await tap('Envoyer au directeur');
  await screen.findByText(
    /^La direction a déjà le bureau « Coopérative » .*, envoyé le 05\/10\/26\. Il n'y restera que/,
  );
  await tap('Annuler');
  expect(backend.data.sendings.get(key)!.telephone).toBe('another');

  // only what would be lost is asked about
  fireEvent.click(screen.getByRole('radio', { name: '1. Fonctions' }));
  // The vice-president has no texts and goes without a question; the president has a name and a
  // contact, so the next tick asks.
  await tick('fonction_Vice-président(e)');
  await tick('fonction_Président(e)');
  await screen.findByText('Le nom, le contact et la signature de KONE Awa seront effacés.');
  await tap('Annuler');
  await phone.clock.advance(4000);
  // From here the phone refuses to store. The tick must stay on the screen all the same, with a
  // message that it was not saved.
  phone.full = true;
  await tick('fonction_Conseiller(ère)');
  await screen.findByText(/^Vos changements n'ont pas pu être enregistrés/);
  expect(screen.getByTestId('fonction_Conseiller(ère)')).toHaveProperty('checked', true);
  await tap('Retour');
  // The president, the new adviser and the parent: the vice-president left above, and the unsaved
  // change is still counted.
  await screen.findByText('3 fonctions · 0 complétée');
});

test('of two who have one office, either can leave', async () => {
  const { app, screen, tap, tick } = await start();
  const { open, currentYear } = committeeBureaus(app, 'culture');
  const fonction = 'Commissaire aux comptes';
  const bureau = open(currentYear);
  // Same office and same category, so the identifier is what tells the two apart.
  const members = ['YAPI Luc', 'KONE Awa'].map((nom, index): BureauMember => ({
    id: `${index}`,
    fonction,
    categorie: 'eleve',
    nom,
    classe: '',
    contact: '',
  }));
  await bureau.change(() => members);
  void app.navigator.open(routes.committeeBureau, {
    ...{ committee: 'culture' as const, year: currentYear, startsWithMembers: false },
  });
  await tap(`Retirer : ${fonction}, KONE Awa`);
  await tap('Retirer');
  // The one named on the button left, and not the first to hold the office.
  await expect.poll(() => bureau.current.value).toEqual([members[0]]);
  // YAPI Luc is now alone in the office, so unticking it is about him.
  await tick(`fonction_${fonction}`);
  await screen.findByText(/de YAPI Luc seront effacés/);
});

test('who takes over an office has not signed for the one before', async () => {
  const { app, screen, tap, type } = await start();
  const { open, currentYear } = committeeBureaus(app, 'culture');
  const signature = { strokes: [[[0.1, 0.2]]] } as const;
  const member: BureauMember = {
    ...{ id: 'a', fonction: 'Président(e)', categorie: 'eleve', nom: 'KONE Awa', classe: '', contact: '', signature },
  };
  const bureau = open(currentYear);
  await bureau.change(() => [member]);
  void app.navigator.open(routes.committeeBureau, {
    ...{ committee: 'culture' as const, year: currentYear, startsWithMembers: true },
  });
  // Saves with the button. Without a second argument the contact is emptied.
  const rename = async (name: string, contact = '') => {
    await tap(/^Président/);
    await type('membre_nom', name);
    await type('membre_contact', contact);
    await tap('Enregistrer');
  };
  // A name added to the same person's is a correction: the signature stays.
  await rename('KONE Awa Marie');
  await expect.poll(() => bureau.current.value[0]).toMatchObject({ nom: 'KONE Awa Marie', signature });
  // Somebody else's name: the signature goes, and the message says so along with the texts
  // replaced.
  await rename('TRAORE Issa', '0708091011');
  await screen.findByText(/au lieu de KONE Awa Marie. La signature est effacée.$/);
  expect(bureau.current.value[0]!.signature).toBeUndefined();
  await tap('Annuler'); // the line of the one before, not half of each
  // The contact is empty again and the signature is back, together with the name as it was
  // corrected before.
  await expect.poll(() => bureau.current.value[0]).toEqual({ ...member, nom: 'KONE Awa Marie' });
});

test('a damaged bureau is set aside before anything is written over it', async () => {
  const { app, phone } = await start();
  const { preferences } = phone;
  const { currentYear: year, open } = committeeBureaus(app, 'culture');
  // `a` is no number, so `parseBureauJson` refuses the whole text.
  const damaged = JSON.stringify({ membres: [{ id: 'a', fonction: 'x', signature: [[['a', 1]]] }] });
  await preferences.setText(`bureau_culture_${year}_v2`, damaged);
  // The change alters nothing, yet it saves; that is when the unreadable text is moved under its
  // own key.
  await open(year).change((bureau) => bureau);
  expect(preferences.getText(`bureau_culture_${year}_v2_illisible`)).toBe(damaged);
});

test('« Annuler » puts an erased signature back into the member as it stands then', async () => {
  const { app, phone, screen, tap } = await start();
  const signature = { strokes: [[[0.1, 0.2]]] } as const;
  // Plays the owner of the bureau: `onEdit` applies an edit to whatever `kept` is at that moment.
  let kept: BureauMember = { id: 'a', fonction: 'Président(e)', categorie: 'eleve', nom: '', classe: '', contact: '' };
  kept = { ...kept, signature };
  const onEdit = (edit: (member: BureauMember) => BureauMember) => void (kept = edit(kept));
  const closed = app.navigator.open(routes.bureauMember, { member: kept, showsClass: true, onEdit });
  await tap('Effacer');
  await screen.findByText('Pas encore de signature.');
  phone.back();
  // The promise of `open` gives the member once the screen is closed. The name is added after
  // that, so an undo that put the former member back would lose it.
  kept = { ...(await closed)!, nom: 'KONE Awa' };
  expect(kept.signature).toBeUndefined();
  // The message outlives the screen, and its undo goes through `onEdit`.
  await tap('Annuler');
  expect(kept).toMatchObject({ nom: 'KONE Awa', signature });
});
