import type { App } from '../../app';
import { kindergartenRecords, remediationRecords } from '../../data/moduleRecords/moduleRecords';

const modulesOf = (app: App) => [kindergartenRecords, remediationRecords].map((module) => app.service(module));

/** A line for each module that has records to send: they leave apart from everything else. */
export async function unsentModuleRecords(app: App): Promise<string[]> {
  const lines = await Promise.all(modulesOf(app).map((module) => module.unsentSummary()));
  return lines.filter((line) => line !== undefined);
}

/** Sends everything: first the classes and pupils that the records are about. */
export async function sendEverything(app: App): Promise<void> {
  await app.sync.requestSync();
  for (const module of modulesOf(app)) if (await module.unsentSummary()) await module.synchronise([]);
}
