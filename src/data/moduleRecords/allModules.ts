import { sumOf } from '../../core/numbers';
import type { Clock } from '../../core/clock';
import type { SyncEngine } from '../sync/syncEngine';
import { kindergartenRecords, remediationRecords, type ModuleRecords } from './moduleRecords';
import type { RecordModule } from './modules';

/** What the application offers: the one instance of each module, and the sending of everything else. */
export interface Services {
  readonly sync: Pick<SyncEngine, 'requestSync' | 'status' | 'publishStatus'>;
  service(make: typeof kindergartenRecords): ModuleRecords;
}
export const modulesOf = (app: Services) =>
  [kindergartenRecords, remediationRecords].map((module) => app.service(module));

/** A line for each module that has records to send: they leave apart from everything else. */
export async function unsentModuleRecords(app: Services): Promise<string[]> {
  const lines = await Promise.all(modulesOf(app).map((module) => module.unsentSummary()));
  return lines.filter((line) => line !== undefined);
}

/** The modules with changes that the backend did not take. */
export async function modulesToCheck(app: Services): Promise<RecordModule[]> {
  const modules = modulesOf(app);
  const counts = await Promise.all(modules.map((module) => module.countProblems()));
  return modules.filter((_, index) => counts[index]! > 0).map(({ module }) => module);
}

const countUnsentRecords = (app: Services): Promise<number> => countInAll(app, (module) => module.countUnsent());

async function countInAll(app: Services, count: (module: ModuleRecords) => Promise<number>): Promise<number> {
  const counts = await Promise.all(modulesOf(app).map(count));
  return sumOf(counts);
}

/** First the classes and pupils that the records are about; also what was refused before. */
export async function sendEverything(app: Services): Promise<void> {
  await app.sync.requestSync();
  await withEach(app, async (module) => {
    if ((await module.countUnsent()) > 0) await module.synchronise([], { retry: true });
  });
}

/** One after the other. One whose records cannot be opened keeps no other waiting: its failure comes at the end. */
async function withEach(app: Services, work: (module: ModuleRecords) => Promise<void>): Promise<void> {
  const failures: unknown[] = [];
  for (const module of modulesOf(app)) await work(module).catch((failure: unknown) => failures.push(failure));
  if (failures.length > 0) throw failures[0];
}

/** Tells whether anything left. */
async function sendRecords(app: Services): Promise<boolean> {
  let anyLeft = false;
  await withEach(app, async (module) => {
    const unsent = await module.countUnsent();
    if (unsent > (await module.countProblems()) && (await module.synchronise([])).pending < unsent) anyLeft = true;
  });
  return anyLeft;
}

const QUIET = 5_000;
const AFTER_A_FAILURE = 120_000;

/**
 * From now on the records leave by themselves, a moment after the last edit and whenever the other changes are sent: what
 * was observed in a year must not lie on one phone alone.
 */
export function startSendingRecords(app: Services, clock: Clock): void {
  let cancel = () => {};
  const sendAfter = (milliseconds: number) => {
    cancel();
    cancel = clock.after(milliseconds, () => void send().catch(() => sendAfter(AFTER_A_FAILURE)));
  };
  const send = async () => {
    if (app.sync.status.value?.state === 'suspendue') return; // its end is told too
    if (await sendRecords(app)) return app.sync.publishStatus(); // screens tell what is left
    if ((await countUnsentRecords(app)) > (await countInAll(app, (module) => module.countProblems())))
      sendAfter(AFTER_A_FAILURE);
  };
  app.sync.status.subscribe(() => sendAfter(QUIET));
  sendAfter(QUIET); // what the last start of the application had to leave
}
