/*
 * Builds the line on length and duration, and counts the seen ids that the catalogue still holds.
 */
import type { Tutorial } from './catalogue';
import type { TutorialState } from './tutorials';

export const stepsText = ({ etapes, duree }: Tutorial): string => `${etapes.length} étapes · ${duree}`;

export const seenCount = ({ tutorials, seen }: TutorialState): number =>
  tutorials.filter(({ id }) => seen.has(id)).length;
