/*
 * Runs the store of kept documents on a simulated phone, whose clock moves only when a test
 * advances it, and checks both what the store lists and which files are left in its folder. Files
 * written directly stand for leftovers or a damaged index. Expiry depends on the starts recorded
 * with `noteStart` and not on the clock alone, so the tests of age advance the clock, note a start
 * and advance again before they expect a deletion.
 */
import { expect, test } from 'vitest';
import { noteStart } from '../data/surelyPast';
import { simulatedPhone, type SimulatedPhone } from '../platform/simulated/simulatedPhone';
import { SimulatedClock } from '../platform/simulated/simulatedClock';
import { myDocuments } from './myDocuments';
import { documentCopySavedMessage } from './saveMessage';

const folder = 'documents/mes_documents';
const hour = 60 * 60 * 1000;
const bytes = new TextEncoder().encode('%PDF');
const start = () => {
  const phone = simulatedPhone(() => Promise.reject(new Error('offline')));
  return { phone, store: myDocuments({ platform: phone }) };
};
const write = (phone: SimulatedPhone, name: string, text = '') =>
  phone.files.write(`${folder}/${name}`, new TextEncoder().encode(text));
const filesOf = async (phone: SimulatedPhone) => (await phone.files.list(folder)).map(({ name }) => name).sort();

test('two documents saved at once, while another is deleted, are all in the index', async () => {
  const { phone, store } = start();
  await store.copyToDownloads('ancien.pdf', bytes);
  const [old] = await store.listMyDocuments();
  // None of the three calls waits for another here. Each reads the whole index and writes it
  // whole, so without the store's turns the last writer would erase the others' changes.
  const [first, second] = await Promise.all([
    store.copyToDownloads('liste.docx', bytes),
    store.copyToDownloads('liste.docx', bytes, 'directeur'),
    store.deleteMyDocument(old!),
  ]);
  // Both copies carry the same second, so the later one gets `-2` from `freeFileName`.
  expect([first.name, second.name]).toEqual(['liste_20261005-080000.docx', 'liste_20261005-080000-2.docx']);
  expect(phone.downloaded).toContain(`Marelune/Mes documents/${second.name}`);
  // With equal dates the stable sort decides nothing: the reversal before it puts the document
  // saved last first.
  expect(await store.listMyDocuments()).toEqual([
    {
      fichier: second.name,
      type: 'Espace Directeur',
      cree_le: phone.clock.now().toISOString(),
      taille: 4,
      telechargements: `Marelune/Mes documents/${second.name}`,
    },
    expect.objectContaining({ fichier: first.name, type: 'Liste de classe' }),
  ]);
  // Three documents kept and one deleted make four changes.
  expect(store.myDocumentsRevision.value).toBe(4);
  expect(await store.read((await store.listMyDocuments())[0]!)).toEqual({ name: second.name, bytes });
});

// Types are compared sorted. Without a usable entry the type is found again from the file's name,
// so `a.pdf` falls back to `Document`; in the last case its own entry is still good and keeps
// `Espace Directeur`, while the entry with a text as `taille` is rebuilt.
test.each([
  ['is missing', undefined, ['Document', 'Relevé de notes']],
  ['is cut', '[{"fichier":"releve_CM1.pdf","ty', ['Document', 'Relevé de notes']],
  ['is no list', '{"fichier":"releve_CM1.pdf"}', ['Document', 'Relevé de notes']],
  [
    'has one unreadable entry',
    '[{"fichier":"a.pdf","type":"Espace Directeur","cree_le":"2026-10-05T08:00:00Z","taille":4},{"fichier":"releve_CM1.pdf","taille":"4"}]',
    ['Espace Directeur', 'Relevé de notes'],
  ],
])('no document is lost when the index %s', async (_, index, types) => {
  const { phone, store } = start();
  await write(phone, 'a.pdf');
  await write(phone, 'releve_CM1.pdf');
  if (index) await write(phone, 'index.json', index);
  await phone.clock.advance(29 * 24 * hour);
  expect(await store.purgeMyDocuments()).toBe(0);
  expect((await store.listMyDocuments()).map(({ type }) => type).sort()).toEqual(types);
  await store.copyToDownloads('Liste.pdf', bytes);
  expect(await store.listMyDocuments()).toHaveLength(3);
  // An index that could not be fully read is set aside under this name; a missing one leaves
  // nothing to set aside.
  expect((await filesOf(phone)).includes('index.illisible.json')).toBe(index !== undefined);
});

