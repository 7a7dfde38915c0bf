import { App } from '../src/app';
import { memoryDatabases } from '../src/data/memoryDatabases';
import { SimulatedClock } from '../src/platform/simulated/simulatedClock';
import { newPhoneStorage, simulatedPhone } from '../src/platform/simulated/simulatedPhone';
import { documents } from './documents';

/** An application without its screens, on its own simulated phone; given what a phone kept, that phone after a restart. */
export function startServices(
  backend: { fetch(request: Request): Response | Promise<Response> },
  kept = { storage: newPhoneStorage(), databases: memoryDatabases() },
  clock = new SimulatedClock(),
) {
  const phone = simulatedPhone(async (request) => backend.fetch(request), { storage: kept.storage, clock });
  const app = new App({ platform: phone, databases: kept.databases, documents, backendUrl: 'http://backend.test' });
  return { phone, app, kept };
}
