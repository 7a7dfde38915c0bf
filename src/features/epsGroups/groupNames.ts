import type { Preferences } from '../../platform/platform';
import { epsGroupsKey, readEpsGroups } from './epsGroup';
import { placesOf } from './membership';

/** For lists of a class: the name of the group that each pupil is in, by the pupil's identifier. */
export const epsGroupNames = (preferences: Preferences, classId: string): ReadonlyMap<string, string> =>
  new Map(
    Array.from(placesOf(readEpsGroups(preferences.getText(epsGroupsKey(classId)) ?? '') ?? []), ([pupil, { name }]) => [
      pupil,
      name,
    ]),
  );
