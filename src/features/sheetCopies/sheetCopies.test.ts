/*
 * These tests run the offline copies of lesson sheets on a test phone and a test backend, from the
 * first download to the purge. `startServices` gives an app and its phone, and passing its `kept`
 * to a second call plays a restart over the same stored files. Time passes only where a test moves
 * the phone's clock, and replacing `exported` shows which files would be asked of the backend. The
 * last tests check how stored dates are read and what counts as a document.
 */
import { noteStart } from '../../data/surelyPast';
import { expect, test, vi } from 'vitest';
import { generateSheet } from '../../../testing/sampleSheet';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { isWholeDocument } from './isWholeDocument';
import { openOfflineSheetStore } from './openOfflineSheetStore';
import { sheetCopies } from './sheetCopies';
import { storedMoment } from './storedSheets';

const day = 86_400_000;
/**
 * The ending matters: the test of a cut file drops the last two bytes, which leaves `%%E`.
 */
const pdf = (text = 'a small page') => new TextEncoder().encode(`%PDF-1.7 ${text} %%EOF`);
const sheet = (id: string, date: string) => ({ fiche_id: id, date_generation: date });
const folder = (phone: { storage: { files: Map<string, unknown> } }) =>
  [...phone.storage.files.keys()].filter((path) => path.includes('fiches_hors_ligne'));

test('a generated sheet is copied by itself, renewed once it is corrected, and readable after a restart', async () => {
  const backend = testBackend();
  const { app, phone, kept } = startServices(backend);
  const id = await generateSheet(app);
  const copies = app.service(sheetCopies);
  // Nothing here can await the copying, hence the poll. `downloadAll` takes PDF before DOCX, so a
  // readable DOCX means the PDF has had its turn.
  await expect.poll(() => copies.read(id, 'DOCX')).toBeDefined();
  const first = (await copies.read(id, 'PDF'))!;

  // `isOutdated` compares strictly: a validation at the very moment of the copy would not count as
  // later.
  await phone.clock.advance(60_000);
  const [record] = backend.data.sheets.all().map((row) => row.record);
  const made = vi.spyOn(copies, 'exported').mockResolvedValue(pdf('validated'));
  await copies.syncOfflineCopies([{ ...record! }]);
  expect(made).not.toHaveBeenCalled();
  await copies.syncOfflineCopies([{ ...record!, date_validation: phone.clock.now().toISOString() }]);
  expect(made.mock.calls.map(([, format]) => format)).toEqual(['PDF', 'DOCX']);
  expect(await copies.read(id, 'PDF')).not.toEqual(first);

  phone.offline = true;
  // New services begin with an empty index in memory, so what they read must come from the stored
  // files.
  const later = startServices(backend, kept).app.service(sheetCopies);
  expect(await later.read(id, 'PDF')).toEqual(pdf('validated'));
  expect((await (await later.open()).readCachedSheetList())?.sheets).toMatchObject([{ fiche_id: id }]);
}, 20_000);

test('copies end 30 days after the sheet was generated', async () => {
  const { phone, app, kept } = startServices(testBackend());
  const copies = app.service(sheetCopies);
  // Generated 29 days ago, the sheet has one day left. After that day `copiesEnd` equals the
  // present moment, and the `<=` in `downloadOfflineCopy` already refuses it.
  const generated = new Date(phone.clock.now().getTime() - 29 * day);
  const fetch = () => Promise.resolve(pdf());
  expect(await copies.downloadOfflineCopy({ id: 'a', generated }, 'PDF', fetch)).toBe(true);
  await phone.clock.advance(day);
  expect(await copies.read('a', 'PDF')).toBeUndefined();
  expect(await copies.downloadOfflineCopy({ id: 'a', generated }, 'PDF', fetch)).toBe(false);
  const next = startServices(testBackend(), kept);
  // The purge at opening goes by `surelyPast`, not by the clock directly, so days pass with starts
  // noted on them before the store is opened.
  for (let start = 0; start < 2; start++) {
    await next.phone.clock.advance(day);
    await noteStart(next.phone);
  }
  await next.app.service(sheetCopies).open();
  expect(folder(phone).filter((path) => path.endsWith('.pdf'))).toEqual([]);
});

test('a cut file is refused, the copy before it stays, and it is not asked for again and again', async () => {
  const { phone, app } = startServices(testBackend());
  const copies = app.service(sheetCopies);
  const generated = phone.clock.now();
  await copies.downloadOfflineCopy({ id: 'a', generated }, 'PDF', () => Promise.resolve(pdf('whole')));
  await copies.downloadOfflineCopy({ id: 'a', generated }, 'PDF', () => Promise.resolve(pdf('cut').slice(0, -2)));
  expect(copies.offlineCopyTransfers.value.get('a|PDF')).toBe('echec');
  expect(await copies.read('a', 'PDF')).toEqual(pdf('whole'));
  const exported = vi.spyOn(copies, 'exported').mockResolvedValue(pdf());
  // A validation later than the stored PDF would call for a new one, but the `echec` mark is
  // looked at first and skips that format. DOCX has neither mark nor copy, so it alone is fetched.
  const changed = { ...sheet('a', generated.toISOString()), date_validation: '2027-01-01T00:00:00' };
  await copies.syncOfflineCopies([changed]);
  expect(exported.mock.calls).toEqual([['a', 'DOCX']]);
});

