import { dequal } from 'dequal/lite';
import { valueAt } from '../core/valueAt';
import type { JsonMap } from './json';

interface Versions {
  /** What the change was begun from. */
  readonly before: JsonMap;
  readonly here: JsonMap;
  readonly there: JsonMap;
}

/**
 * What becomes of a change where something else stands now than when it was begun. Each member is taken from whoever
 * changed it; those that both changed, each otherwise, are `disputed`: the teacher chooses, and `joined` has them as they
 * are there. A member that is missing, `null` or empty is one and the same.
 */
export function joinChanges({ before, here, there }: Versions): { joined: JsonMap; disputed: string[] } {
  const joined: JsonMap = { ...there };
  const disputed: string[] = [];
  for (const name of new Set([...Object.keys(before), ...Object.keys(here)])) {
    const [was, own, now] = [before, here, there].map((version) => valueAt(version, name) ?? '');
    if (dequal(own, was) || dequal(own, now)) continue;
    if (dequal(now, was)) joined[name] = valueAt(here, name);
    else disputed.push(name);
  }
  return { joined, disputed };
}
