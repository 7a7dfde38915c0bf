import { memoryDatabases } from '../src/data/memoryDatabases';
import { openMainStore } from '../src/data/mainStore/mainStore';
import { seededRandom } from '../src/platform/simulated/seededRandom';
import { SimulatedClock } from '../src/platform/simulated/simulatedClock';

export const identity = 'ANDROID-1234567890abcdef';

/** A main store of its own in memory, without an application around it. */
export async function openStore() {
  const databases = memoryDatabases();
  const clock = new SimulatedClock();
  const store = await openMainStore(databases, identity, { clock, random: seededRandom(1) });
  return { store, databases, clock };
}
