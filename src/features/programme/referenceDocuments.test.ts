/*
 * Checks which text of a reference document is read: the one built in, the copy on the phone or
 * the one that the backend publishes. Since a successful refresh isn't repeated while the
 * application lives, a later start is played by calling `start` again with `first.kept`, the
 * storage of the same phone. The backend notes each document asked for, so a needless download
 * shows.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { programmeOfLevel } from './programme';
import { referenceDocuments } from './referenceDocuments';

const tips = (...entrees: string[]) => JSON.stringify({ entrees });
/**
 * The path is relative, so the tests have to run from the root of the project.
 */
const builtInTips = readFileSync('assets/data/bon_a_savoir.json', 'utf8');

/** A backend that publishes these texts, and the documents that it was asked for. */
function publishing(curricula: Record<string, string>) {
  const backend = testBackend();
  const asked: string[] = [];
  const publish = (texts: Record<string, string>) => (backend.content = { ...backend.content, curricula: texts });
  publish(curricula);
  const fetch = (request: Request) => {
    // The list at `/referentiels` has no key after it and isn't noted; only requests for a
    // document are.
    const [, key] = /\/referentiels\/(.*)/.exec(request.url) ?? [];
    if (key) asked.push(key);
    return backend.fetch(request);
  };
  return { fetch, asked, publish };
}
const start = (...given: Parameters<typeof startServices>) => {
  const services = startServices(...given);
  return { ...services, documents: services.app.service(referenceDocuments) };
};

test('a new document is fetched once, read from then on, and given up by a newer application', async () => {
  // Only the line ends differ from the built-in text. They don't count for the version, so nothing
  // is fetched.
  const backend = publishing({ bon_a_savoir: builtInTips.replaceAll('\n', '\r\n') });
  const first = start(backend);
  await first.documents.refresh();
  expect(backend.asked).toEqual([]);
  expect(await first.documents.read('bon_a_savoir')).toEqual(JSON.parse(builtInTips));

  backend.publish({ bon_a_savoir: tips('Nouveau') });
  const second = start(backend, first.kept);
  // Both calls share one refresh: the revision grows to 1, not 2, and a single download is noted.
  await Promise.all([second.documents.refresh(), second.documents.refresh()]);
  expect(second.documents.revision.value).toBe(1);
  expect(await second.documents.read('bon_a_savoir')).toEqual({ entrees: ['Nouveau'] });

  const third = start(backend, first.kept);
  await third.documents.refresh();
  expect(backend.asked).toEqual(['bon_a_savoir']);
  expect(await third.documents.read('bon_a_savoir')).toEqual({ entrees: ['Nouveau'] });

  // Makes the copy look as if another build had received it: the first read then drops it with its
  // version and takes the built-in text.
  first.kept.storage.preferences.set('referentiels_build_v1', '0.9.0+1');
  const updated = start(backend, first.kept);
  expect(await updated.documents.read('bon_a_savoir')).toEqual(JSON.parse(builtInTips));
  expect(first.kept.storage.preferences.has('referentiels_versions_v1')).toBe(false);
});

test('what was published is fetched once the network is there', async () => {
  const { phone, documents } = start(publishing({ bon_a_savoir: tips('Nouveau') }));
  phone.offline = true;
  await documents.start();
  expect(await documents.read('bon_a_savoir')).toEqual(JSON.parse(builtInTips));
  phone.offline = false;
  // The refresh is started by the return of the network and gives the test nothing to await, hence
  // the polling. It also replaces the built-in text that was read a moment ago.
  await expect.poll(() => documents.read('bon_a_savoir')).toEqual({ entrees: ['Nouveau'] });
});

/**
 * A timetable counts as whole only with every level from PS to CM2, so leaving out the first grid
 * is enough to have it refused.
 */
const grids = ['PS', 'MS', 'GS', 'CP1', 'CP2', 'CE1', 'CE2', 'CM1', 'CM2'].map((niveau) => ({
  niveau,
  jours: { LUNDI: [{ debut: '08H00', fin: '09H00', activite: 'Lecture' }] },
}));
const levels = (...names: string[]) => Object.fromEntries(names.map((name) => [name, { entrees: [] }]));
// Each text is new to the phone and so is downloaded, but fails its check: an empty list, JSON cut
// before its end, a missing level, a line that can't be read, or an object where a list belongs.
test.each([
  ['bon_a_savoir', tips()],
  ['bon_a_savoir', tips('Coupé').slice(0, -2)],
  ['emploi_du_temps', '[]'],
  ['emploi_du_temps', JSON.stringify(grids.slice(1))],
  ['emploi_du_temps', JSON.stringify(grids).replace('"fin"', '"fini"')], // one bad line
  ['tutoriels', '{"tutoriels":{}}'],
  ['programme', JSON.stringify(levels('CP1', 'CP2', 'CE1', 'CE2', 'CM1'))],
] as const)('%s that is damaged never replaces what the phone has: %s', async (key, damaged) => {
  const good = { bon_a_savoir: tips('Bon'), emploi_du_temps: JSON.stringify(grids), tutoriels: '{"tutoriels":[1]}' };
  const programme = JSON.stringify(levels('CP1', 'CP2', 'CE1', 'CE2', 'CM1', 'CM2'));
  const texts = { ...good, programme };
  const backend = publishing(texts);
  const first = start(backend);
  await first.documents.refresh();
  backend.publish({ ...texts, [key]: damaged });
  const second = start(backend, first.kept);
  await second.documents.refresh();
  // The other documents are unchanged and the damaged one is refused, so the second start replaces
  // nothing.
  expect(second.documents.revision.value).toBe(0);
  expect(await second.documents.read(key)).toEqual(JSON.parse(texts[key]));
});

test('a copy damaged on the phone gives way to the built-in document, and is fetched again', async () => {
  const backend = publishing({ bon_a_savoir: tips('Bon') });
  const first = start(backend);
  await first.documents.refresh();
  // Only the file is damaged; the version noted for it still equals the published one.
  await first.phone.files.write('support/referentiels/bon_a_savoir.json', new TextEncoder().encode('{"entrees":'));
  const second = start(backend, first.kept);
  // This read has to come before the refresh: it finds the damage and forgets the version. With
  // the version still noted, the refresh would take the copy for current and fetch nothing.
  expect(await second.documents.read('bon_a_savoir')).toEqual(JSON.parse(builtInTips));
  await second.documents.refresh();
  expect(await second.documents.read('bon_a_savoir')).toEqual({ entrees: ['Bon'] });
});

test('the programme of a level, week by week', async () => {
  const { app } = start(testBackend());
  const { entries, missingWeeks } = (await programmeOfLevel(app, 'CM2'))!;
  expect(missingWeeks).toEqual(['Semaine 33']);
  // Entries of another shape are dropped without an error, so the exact number shows whether any
  // got lost.
  expect(entries).toHaveLength(416);
  expect(await programmeOfLevel(app, 'GS')).toBeUndefined();
});
