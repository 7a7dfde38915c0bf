import type { Clock } from '../core/clock';
import { counted } from '../core/numbers';
import { withTimeLimit } from '../core/timeLimit';
import { readJsonMap, textOf } from './json';
import type { MainStore } from './mainStore/mainStore';
import { classOfOperation, type OperationType } from './mainStore/queue';
import { modulesOf, sendEverything, type Services } from './moduleRecords/allModules';

/** What waits for the backend in one class, or outside of all. */
interface Waiting {
  readonly type: OperationType;
  readonly count: number;
  /** The record of the class. */
  readonly donnees: string | null;
}

const words: Readonly<Record<OperationType, string>> = {
  creer_ecole: 'école',
  modifier_ecole: 'école',
  creer_classe: 'classe',
  modifier_classe: 'classe',
  creer_eleve: 'élève',
  modifier_eleve: 'élève',
  archiver_eleve: 'élève',
  restaurer_eleve: 'élève',
  enregistrer_note: 'note',
  effacer_note: 'note',
  enregistrer_appreciation: 'appréciation',
};

/**
 * Sends what was typed on this phone, and names what could not leave: `12 notes, 1 élève (CM1 A)`. Whoever closes a door
 * behind the teacher (another account, another phone, the trash) asks here first: nothing may end where no phone reaches it.
 */
export async function sendAndNameUnsent(app: Services & Surroundings): Promise<string[]> {
  await withTimeLimit(app.platform.clock, patience, () => sendEverything(app)).catch(() => {}); // what is left tells it
  const store = await app.api.getMainStore();
  const records = await Promise.all(
    modulesOf(app).map(async ({ module, countUnsent }) => [await countUnsent(), module.name] as const),
  );
  return [
    ...(store ? await nameQueued(store) : []),
    ...records.flatMap(([count, name]) => (count > 0 ? [`${counted(count, 'fiche')} ${name}`] : [])),
  ];
}
interface Surroundings {
  readonly api: { getMainStore(): Promise<MainStore | undefined> };
  readonly platform: { readonly clock: Clock };
}
/** Seconds: it goes on behind whoever was told that something is left. */
const patience = 30;

export const unsentText = (left: readonly string[]): string =>
  `Ce téléphone a des modifications qui ne sont pas encore sauvegardées sur le serveur : ${left.join(' ; ')}.`;

async function nameQueued(store: MainStore): Promise<string[]> {
  const rows = await store.db.query<Waiting & Record<string, never>>(
    `SELECT type, COUNT(*) AS count, donnees
     FROM (SELECT type, ordre, ${classOfOperation} AS class FROM operations) LEFT JOIN classes ON classroom_id = class
     GROUP BY type, class ORDER BY MIN(ordre)`,
  );
  const ofClass = new Map<string, Map<string, number>>();
  for (const { type, count, donnees } of rows) {
    const name = textOf(readJsonMap(donnees)?.['nom']) ?? '';
    const counts = ofClass.get(name) ?? new Map<string, number>();
    ofClass.set(name, counts.set(words[type], (counts.get(words[type]) ?? 0) + count));
  }
  return [...ofClass].map(([name, counts]) => {
    const listed = [...counts].map(([word, count]) => counted(count, word)).join(', ');
    return name ? `${listed} (${name})` : listed;
  });
}
