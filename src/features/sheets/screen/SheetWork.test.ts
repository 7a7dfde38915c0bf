/*
 * Exercises SheetWork against a simulated backend and phone: corrections are typed into its draft,
 * saved, and then looked for in the backend's data or in a new opening. Opening a sheet means
 * building a new SheetWork on a fresh load, whose constructor also picks up what the phone kept of
 * earlier typing. The order of openings matters, since a work opened before another one saves
 * holds the older texts. Trouble on a route, a phone set offline and a clock moved by hand bring
 * about the failures.
 */
import { expect, test } from 'vitest';
import { answerLost } from '../../../../backend/http/trouble';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { generateSheet, kindergartenChoice } from '../../../../testing/sampleSheet';
import { secondPhone, takeAccount } from '../../../../testing/secondPhone';
import { startServices } from '../../../../testing/startServices';
import { testBackend } from '../../../../testing/testBackend';
import { findOfflineCopy, sheetCopies } from '../../sheetCopies';
import { mapIn } from '../../../data/json';
import { kindergartenRecords } from '../../../data/moduleRecords/moduleRecords';
import { phoneSheet, readPhoneSheet } from '../requests/phoneSheets';
import { saveKeptCorrections } from '../requests/keptCorrections';
import { storedSheet } from '../requests/storedSheet';
import { SheetWork } from './SheetWork';

test('what is taken back after a saving whose answer was lost does not come back', async () => {
  const backend = testBackend();
  const { app } = startServices(backend);
  const source = storedSheet(app, await generateSheet(app));
  const open = async () => new SheetWork(app, source, await source.load({}));
  const work = await open();
  const { draft } = work;
  const [theme, lines] = [draft.text('en_tete.Theme')!, draft.model.order.length];
  // Three kinds of change go out in the saving whose answer is lost: a replaced text, another
  // header cell, and a row added at position 1.
  draft.edit('en_tete.Theme', 'Le marché');
  draft.edit('en_tete.Duree', '20 min ');
  draft.addRowAfter(0, true);
  backend.trouble.once(answerLost, 'POST /fiches');
  // The draft marks its news as sent before the request leaves, so after this failure it still has
  // to reckon with their having arrived.
  expect(await work.saveCorrectionsIfNeeded()).toBe(false);
  // Typing the first text again is a correction in its own right here: treated as no change, it
  // would leave « Le marché » in the backend.
  draft.edit('en_tete.Theme', theme);
  draft.edit('en_tete.Duree', '30 min');
  // With no choice given, settling throws and the saving returns false. The true expected below
  // therefore also shows that the phone's own earlier texts raise no question.
  work.chooseTexts = () => Promise.resolve(undefined); // no other phone has written
  draft.deleteRow(1);
  expect(await work.saveCorrectionsIfNeeded()).toBe(true);
  const reopened = await open();
  expect([reopened.draft.text('en_tete.Theme'), reopened.draft.model.order.length]).toEqual([theme, lines]);
});

test('what is typed while a silent network holds up the saving is saved with it', async () => {
  const backend = testBackend();
  const { app } = startServices(backend);
  const id = await generateSheet(app);
  const source = storedSheet(app, id);
  const work = new SheetWork(app, source, await source.load({}));
  work.draft.edit('en_tete.Theme', 'Le marché');
  // The promise runs its function at once, so answer already holds the real resolve when it is
  // called below; the empty function only satisfies the compiler.
  let answer = () => {};
  const awaited = new Promise<void>((resolve) => (answer = resolve));
  // Holds the request back until answer() is called, and only then lets the backend handle it.
  backend.trouble.once((handle) => awaited.then(handle), 'POST /fiches');
  const saving = work.saveCorrectionsIfNeeded();
  // Typed before the saving can end. After each successful sending, SheetWork looks again for
  // unsaved corrections and sends those too, so the one promise covers this text.
  work.draft.edit('en_tete.Duree', '30 min');
  answer();
  expect(await saving).toBe(true);
  expect(work.hasUnsavedCorrections()).toBe(false);
  expect(JSON.stringify(backend.data.sheets.get(id)!.modifications)).toContain('30 min');
});

