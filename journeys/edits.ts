// Runs in the page, see kill.test.ts.
import { openDatabases } from '../src/data/browserDatabases';
import { browserPlatform } from '../src/platform/browser/browserPlatform';

const pages = 2000;

/** Edits without end; each number is told once its row, its operation, its preference and its file are stored. */
export async function editForever(from: number): Promise<void> {
  const phone = await browserPlatform();
  const db = await openDatabases().open('edits.db');
  await db.execute('CREATE TABLE IF NOT EXISTS edits (number INTEGER PRIMARY KEY, content TEXT NOT NULL)');
  await db.execute('CREATE TABLE IF NOT EXISTS operations (number INTEGER PRIMARY KEY)');
  for (let number = from; ; number++) {
    await db.transaction(async (tx) => {
      await tx.execute('INSERT INTO edits VALUES (?, ?)', [number, 'é'.repeat(number % 500)]);
      await tx.execute('INSERT INTO operations VALUES (?)', [number]);
    });
    await phone.files.write('documents/last.txt', new TextEncoder().encode(`${number};`.repeat(pages)));
    if (await phone.preferences.setNumber('last', number)) console.log(number);
  }
}

/** The last edit that each store still knows. */
export async function readBack() {
  const phone = await browserPlatform();
  const db = await openDatabases().open('edits.db');
  const [integrity] = await db.query('PRAGMA integrity_check');
  const [edits] = await db.query('SELECT count(*) AS count, max(number) AS last FROM edits');
  const [operations] = await db.query('SELECT count(*) AS count, max(number) AS last FROM operations');
  const file = new TextDecoder().decode(await phone.files.read('documents/last.txt')).split(';');
  return {
    integrity: integrity!['integrity_check'],
    edits: edits!['last'] === edits!['count'] && Number(edits!['last']),
    operations: operations!['last'] === operations!['count'] && Number(operations!['last']),
    file: file.length === pages + 1 && new Set(file).size === 2 && Number(file[0]),
    preference: phone.preferences.getNumber('last'),
  };
}
