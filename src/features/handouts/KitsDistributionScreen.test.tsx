/*
 * Follows the handing out of kits and textbooks in a class of three pupils, from ticking to the
 * finished document. The tests cover what survives leaving the screen, how « Annuler » treats
 * group actions, and how entries made here meet the pupils' own records. `open` starts each test
 * and gives short helpers for tapping, ticking and typing.
 */
import { fireEvent } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openWithClass } from '../../../testing/openWithClass';
import { readPdf } from '../../../testing/readPdf';
import { updatePupil } from '../../data/client/pupilEdits';
import { myDocuments } from '../../documents/myDocuments';
import { routes } from '../../routes';
import { classHub } from '../schools';
import { entriesOf } from './classDistribution';
import { openedDistributions } from './openDistribution';

/**
 * Serves both the kit and the textbook screen; the button that makes the document shows that the
 * screen is ready.
 */
async function open(route: typeof routes.kitDistribution) {
  const started = await openWithClass({ pupils: 3 });
  const { app, screen } = started;
  void app.navigator.open(route);
  await screen.findByTestId('produire_document_classe');
  // Rows are named eleve_ or recu_ followed by the pupil's id, depending on the screen; cutting
  // the prefix off the first row leaves the id. `tap` takes the last button of that name, as
  // several can be on the page at once.
  return {
    ...started,
    id: screen.getAllByTestId(/^(eleve|recu)_/)[0]!.dataset['testid']!.replace(/^[a-z]+_/, ''),
    tap: async (name: string) => fireEvent.click((await screen.findAllByRole('button', { name })).at(-1)!),
    tick: (index: number) => fireEvent.click(screen.getAllByRole('checkbox')[index]!),
    type: async (id: string, value: string) => fireEvent.change(await screen.findByTestId(id), { target: { value } }),
  };
}

// One long path in which later steps rely on earlier ones: the single tick and the parent entered
// at the start are looked for in the PDF.
test('kits are ticked, parents named, and the document made once there is a network', async () => {
  const { app, phone, screen, id, tap, tick, type } = await open(routes.kitDistribution);
  tick(0);
  await screen.findByText('1 / 3 élèves ont reçu le kit');
  await tap('Tout décocher');
  await screen.findByText('0 / 3 élèves ont reçu le kit');
  // Leaves and comes back, to show that both the ticks and the chance to undo « Tout décocher »
  // are kept.
  await app.navigator.back();
  void app.navigator.open(routes.kitDistribution);
  await screen.findByText('0 / 3 élèves ont reçu le kit');
  await tap('Annuler');
  await screen.findByText('1 / 3 élèves ont reçu le kit');
  await tap('Tout cocher');
  await screen.findByText('3 / 3 élèves ont reçu le kit');
  await tap('Tout décocher');
  // One « Annuler » takes back both group actions: the count went 1, 3, 0 and returns to 1, not to
  // 3.
  await tap('Annuler');
  await screen.findByText('1 / 3 élèves ont reçu le kit');
  fireEvent.click(screen.getByTestId(`eleve_${id}`).querySelector('button')!);
  // The spaces around the name must be gone when it reaches the pupil's record, which is compared
  // exactly below.
  await type('saisie_nom_parent', ' KOUASSI Marc ');
  await type('saisie_contact_parent', '0701020304');
  await tap('Valider');
  await screen.findByText('KOUASSI Marc · 0701020304');
  fireEvent.click(screen.getByTestId(`eleve_${id}`).querySelector('button')!);
  // Four digits where ten are expected: the message shows while typing and must remain after «
  // Valider ».
  await type('saisie_contact_parent', '0701');
  await screen.findByText(/^10 chiffres attendus/);
  await tap('Valider');
  await screen.findByText(/^10 chiffres attendus/); // still asked: the number before would have stayed without a word
  await type('saisie_contact_parent', '0705060708');
  await tap('Valider');
  await screen.findByText('KOUASSI Marc · 0705060708');

  // Reads the pupil from the class as the application holds it now, so each call sees the latest
  // record. Without an argument it takes the pupil whose parent was entered.
  const pupil = (one = id) =>
    app.service(classHub).state.value.classes!.entries[0]!.record.eleves.find(({ student_id }) => student_id === one);
  // Polled, because the screen shows the entry before the record is sure to have it.
  await expect.poll(() => pupil()).toMatchObject({ nom_parent: 'KOUASSI Marc', contacts: '0705060708' });

  // Without a network the document is refused with a message; the same taps succeed once it is
  // back.
  phone.offline = true;
  await tap('Produire le document');
  await tap('PDF');
  await screen.findByText(/^Connexion nécessaire pour produire ce document/);

  phone.offline = false;
  // contacts that stand here alone: one record has none, the other one may have been corrected since
  const [entry] = app.service(classHub).state.value.classes!.entries;
  // The two other pupils, one for each case: `late` will have no contact in the record, `known`
  // will have one.
  const [late, known] = entry!.record.eleves.map(({ student_id }) => student_id).filter((one) => one !== id);
  const place = { schoolId: entry!.schoolId, classId: entry!.record.classroom_id };
  await updatePupil(app.api, place, late!, { contacts: '' });
  await updatePupil(app.api, place, known!, { contacts: '0909' });
  // Brings the two changed records into the class state, so that what follows compares against
  // them.
  await app.service(classHub).reread();
  // Both get a contact on this screen that differs from the record: 0505 against nothing, and 0808
  // against 0909.
  const left = entriesOf({ [late!]: { contact: '0505' }, [known!]: { contact: '0808' } });
  await app
    .service(openedDistributions)('kits', entry!)
    .change((all) => ({ ...all, ...left }));
  await tap('Produire le document');
  await tap('PDF');
  await screen.findByText('Fichier créé');
  const store = app.service(myDocuments);
  // The newest state of the store after one document; its bytes are read back to check the text of
  // the PDF itself.
  const [kept] = await store.listMyDocuments();
  expect(kept).toMatchObject({ type: 'Distribution des kits' });
  const { pages } = await readPdf((await store.read(kept!))!.bytes);
  expect(pages[0]!.text).toContain('1 / 3 élèves ont reçu le kit');
  expect(pages[0]!.text).toContain('KOUASSI Marc');
  // Making the document fills the empty contact with 0505 but leaves 0909 in place: an entry made
  // here completes a record and does not overwrite it.
  expect([late, known].map((one) => pupil(one)!.contacts)).toEqual(['0505', '0909']);

  // a name corrected in the pupil's record is not undone by what was entered here before
  await updatePupil(app.api, place, id, { nom_parent: 'KOUASSY Marc' });
  await app.service(classHub).reread();
  await app.navigator.back();
  await tap('Produire le document');
  await tap('Word');
  // Waits for the second document, so the record is checked after the step that could have written
  // the old name back.
  await expect.poll(async () => (await store.listMyDocuments()).length).toBe(2);
  expect(pupil()).toMatchObject({ nom_parent: 'KOUASSY Marc' });
});

