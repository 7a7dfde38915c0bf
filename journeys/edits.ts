// Runs in the page, see kill.test.ts.
import { openDatabases } from '../src/data/browserDatabases';
import { openMainStore } from '../src/data/mainStore/mainStore';
import { createPupilLocally } from '../src/data/mainStore/pupilEdits';
import { createClassLocally, createSchoolLocally } from '../src/data/mainStore/schoolEdits';
import { browserPlatform } from '../src/platform/browser/browserPlatform';

const pages = 2000;
async function open() {
  const phone = await browserPlatform();
  return { phone, store: await openMainStore(openDatabases(), 'ANDROID-kill', phone) };
}

/** Adds pupils without end; each one's number is told once the pupil, a file and a preference are stored. */
export async function editForever(first: number): Promise<void> {
  const { phone, store } = await open();
  const annee_scolaire = '2026-2027';
  const school = await createSchoolLocally(store, { nom: 'EPP Bouaké', annee_scolaire });
  const schoolClass = await createClassLocally(store, school, { nom: 'CM2 A', niveau: 'CM2', annee_scolaire });
  for (let number = first; ; number++) {
    await createPupilLocally(store, school, schoolClass, { nom: 'Koné', prenoms: String(number) });
    await phone.files.write('documents/last.txt', new TextEncoder().encode(`${number};`.repeat(pages)));
    if (await phone.preferences.setNumber('last', number)) console.log(number);
  }
}

/** The last number that each store still knows; `NaN` where something is missing or torn. */
export async function readBack() {
  const { phone, store } = await open();
  const [integrity] = await store.db.query('PRAGMA integrity_check');
  const kept = await store.db.query<{ number: number; operations: number }>(
    `SELECT CAST(json_extract(donnees, '$.prenoms') AS INTEGER) AS number,
       (SELECT count(*) FROM operations WHERE cle LIKE '%' || student_id AND type = 'creer_eleve') AS operations
     FROM eleves ORDER BY number`,
  );
  const whole = kept.every(({ number, operations }, index) => number === index + 1 && operations === 1);
  const file = new TextDecoder().decode(await phone.files.read('documents/last.txt')).split(';');
  return {
    integrity: integrity!['integrity_check'],
    pupils: whole ? kept.length : Number.NaN,
    file: file.length === pages + 1 && new Set(file).size === 2 ? Number(file[0]) : Number.NaN,
    preference: phone.preferences.getNumber('last') ?? Number.NaN,
  };
}