test('a sheet validated while its first copy is on its way keeps the corrected one', async () => {
  const { phone, app } = startServices(testBackend());
  const copies = app.service(sheetCopies);
  const made = { id: 'a', generated: phone.clock.now() };
  let arrive = () => {};
  const slow = new Promise<void>((resolve) => (arrive = resolve));
  const first = copies.downloadOfflineCopy(made, 'PDF', () => slow.then(() => pdf('as generated')));
  // `downloadOfflineCopy` enters its key among the running ones before its first await, so `keep`
  // already finds the slow download here and waits for it. Once `arrive` lets that one be stored,
  // the corrected file is written over it. Without the wait, `keep` would get false and the older
  // file would stay.
  const corrected = copies.keep(made, 'PDF', pdf('corrected'));
  arrive();
  expect(await Promise.all([first, corrected])).toEqual([true, true]);
  expect(await copies.read('a', 'PDF')).toEqual(pdf('corrected'));
});

test('a phone whose date is behind does not fetch the same copies again and again', async () => {
  const { phone, app } = startServices(testBackend());
  const copies = app.service(sheetCopies);
  const made = vi.spyOn(copies, 'exported').mockResolvedValue(pdf());
  // The copy is dated with the later of now and the sheet's last change, here tomorrow. Dated now,
  // it would seem outdated at the second sync, and `exported` would be called four times.
  const tomorrow = new Date(phone.clock.now().getTime() + day).toISOString();
  const validated = { ...sheet('a', phone.clock.now().toISOString()), date_validation: tomorrow };
  await copies.syncOfflineCopies([validated]);
  await copies.syncOfflineCopies([validated]);
  expect(made).toHaveBeenCalledTimes(2); // one for each format
});

test('what belongs to no sheet is deleted, but an index that cannot be read costs no copy', async () => {
  const { phone, app } = startServices(testBackend());
  const identity = await app.identity.getDeviceId();
  const store = await openOfflineSheetStore(phone, identity);
  await store.storeOfflineCopy('a', phone.clock.now(), 'PDF', pdf());
  const [index] = folder(phone).filter((path) => path.endsWith('index.json'));
  const stray = index!.replace('index.json', 'x.part');
  await phone.files.write(stray, pdf());
  // The stray file goes, yet the answer is 0: it does not count as a purged copy.
  expect(await store.purgeOfflineStore(phone.clock.now())).toBe(0);
  expect(folder(phone)).not.toContain(stray);

  // JSON cut short stands for an index that cannot be read. The purge at the next opening then
  // cannot tell which sheet `a.pdf` belongs to, and must leave it. The next copy stored sets the
  // unreadable index aside under another name.
  await phone.files.write(index!, new TextEncoder().encode('{"a":'));
  await openOfflineSheetStore(phone, identity);
  expect(folder(phone).some((path) => path.endsWith('a.pdf'))).toBe(true);
  await store.storeOfflineCopy('b', phone.clock.now(), 'PDF', pdf());
  expect(folder(phone).some((path) => path.endsWith('index.illisible.json'))).toBe(true);
});

test('the folder of another identity is left as it is', async () => {
  const { phone } = startServices(testBackend());
  await openOfflineSheetStore(phone, 'ANDROID-a');
  const [owner] = folder(phone);
  const foreign = new TextEncoder().encode('{"device_id":"ANDROID-b"}');
  await phone.files.write(owner!, foreign);
  // The owner is compared before anything is written or purged, so a refused opening leaves the
  // file byte for byte.
  await expect(openOfflineSheetStore(phone, 'ANDROID-a')).rejects.toThrow(
    'Copies appartenant à une autre identité : conservées sans modification',
  );
  expect(await phone.files.read(owner!)).toEqual(foreign);
});

// A time without zone is UTC, `+02:00` turns 10:00 into 08:00, and a bare date means midnight UTC.
// Blanks around the text are trimmed; words and null give nothing.
test.each([
  ['2025-01-31T10:00:00', '2025-01-31T10:00:00.000Z'],
  [' 2025-01-31T10:00:00+02:00 ', '2025-01-31T08:00:00.000Z'],
  ['2025-01-31', '2025-01-31T00:00:00.000Z'],
  ['demain', undefined],
  [null, undefined],
])('the moment %j', (text, moment) => expect(storedMoment(text)?.toISOString()).toBe(moment));

// A Wi-Fi login page may answer in place of the backend; stored as a copy, it would replace a
// readable sheet.
test('a page of a portal is no document', () => {
  expect(isWholeDocument('PDF', new TextEncoder().encode('<!doctype html><title>Bienvenue</title>'))).toBe(false);
});