// Ticks a manual, gives its condition and unticks it, then turns to a second manual to show that
// the two are stored apart.
test('a manual has its condition, which is kept while the manual is unticked', async () => {
  const { app, phone, screen, id, tap } = await open(routes.textbookDistribution);
  const received = () => screen.getByTestId(`recu_${id}`);
  fireEvent.click(received());
  fireEvent.click(screen.getByRole('button', { name: /^Indiquer l'état/ }));
  fireEvent.click(await screen.findByRole('radio', { name: 'Mauvais' }));
  fireEvent.click(received());
  // All three pupils again, so the tick is gone from the screen before the stored entry is
  // examined.
  expect(screen.getAllByText('Non reçu')).toHaveLength(3);
  // Reads what was saved in the phone's preferences, found by the start of its key, and takes this
  // pupil's manuals from it.
  const stored = () => {
    const [key] = phone.preferences.keys('saisie_document_classe_manuels_');
    return JSON.parse(phone.preferences.getText(key!)!)[id].manuels;
  };
  // Unticked, yet the condition is still there and would not have to be entered again.
  expect(stored().francais).toEqual({ recu: false, etat: 'MAUVAIS', renouveler: '' });
  fireEvent.click(screen.getByRole('radio', { name: 'Mathématiques' }));
  await tap('Tout cocher');
  await screen.findByText('3 / 3 élèves ont reçu le manuel de mathématiques');
  // « Tout cocher » acted on mathematics alone; French is still not received.
  expect(stored()).toMatchObject({ francais: { recu: false }, mathematiques: { recu: true } });
  await tap('Produire le document');
  await tap('Excel');
  await screen.findByText(/^manuels_pnapas_.*\.xlsx$/);
  expect(await app.service(myDocuments).listMyDocuments()).toHaveLength(1);
});

// Traces three pupils: the first two are ticked, then « Tout cocher » adds the third, and the
// first is unticked by hand.
test('who was unticked since « Tout cocher » stays so when that is taken back', async () => {
  const { screen, tap, tick } = await open(routes.kitDistribution);
  tick(0);
  tick(1);
  await screen.findByText('2 / 3 élèves ont reçu le kit');
  await tap('Tout cocher');
  await screen.findByText('3 / 3 élèves ont reçu le kit');
  tick(0);
  await screen.findByText('2 / 3 élèves ont reçu le kit');
  // Takes back only what « Tout cocher » added, the third pupil. The first stays unticked, so 1
  // remains; putting the earlier ticks back as a whole would give 2.
  await tap('Annuler');
  await expect.poll(() => screen.queryByText(/^1 \/ 3 élèves/)).not.toBeNull();
});
