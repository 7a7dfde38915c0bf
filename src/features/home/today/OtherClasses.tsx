import { ClipboardCheck, Plus, Users } from 'lucide';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { Day } from '../../../core/clock';
import { routes } from '../../../routes';
import { useNotifier } from '../../../ui/navigator';
import {
  activeClass,
  activeClassOf,
  addClass,
  classHub,
  pupilCountOf,
  useClassLabel,
  type ClassEntry,
  type FollowingYear,
} from '../../schools';
import css from './TodayClassCard.module.css';
import { TodayTile } from './TodayTile';
import { useCallOfDay } from './useCallOfDay';

const shownAtMost = 3;

interface OtherClassesProps {
  active: ActiveClass;
  today: Day;
  /** Where the year of the class in use is over. */
  following: FollowingYear | undefined;
}
/**
 * What waits in the teacher's other classes: the call of a joined class's second half, or the classes of the new year, if
 * only to be added. A class in another school is one that the teacher has left.
 */
export function OtherClasses({ active, today, following }: OtherClassesProps) {
  const app = useApp();
  const { classes } = useNotifier(app.service(classHub).state);
  const beside = () =>
    classes?.entries.filter(
      (entry) =>
        entry.record.classroom_id !== active.classId &&
        entry.schoolName === active.schoolName &&
        entry.schoolYear === active.schoolYear &&
        pupilCountOf(entry) > 0,
    );
  const others = (following ? following.classes : beside()) ?? [];
  return (
    <>
      {following?.classes?.length === 0 && (
        <TodayTile
          icon={Plus}
          tint="peche"
          label={`Ajouter ma classe ${following.year}`}
          onTap={() => void addClass(app, active.level)}
          testId="aujourdhui_nouvelle_annee"
        />
      )}
      {others.length > 0 && (
        <div className={css.tiles}>
          {others.slice(0, shownAtMost).map((entry) => (
            <OtherClass key={entry.record.classroom_id} entry={entry} today={today} follows={!!following} />
          ))}
        </div>
      )}
    </>
  );
}

interface OtherClassProps {
  entry: ClassEntry;
  today: Day;
  /** It has taken the place of the class in use. */
  follows: boolean;
}

/** Beside the class in use, nothing once the call is made, or where there is none to make. */
function OtherClass({ entry, today, follows }: OtherClassProps) {
  const app = useApp();
  const schoolClass = activeClassOf(entry);
  const label = useClassLabel(schoolClass);
  const call = useCallOfDay(schoolClass, today);
  const waits = call === 'à faire' || call === 'à valider';
  if (!waits && !follows) return null;
  const open = () => {
    void app.service(activeClass).rememberLastClass(entry);
    // the tile of the class before takes this place: a second tap would lead back to it
    if (waits) void app.navigator.open(routes.attendanceRegister, { schoolClass });
  };
  return (
    <TodayTile
      icon={waits ? ClipboardCheck : Users}
      tint="peche"
      label={waits ? `${label} : appel ${call}` : `Ouvrir ${label}`}
      onTap={open}
      testId={`aujourdhui_autre_appel_${schoolClass.classId}`}
    />
  );
}
