import { capitaliseAllCapsName } from '../../core/names';
import { Notifier } from '../../core/notifier';
import { setAsideDamaged } from '../../data/keptObject';
import type { PupilRecord } from '../../data/records';
import type { Platform } from '../../platform/platform';
import { sortPupilsByName } from '../../data/pupilOrder';
import { fieldText, pupilInitials } from '../pupils';
import { withCurrentPupils } from './membership';
import { readEpsGroups, writeEpsGroups, type EpsGroup, type EpsTeam } from './epsGroup';

export const epsGroupsKey = (classId: string): string => `groupes_eps_${classId}`;

/** The groups of a class and its pupils, shared by the screens that are open on them. */
export interface OpenedEpsGroups {
  readonly groups: Notifier<readonly EpsGroup[]>;
  /** Shows the change, then writes it; false where the phone refuses. It is written with the next change then. */
  readonly change: (edit: (groups: readonly EpsGroup[]) => readonly EpsGroup[]) => Promise<boolean>;
  readonly now: () => Date;
  /** In the order of every list. */
  readonly pupils: readonly PupilRecord[];
  /** Empty where the pupil is not of the class. */
  readonly nameOf: (pupil: string | undefined) => string;
  readonly initialsOf: (pupil: string) => string;
  /** The members in the order of the class; whoever is not of it comes last. */
  readonly membersOf: (team: EpsTeam) => readonly string[];
}

export function openEpsGroups(
  { preferences, clock }: Pick<Platform, 'preferences' | 'clock'>,
  classId: string,
  classPupils: readonly PupilRecord[],
): OpenedEpsGroups {
  const key = epsGroupsKey(classId);
  const pupils = sortPupilsByName(classPupils);
  const places = new Map(pupils.map(({ student_id }, index) => [student_id, index]));
  const pupilOf = (pupil: string) => pupils[places.get(pupil) ?? -1];
  const placeOf = (pupil: string) => places.get(pupil) ?? pupils.length;

  const read = readEpsGroups(preferences.getText(key) ?? '');
  const groups = new Notifier<readonly EpsGroup[]>(withCurrentPupils(read ?? [], (pupil) => places.has(pupil)));
  return {
    groups,
    async change(edit) {
      groups.value = edit(groups.value);
      const aside = setAsideDamaged(preferences, key, readEpsGroups);
      if (aside && !(await aside)) return false;
      return preferences.setText(key, writeEpsGroups(groups.value));
    },
    now: () => clock.now(),
    pupils,
    nameOf(pupil) {
      const { nom, prenoms } = (pupil && pupilOf(pupil)) || {};
      return capitaliseAllCapsName(`${fieldText(nom)} ${fieldText(prenoms)}`);
    },
    initialsOf: (pupil) => pupilInitials(pupilOf(pupil) ?? { student_id: pupil }),
    membersOf: ({ members }) => members.toSorted((one, other) => placeOf(one) - placeOf(other)),
  };
}
