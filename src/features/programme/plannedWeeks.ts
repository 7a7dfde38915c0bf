import type { App } from '../../app';
import type { Level } from '../../core/levels';
import { Notifier } from '../../core/notifier';
import { keyInYear, type SchoolYear } from '../../core/schoolYears';

/** The class journal and the distribution of a month: each goes on from the week that it worked with last. */
type Planner = 'journal' | 'repartition';
/** Whoever works through a year of the programme: a class, with its level. */
interface Planned {
  readonly level: Level;
  readonly schoolYear: SchoolYear;
}

/** Where in the programme a class has come to, by its level and school year: `app.service(plannedWeeks)`. */
export const plannedWeeks = ({ platform: { preferences } }: App) => {
  const changes = new Notifier(0);
  const keyOf = (planner: Planner, { level, schoolYear }: Planned) =>
    keyInYear(`${planner}_derniere_semaine_${level}`, schoolYear);
  const last = (planner: Planner, of: Planned): number | undefined => preferences.getNumber(keyOf(planner, of));
  return {
    changes,
    last,
    /** In the journal, else in a distribution. */
    lastProgrammeWeek: (of: Planned): number | undefined => last('journal', of) ?? last('repartition', of),
    keep(planner: Planner, of: Planned, week: number): Promise<boolean> {
      const kept = preferences.setNumber(keyOf(planner, of), week);
      changes.value++;
      return kept;
    },
  };
};
