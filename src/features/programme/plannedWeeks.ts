import type { App } from '../../app';
import type { Level } from '../../core/levels';
import { Notifier } from '../../core/notifier';

/** The class journal and the distribution of a month: each goes on from the week that it worked with last. */
type Planner = 'journal' | 'repartition';

/** Where in the programme a level has come to: `app.service(plannedWeeks)`. */
export const plannedWeeks = ({ platform: { preferences } }: App) => {
  const changes = new Notifier(0);
  const keyOf = (planner: Planner, level: Level) => `${planner}_derniere_semaine_${level}`;
  const last = (planner: Planner, level: Level): number | undefined => preferences.getNumber(keyOf(planner, level));
  return {
    changes,
    last,
    /** In the journal, else in a distribution. */
    lastProgrammeWeek: (level: Level): number | undefined => last('journal', level) ?? last('repartition', level),
    keep(planner: Planner, level: Level, week: number): Promise<boolean> {
      const kept = preferences.setNumber(keyOf(planner, level), week);
      changes.value++;
      return kept;
    },
  };
};
