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
 * The same all day until it is seen; then one that was not seen, about what the teacher does not use yet if there is
 * one. `stored` is the day and the id of the last choice.
 */
export function tutorialOfTheDay(known: Known, stored: string | undefined, today: Day): Tutorial | undefined {
  const unseen = known.tutorials.filter(({ id }) => !known.seen.has(id));
  return (
    unseen.find(({ id }) => stored === choiceText(today, id)) ??
    unseen.find((tutorial) => isNewFor(tutorial, known.openedScreens)) ??
    unseen[0]
  );
}

export const choiceText = (today: Day, id: string): string => `${today}|${id}`;