test('once corrections are saved, the copies of before are no longer the newest, and still better than none', async () => {
  const backend = testBackend();
  const { app, phone } = startServices(backend);
  const id = await generateSheet(app);
  // The copy appears some time after the generation has answered, hence the polling.
  await expect.poll(() => app.service(sheetCopies).read(id, 'DOCX')).toBeDefined();
  // A snapshot of the record as it stood before any correction, so that the later lookups ask with
  // the same old listing.
  const listed = { ...backend.data.sheets.get(id)!.record };
  const copy = (current: boolean) => findOfflineCopy(app, listed, 'PDF', { current });
  expect(await copy(true)).toBeDefined();
  const source = storedSheet(app, id);
  const work = new SheetWork(app, source, await source.load({}));
  // Validates without network and hands back the message told on the screen. The network returns
  // afterwards, so each call leaves the phone as it found it.
  const validateOffline = async () => {
    phone.offline = true;
    expect(await work.validate()).toBe(false);
    phone.offline = false;
    return work.error.value;
  };
  // Nothing is typed yet, so saving passes without a request and making the PDF is what fails. A
  // current copy exists, and the message points to it.
  expect(await validateOffline()).toMatch(/En attendant, imprimez la fiche depuis « Mes fiches »\.$/);
  work.draft.edit('en_tete.Theme', 'Le marché');
  // Now the saving itself fails, and validate stops before the PDF: the copy lacks the typed theme
  // and must not be offered.
  expect(await validateOffline()).not.toContain('imprimez');
  await work.saveCorrectionsIfNeeded();
  // Sending corrections outdates the copies without removing them: asking for a current one finds
  // nothing, asking for whichever there is still finds the old one.
  expect([await copy(true), (await copy(false)) !== undefined]).toEqual([undefined, true]);
  expect(await validateOffline()).not.toContain('imprimez');
});

test('a sheet that was corrected and opened again goes back to how it was generated', async () => {
  const backend = testBackend();
  const { app, phone } = startServices(backend);
  const id = await generateSheet(app);
  const source = storedSheet(app, id);
  const open = async () => new SheetWork(app, source, await source.load({}));
  const first = await open();
  const theme = first.draft.text('en_tete.Theme');
  first.draft.edit('en_tete.Theme', 'Le marché');
  first.draft.deleteRow(0);
  await first.saveCorrectionsIfNeeded();

  const second = await open();
  second.restoreOrigin();
  // The first draft lost one row, so its count plus one is the count of the generated sheet.
  expect([second.draft.text('en_tete.Theme'), second.draft.model.order.length]).toEqual([
    theme,
    first.draft.model.order.length + 1,
  ]);
  await phone.clock.advance(500); // the phone ends the application before anything is saved
  const third = await open();
  // The backend still has the corrections at this point, so the generated theme can only come from
  // what the phone kept of the return to the origin.
  expect([third.isResumed, third.draft.text('en_tete.Theme')]).toEqual([true, theme]);
  await third.saveCorrectionsIfNeeded();
  // Going back leaves no correction at all in the backend, rather than corrections that repeat the
  // generated texts.
  expect(backend.data.sheets.get(id)!.modifications).toEqual({});
});

test('a line whose deletion was saved and then undone is still there when the phone has ended the application', async () => {
  const { app, phone } = startServices(testBackend());
  const source = storedSheet(app, await generateSheet(app));
  const open = async () => new SheetWork(app, source, await source.load({}));
  // saveCorrectionsIfNeeded is an arrow function held by the instance, so it still works when
  // taken out of it; draft is the one shown at this moment.
  const { draft, saveCorrectionsIfNeeded } = await open();
  const lines = draft.model.order.length;
  draft.deleteRow(1);
  await saveCorrectionsIfNeeded();
  // The deletion is already saved, so undoing it is a new unsaved correction, which the phone must
  // keep until it is sent.
  draft.undo();
  await phone.clock.advance(500);
  const resumed = await open();
  await resumed.saveCorrectionsIfNeeded();
  // The first count shows that the resumed draft has the line again, the second that the backend
  // has it too.
  expect([resumed.draft.model.order.length, (await open()).draft.model.order.length]).toEqual([lines, lines]);
});

