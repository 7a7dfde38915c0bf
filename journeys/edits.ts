// Runs in the page, see kill.test.ts.
import { openDatabases } from '../src/data/browserDatabases';
import { openMainStore } from '../src/data/mainStore/mainStore';
import { createPupilLocally } from '../src/data/mainStore/pupilEdits';
import { createClassLocally, createSchoolLocally } from '../src/data/mainStore/schoolEdits';
import { storedTexts } from '../src/data/storedTexts';
import { browserPlatform } from '../src/platform/browser/browserPlatform';

/**
 * How often a number is repeated in the file and the text: number 7 is stored as `7;` 2000 times,
 * 4000 characters, long enough for a write cut short to show.
 */
const pages = 2000;
/**
 * The phone's texts and the main store share one set of databases. Writing and reading back both
 * open through here, and so meet the same stores.
 */
async function open() {
  const databases = openDatabases();
  const phone = await browserPlatform(storedTexts(databases));
  return { phone, store: await openMainStore(databases, 'ANDROID-kill', phone) };
}

/** Adds pupils without end; each one's number is told once the pupil, a file, a text and a preference are stored. */
export async function editForever(first: number): Promise<void> {
  const { phone, store } = await open();
  const annee_scolaire = '2026-2027';
  const school = await createSchoolLocally(store, { nom: 'EPP Bouaké', annee_scolaire });
  const schoolClass = await createClassLocally(store, school, { nom: 'CM2 A', niveau: 'CM2', annee_scolaire });
  // `first` must follow the last pupil already kept: `readBack` expects the numbers 1, 2, 3 and so
  // on without a gap.
  for (let number = first; ; number++) {
    await createPupilLocally(store, school, schoolClass, { nom: 'Koné', prenoms: String(number) });
    await phone.files.write('documents/last.txt', new TextEncoder().encode(`${number};`.repeat(pages)));
    const kept = await phone.texts.write('last', `${number};`.repeat(pages));
    // The log is how a number gets out of the page. It comes last, after every write was awaited,
    // so a number that was told is one that all stores have accepted.
    if (kept && (await phone.preferences.setNumber('last', number))) console.log(number);
  }
}

/** The last number that each store still knows; `NaN` where something is missing or torn. */
export async function readBack() {
  const { phone, store } = await open();
  const [integrity] = await store.db.query('PRAGMA integrity_check');
  // The number is read from the first names, where `editForever` put it, next to the count of
  // creation operations whose key ends with the pupil's id.
  const kept = await store.db.query<{ number: number; operations: number }>(
    `SELECT CAST(json_extract(donnees, '$.prenoms') AS INTEGER) AS number,
       (SELECT count(*) FROM operations WHERE cle LIKE '%' || student_id AND type = 'creer_eleve') AS operations
     FROM eleves ORDER BY number`,
  );
  // Pupils 1, 2, 4 fail at the third place, and so does a pupil whose operation is absent or
  // doubled: pupil and operation are kept together or not at all.
  const whole = kept.every(({ number, operations }, index) => number === index + 1 && operations === 1);
  // A whole text splits into 2001 parts, the last one empty after the final semicolon, with two
  // distinct values: the number and that empty part. A mixture of 7 and 8 has three, and gives
  // `NaN`.
  const numberIn = (text = '') => {
    const parts = text.split(';');
    return parts.length === pages + 1 && new Set(parts).size === 2 ? Number(parts[0]) : Number.NaN;
  };
  return {
    integrity: integrity!['integrity_check'],
    pupils: whole ? kept.length : Number.NaN,
    file: numberIn(new TextDecoder().decode(await phone.files.read('documents/last.txt'))),
    text: numberIn(await phone.texts.read('last')),
    preference: phone.preferences.getNumber('last') ?? Number.NaN,
  };
}
