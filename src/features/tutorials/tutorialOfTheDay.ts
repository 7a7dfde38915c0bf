import type { Day } from '../../core/clock';
import type { Tutorial } from './catalogue';

interface Known {
  readonly tutorials: readonly Tutorial[];
  readonly seen: ReadonlySet<string>;
  readonly openedScreens: ReadonlySet<string>;
}

export const isNewFor = ({ ecrans }: Tutorial, openedScreens: ReadonlySet<string>): boolean =>
  !ecrans.some((screen) => openedScreens.has(screen));

/**
 * One that was not seen, about what the teacher does not use yet if there is one; the same all day until then. `stored`
 * is the day and the id of the last choice.
 */
export function tutorialOfTheDay(known: Known, stored: string | undefined, today: Day): Tutorial | undefined {
  const unseen = known.tutorials.filter(({ id }) => !known.seen.has(id));
  const fresh = unseen.filter((tutorial) => isNewFor(tutorial, known.openedScreens));
  const proposed = fresh.length > 0 ? fresh : unseen;
  return proposed.find(({ id }) => stored === choiceText(today, id)) ?? proposed[0];
}

export const choiceText = (today: Day, id: string): string => `${today}|${id}`;