test('a kindergarten sheet is corrected in « Mes fiches » and in its class alike, without network too', async () => {
  const { app, phone, place } = await phoneWithClass({ level: 'GS' });
  const answer = await app.requests.ask('POST', '/maternelle/fiches/generer', {
    device_id: await app.identity.getDeviceId(),
    choix: kindergartenChoice(),
    champs_entete: { Date: '05/10/2026', NumeroFiche: '1', Duree: '30 min', Semaine: '5' },
    school_id: place.schoolId,
    classroom_id: place.classId,
  });
  const id = String(answer['fiche_id']);
  const records = app.service(kindergartenRecords);
  // Brings the new sheet into the class records on the phone; the saving refreshes such a record
  // only where it finds one.
  await records.synchronise([{ school_id: place.schoolId, classroom_id: place.classId }]);
  const source = storedSheet(app, id);
  const work = new SheetWork(app, source, await source.load({}));
  work.draft.edit('en_tete.Duree', '45 min');
  expect(await work.saveCorrectionsIfNeeded()).toBe(true);
  const duration = async () => mapIn((await readPhoneSheet(await records.open(), id)).en_tete)['Duree'];
  // The saving does not wait for the class record to be refreshed, so the new duration may come a
  // little later.
  await expect.poll(duration).toBe('45 min');
  phone.offline = true;
  expect(await duration()).toBe('45 min');
  // The other direction: corrected in the class record without network, the sheet must show 20 min
  // when loaded from « Mes fiches » once the network is back.
  await phoneSheet(app, { store: await records.open(), recordId: id }).save!({ en_tete: { Duree: '20 min' } });
  phone.offline = false;
  expect(new SheetWork(app, source, await source.load({})).draft.text('en_tete.Duree')).toBe('20 min');
});

test('of one sheet on two phones, the teacher chooses for the cell that both corrected, and the rest is joined', async () => {
  const backend = testBackend();
  const { app: hers } = startServices(backend);
  const id = await generateSheet(hers);
  const his = await secondPhone(backend, hers);
  const openOn = async (app: typeof hers, choice?: 'here' | 'there') => {
    const source = storedSheet(app, id);
    const work = new SheetWork(app, source, await source.load({}));
    const asked: string[] = [];
    // Stands in for the dialog: it notes each question and gives the same choice for every cell,
    // or none where no choice was passed.
    work.chooseTexts = (texts) => {
      asked.push(...texts.map(({ label, here, there }) => `${label} : ${here} / ${there}`));
      return Promise.resolve(choice && Object.fromEntries(texts.map(({ key }) => [key, choice])));
    };
    return { work, asked, cell: work.draft.cellAt(2, 'consigne')! };
  };
  const stored = async () => {
    const { work, cell } = await openOn(hers);
    return [work.draft.text(cell), work.draft.text('en_tete.Theme'), work.draft.text('en_tete.Duree')];
  };
  // Both are opened before the other phone saves, so neither knows the text that it is about to
  // write.
  const [one, other] = [await openOn(his, 'there'), await openOn(his, 'here')];
  await takeAccount(hers);
  const { work, cell } = await openOn(hers);
  work.draft.edit(cell, 'Lit le texte.');
  expect(await work.saveCorrectionsIfNeeded()).toBe(true);

  await takeAccount(his);
  one.work.draft.edit(cell, 'Raconte.');
  one.work.draft.edit('en_tete.Theme', 'Le marché');
  expect(await one.work.saveCorrectionsIfNeeded()).toBe(true);
  expect(one.asked).toEqual(['Activités-maître · ligne 3 : Raconte. / Lit le texte.']);
  other.work.draft.edit(cell, 'Chante.');
  other.work.draft.edit('en_tete.Duree', '20 min');
  expect(await other.work.saveCorrectionsIfNeeded()).toBe(true);
  await takeAccount(hers);
  // Keeping « here » put Chante. over the saved text, while the theme from the first work survived
  // a saving that never knew of it.
  expect(await stored()).toEqual(['Chante.', 'Le marché', '20 min']);
  // What this phone saved before, and has not touched since, is not written over the newer text.
  work.draft.edit('en_tete.Semaine', '6');
  expect(await work.saveCorrectionsIfNeeded()).toBe(true);
  expect((await stored())[0]).toBe('Chante.');
});

