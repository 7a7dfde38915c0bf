import { exchange, readUtf8 } from '../../../api/exchange';
import { withTimeLimit } from '../../../core/timeLimit';
import type { Platform } from '../../../platform/platform';
import { manifestLocations } from './addresses';
import { parseUpdateManifest, type UpdateManifest } from './manifest';

/** The first good manifest of the places that have one; else whether any place answered at all. */
export async function fetchManifest({
  clock,
  network,
}: Pick<Platform, 'clock' | 'network'>): Promise<UpdateManifest | 'horsLigne' | 'erreur'> {
  let answered = false;
  for (const path of manifestLocations) {
    const headers = { accept: 'application/json', 'cache-control': 'no-cache' };
    const answer = await withTimeLimit(clock, 10, (signal) =>
      exchange(network, '', { method: 'GET', path }, headers, signal),
    ).catch(() => undefined);
    if (!answer) continue;
    answered = true;
    if (answer.status !== 200) continue;
    try {
      return parseUpdateManifest(readUtf8(answer));
    } catch {
      // the next place may have a good one
    }
  }
  return answered ? 'erreur' : 'horsLigne';
}
