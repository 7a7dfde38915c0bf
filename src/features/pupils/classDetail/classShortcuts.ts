import type { App } from '../../../app';
import type { Icon } from '../../../ui/icons/AppIcon';
import type { Destination } from '../../../ui/navigator';

/** One thing that a class offers: a row of its tabs. */
export interface ClassShortcut {
  readonly title: string;
  readonly line: string;
  readonly icon: Icon;
  /** What most teachers come for. */
  readonly main?: boolean;
  /** Where it leads: the row stays away until that screen is there. */
  readonly to?: object;
  readonly open: (app: App) => unknown;
}

/** For a screen that needs to be given nothing: it works for the active class, which an opened class is. */
export const leadingTo = (to: Destination<object, unknown>): Pick<ClassShortcut, 'to' | 'open'> => ({
  to,
  open: (app) => app.navigator.open(to),
});

/** Those that fit the class. */
export const present = (rows: readonly (ClassShortcut | false)[]): readonly ClassShortcut[] =>
  rows.filter((row): row is ClassShortcut => row !== false);