test('a full phone says so, keeps what it has, and can make room', async () => {
  const { phone, store } = start();
  const kept = await store.copyToDownloads('Liste.pdf', bytes);
  // Without a public copy either, the message must ask the user to share the document; a path in
  // Downloads would hide the full memory.
  phone.downloads.save = () => Promise.resolve(undefined);
  phone.full = true;
  const refused = await store.copyToDownloads('Releve.pdf', bytes);
  expect(documentCopySavedMessage(refused.copies)).toBe(
    "La mémoire du téléphone est pleine. Le document n'a pas pu être copié : partagez-le pour le garder.",
  );
  expect(refused.bytes).toEqual(bytes);
  expect((await store.listMyDocuments()).map(({ fichier }) => fichier)).toEqual([kept.name]);

  // The phone is still full. Deleting succeeds once the file itself is gone, even if the index
  // cannot be written, because an entry without its file is not listed.
  await store.deleteMyDocument((await store.listMyDocuments())[0]!);
  expect(await store.listMyDocuments()).toEqual([]);
  expect(await filesOf(phone)).toEqual(['index.json']);
});

test('documents go after 30 days, leftovers after one', async () => {
  const { phone, store } = start();
  const first = await store.copyToDownloads('Liste.pdf', bytes);
  // Hours since the first save: `reste.pdf` is written at 695, `reste2.pdf` at 697, and the start
  // is noted one millisecond before 720.
  await phone.clock.advance(30 * 24 * hour - 25 * hour);
  await write(phone, 'reste.pdf');
  await phone.clock.advance(2 * hour);
  await write(phone, 'reste2.pdf');
  await phone.clock.advance(23 * hour - 1);
  await noteStart(phone);
  await phone.clock.advance(24 * hour);
  // The clock now reads almost 744 hours, yet the results are those of the noted start: the
  // document lacks one millisecond of its 720 hours, `reste.pdf` is almost 25 hours old and goes,
  // `reste2.pdf` is not yet 23 and stays.
  expect((await store.listMyDocuments()).map(({ fichier }) => fichier)).toEqual([first.name]);
  expect(await filesOf(phone)).toEqual([first.name, 'index.json', 'reste2.pdf']);
  await noteStart(phone);
  await phone.clock.advance(24 * hour);
  // Measured from the second start, just before hour 744, both the document and `reste2.pdf` are
  // over. Only the document counts in the answer, since leftovers are not in `expired`.
  expect(await store.purgeMyDocuments()).toBe(1);
  expect(await filesOf(phone)).toEqual(['index.json']);
});

test('starts on one day with a wrong date delete nothing', async () => {
  const { phone, store } = start();
  const saved = await store.copyToDownloads('Bulletins.pdf', bytes);
  const begin = async (days: number) => {
    await phone.clock.advance(days * 24 * hour);
    await noteStart(phone);
    return store.purgeMyDocuments();
  };
  // The starts fall on days 0, 1, 61, 61, 1 and 2. Day 61 is past the document's end on day 30,
  // but two starts on that same day are not enough to delete it.
  for (const days of [0, 1, 60, 0, -60, 1]) expect(await begin(days)).toBe(0);
  expect((await store.listMyDocuments()).map(({ fichier }) => fichier)).toEqual([saved.name]);
  // Day 62 is again the first start so late, so nothing goes; the start on day 63 confirms it, and
  // the document is deleted.
  expect(await begin(60)).toBe(0);
  expect(await begin(1)).toBe(1);
});

test('a document made while the date of the phone was wrong is kept as long as any other', async () => {
  const phone = simulatedPhone(() => Promise.reject(new Error('offline')), {
    clock: new SimulatedClock('2015-01-01T00:10:00'),
  });
  const store = myDocuments({ platform: phone });
  await store.copyToDownloads('Bulletins.pdf', bytes);
  await phone.clock.advance(new Date('2026-10-05T08:00:00').getTime() - phone.clock.now().getTime());
  // This purge does more than count: it finds the date of 2015 impossible and writes the present
  // moment in its place, from which the 30 days then run.
  expect(await store.purgeMyDocuments()).toBe(0);
  await phone.clock.advance(30 * 24 * hour - 1);
  await noteStart(phone);
  await phone.clock.advance(24 * hour);
  // The last noted start is one millisecond short of the new end; the next one, a day later, is
  // beyond it.
  expect(await store.purgeMyDocuments()).toBe(0);
  await noteStart(phone);
  await phone.clock.advance(24 * hour);
  expect(await store.purgeMyDocuments()).toBe(1);
});
