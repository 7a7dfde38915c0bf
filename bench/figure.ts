import type { BrowserContext, Page } from 'playwright-core';
import type { Backend } from '../backend/backend';

/**
 * One file gives one figure, as its default export. In `visits/` the built application is used from outside, as a teacher
 * does; in `inside/` the sources run in a page of their own, without a screen.
 */
export interface Figure<Given = Slow> {
  readonly title: string;
  /** Milliseconds that must not be exceeded, where a limit was agreed. */
  readonly limit?: number;
  /** Milliseconds on the slow phone: prepare, then call `slowDown`, then measure. Done three times, on fresh phones. */
  measure(given: Given): Promise<number>;
}
export interface Slow {
  /** From here on everything takes six times longer. */
  readonly slowDown: () => Promise<void>;
}
export type Visit = Figure<BenchPhone>;

/**
 * A telephone on which nothing is stored yet; its account has a school of seven classes with a year of marks. Open a page
 * of the application's address before slowing it down.
 */
export interface BenchPhone extends Slow {
  readonly url: string;
  readonly backend: Backend;
  readonly context: BrowserContext;
  readonly page: Page;
}
