import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { Icon } from '../../../ui/icons/AppIcon';
import type { Destination } from '../../../ui/navigator';
import { activeClassOf, type ClassEntry } from '../../schools';

/** One thing that a class offers: a row of its tabs. */
export interface ClassShortcut {
  readonly title: string;
  readonly line: string;
  readonly icon: Icon;
  /** What it is also searched by. */
  readonly keywords?: string;
  /** What most teachers come for. */
  readonly main?: boolean;
  readonly open: (app: App) => unknown;
}

type Given = { readonly schoolClass: ActiveClass };
/** Takes a class, and needs nothing else. */
type ClassTool<P> = 'schoolClass' extends keyof P ? (Given extends P ? unknown : never) : never;

/**
 * To a tool, which works for the class of the page whichever is the active one. A screen that takes no class does not fit
 * here: what is done on it would go to another class.
 */
export const leadingTo = <P extends object>(
  to: Destination<P, unknown> & ClassTool<P>,
  entry: ClassEntry,
): Pick<ClassShortcut, 'open'> => ({
  open: ({ navigator }) =>
    navigator.open<Given, unknown>(to as unknown as Destination<Given, unknown>, { schoolClass: activeClassOf(entry) }),
});

/** Those that fit the class. */
export const present = (rows: readonly (ClassShortcut | false)[]): readonly ClassShortcut[] =>
  rows.filter((row): row is ClassShortcut => row !== false);
