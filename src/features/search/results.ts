import type { App } from '../../app';
import type { SearchEntry } from '../../core/searchText';
import type { Icon } from '../../ui/icons/AppIcon';

/** Something that can be found. */
export interface Findable extends SearchEntry {
  /** The heading under which it is shown. */
  readonly category: string;
  readonly icon: Icon;
  /** Where it leads to a screen whose code can be fetched before the tap. */
  readonly to?: { load(): Promise<unknown> };
  /** Ends when the teacher is back. Nothing where there is no screen for it. */
  readonly open?: (app: App) => Promise<unknown>;
}

export interface ResultGroup {
  readonly category: string;
  readonly results: readonly Findable[];
}

/** By category, in the order in which the first result of each stands. */
export function groupResults(results: readonly Findable[]): ResultGroup[] {
  const groups = new Map<string, Findable[]>();
  for (const result of results) {
    const group = groups.get(result.category);
    if (group) group.push(result);
    else groups.set(result.category, [result]);
  }
  return Array.from(groups, ([category, found]) => ({ category, results: found }));
}
