import { App } from '../src/app';
import { memoryDatabases } from '../src/data/memoryDatabases';
import { newPhoneStorage, simulatedPhone } from '../src/platform/simulated/simulatedPhone';
import { documents } from './documents';

/** An application without its screens, on its own simulated phone; given what a phone kept, that phone after a restart. */
export function startServices(
  backend: { fetch(request: Request): Response | Promise<Response> },
  kept = { storage: newPhoneStorage(), databases: memoryDatabases() },
) {
  const phone = simulatedPhone(async (request) => backend.fetch(request), { storage: kept.storage });
  const app = new App({ platform: phone, databases: kept.databases, documents, backendUrl: 'http://backend.test' });
  return { phone, app, kept };
}
