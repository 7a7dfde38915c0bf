import type { SyncEngine } from '../sync/syncEngine';
import { kindergartenRecords, remediationRecords, type ModuleRecords } from './moduleRecords';
import type { RecordModule } from './modules';

/** What the application offers: the one instance of each module, and the sending of everything else. */
interface Services {
  readonly sync: Pick<SyncEngine, 'requestSync'>;
  service(make: typeof kindergartenRecords): ModuleRecords;
}
const modulesOf = (app: Services) => [kindergartenRecords, remediationRecords].map((module) => app.service(module));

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

export async function countUnsentRecords(app: Services): Promise<number> {
  const counts = await Promise.all(modulesOf(app).map((module) => module.countUnsent()));
  return counts.reduce((sum, count) => sum + count, 0);
}

/** First the classes and pupils that the records are about. */
export async function sendEverything(app: Services): Promise<void> {
  await app.sync.requestSync();
  for (const module of modulesOf(app)) if ((await module.countUnsent()) > 0) await module.synchronise([]);
}
