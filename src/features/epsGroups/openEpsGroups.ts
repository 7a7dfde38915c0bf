import { capitaliseAllCapsName } from '../../core/names';
import { Notifier } from '../../core/notifier';
import { BegunWork } from '../../data/begunWork';
import { replaceText } from '../../data/keptObject';
import type { PupilRecord } from '../../data/records';
import type { Platform } from '../../platform/platform';
import { sortPupilsByName } from '../../data/pupilOrder';
import { fieldText, namesakeTexts, pupilInitials } from '../pupils';
import { putBack, withCurrentPupils } from './membership';
import { epsGroupsKey, readEpsGroups, writeEpsGroups, type EpsGroup, type EpsTeam } from './epsGroup';

/** The groups of a class and its pupils, shared by the screens that are open on them. */
export interface OpenedEpsGroups {
  readonly groups: Notifier<readonly EpsGroup[]>;
  /** Shows the change, then writes it; false where the phone refuses. It is written with the next change then. */
  readonly change: (edit: (groups: readonly EpsGroup[]) => readonly EpsGroup[]) => Promise<boolean>;
  /** Which pupils are being chosen. */
  readonly begun: BegunWork;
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
  platform: Pick<Platform, 'preferences' | 'clock' | 'lifecycle'>,
  classId: string,
  classPupils: readonly PupilRecord[],
): OpenedEpsGroups {
  const { preferences, clock } = platform;
  const key = epsGroupsKey(classId);
  const pupils = sortPupilsByName(classPupils);
  const places = new Map(pupils.map(({ student_id }, index) => [student_id, index]));
  const namesakes = namesakeTexts(pupils, clock.today());
  const pupilOf = (pupil: string) => pupils[places.get(pupil) ?? -1];
  const placeOf = (pupil: string) => places.get(pupil) ?? pupils.length;

  const isInClass = (pupil: string) => places.has(pupil);
  const groups = new Notifier<readonly EpsGroup[]>([]);
  /** With those who have left the class: they may be restored. */
  let stored: readonly EpsGroup[] = [];
  let text: string | undefined;
  const read = () => {
    text = preferences.getText(key);
    stored = readEpsGroups(text ?? '') ?? [];
    groups.value = withCurrentPupils(stored, isInClass);
  };
  read();
  return {
    groups,
    async change(edit) {
      if (text !== preferences.getText(key)) read(); // they were opened again since, and changed there
      groups.value = edit(groups.value);
      stored = putBack(groups.value, stored, (pupil) => !isInClass(pupil));
      const isKept = await replaceText(preferences, key, writeEpsGroups(stored), readEpsGroups);
      text = preferences.getText(key);
      return isKept;
    },
    begun: new BegunWork(platform, `groupes_eps_choix_${classId}`),
    now: () => clock.now(),
    pupils,
    nameOf(pupil) {
      const { nom, prenoms } = (pupil && pupilOf(pupil)) || {};
      const name = capitaliseAllCapsName(`${fieldText(nom)} ${fieldText(prenoms)}`);
      return [name, namesakes.get(pupil ?? '')].filter(Boolean).join(' · ');
    },
    initialsOf: (pupil) => pupilInitials(pupilOf(pupil) ?? { student_id: pupil }),
    membersOf: ({ members }) => members.toSorted((one, other) => placeOf(one) - placeOf(other)),
  };
}