test('material and supports are told together, and only the one that was corrected here is replaced', async () => {
  const backend = testBackend();
  const { data } = backend;
  const { app } = startServices(backend);
  const id = await generateSheet(app);
  const { contenu, ...sheet } = data.sheets.get(id)!;
  const Documents = { Support: 'Livre', Matériel: 'Craie', Guide: 'Page 3' };
  const en_tete = { ...mapIn(contenu['en_tete']), Documents };
  // Rewrites the stored sheet so that its header holds material and supports together in one
  // Documents map.
  data.transaction(() => data.sheets.set(id, { ...sheet, contenu: { ...contenu, modele: 'B_PNAPAS', en_tete } }));
  const source = storedSheet(app, id);
  const open = async () => new SheetWork(app, source, await source.load({}));
  // Opened side by side, so the second still has the old material when it saves its support.
  const [one, other] = [await open(), await open()];
  one.draft.edit('en_tete.Materiels', 'Ardoises');
  await one.saveCorrectionsIfNeeded();
  other.draft.edit('en_tete.Support', 'Affiche');
  expect(await other.saveCorrectionsIfNeeded()).toBe(true);
  const { draft } = await open();
  expect([draft.text('en_tete.Materiels'), draft.text('en_tete.Support')]).toEqual(['Ardoises', 'Affiche']);
});

test('corrections that a phone had to keep wait for the choice where a newer text stands by now: reading saves nothing', async () => {
  const backend = testBackend();
  const { app: hers } = startServices(backend);
  const id = await generateSheet(hers);
  const his = await secondPhone(backend, hers);
  const openOn = async (app: typeof hers) => {
    const source = storedSheet(app, id);
    return new SheetWork(app, source, await source.load({}));
  };
  const kept = await openOn(his);
  kept.draft.edit('en_tete.Theme', 'Le marché');
  // Keeps the typing on this phone alone; the backend has not seen it when the other phone
  // corrects the same cell.
  await kept.keepTyped();
  await takeAccount(hers);
  const newer = await openOn(hers);
  newer.draft.edit('en_tete.Theme', 'La ville');
  // Validating saves the corrections first, so this both stores « La ville » and validates the
  // sheet.
  await newer.validate();
  await takeAccount(his);
  // The kept text is neither sent nor dropped: a message comes back, and the backend keeps the
  // newer text and its validation.
  expect(await saveKeptCorrections(his, id)).toMatch(/un autre téléphone a corrigé les mêmes cases/);
  expect(backend.data.sheets.get(id)).toMatchObject({
    ...{ modifications: { en_tete: { Theme: 'La ville' } }, record: { validee: true } },
  });
  const resumed = await openOn(his);
  expect(resumed.draft.text('en_tete.Theme')).toBe('Le marché');
  resumed.chooseTexts = ([text]) => Promise.resolve({ [text!.key]: 'there' });
  expect(await resumed.saveCorrectionsIfNeeded()).toBe(true);
  // Choosing « there » puts the newer text into the draft and leaves nothing kept, so a further
  // attempt has nothing to tell.
  expect([resumed.draft.text('en_tete.Theme'), await saveKeptCorrections(his, id)]).toEqual(['La ville', undefined]);
});
