import type { BrowserContext, Page } from 'playwright-core';

/**
 * One file gives one figure, as its default export. In `visits/` the built application is used from outside, as a teacher
 * does; in `inside/` the sources run in a page of their own, without a screen.
 */
export interface Figure<Given extends unknown[] = []> {
  readonly title: string;
  /** Milliseconds that must not be exceeded, where a limit was agreed. */
  readonly limit?: number;
  /** Milliseconds on the slow phone; measured three times. */
  measure(...given: Given): Promise<number>;
}
export type Visit = Figure<[phone: BenchPhone]>;

/** A telephone on which nothing is stored yet; its account has a school of seven classes with a year of marks. */
export interface BenchPhone {
  readonly url: string;
  readonly context: BrowserContext;
  readonly page: Page;
  /** From here on everything takes six times longer. Call it once a page of the application's address is open. */
  readonly slowDown: () => Promise<void>;
}
