import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { Notifier } from '../../core/notifier';
import { keyInYear } from '../../core/schoolYears';

/** The class journal and the distribution of a month: each goes on from the week that it worked with last. */
type Planner = 'journal' | 'repartition';
/** Whoever works through a year of the programme. */
type Planned = Pick<ActiveClass, 'classId' | 'level' | 'schoolYear'>;

/** Where in the programme a class has come to, by its school year: `app.service(plannedWeeks)`. */
export const plannedWeeks = ({ platform: { preferences } }: App) => {
  const changes = new Notifier(0);
  const keyOf = (planner: Planner, who: string | undefined, { schoolYear }: Planned) =>
    keyInYear(`${planner}_derniere_semaine_${who}`, schoolYear);
  // All classes of a level had one, at first.
  const last = (planner: Planner, of: Planned): number | undefined =>
    preferences.getNumber(keyOf(planner, of.classId, of)) ?? preferences.getNumber(keyOf(planner, of.level, of));
  return {
    changes,
    last,
    /** In the journal, else in a distribution. */
    lastProgrammeWeek: (of: Planned): number | undefined => last('journal', of) ?? last('repartition', of),
    keep(planner: Planner, of: Planned, week: number): Promise<boolean> {
      const kept = preferences.setNumber(keyOf(planner, of.classId, of), week);
      changes.value++;
      return kept;
    },
  };
};
