import type { App } from '../../app';
import { foldLessonText } from '../../core/labels';
import { isLevel, type Level } from '../../core/levels';
import { activeClass } from '../schools';

/** One lesson of the programme, as it is handed to whoever prepares it. */
export interface LessonReference {
  readonly level: Level;
  /** As it is shown: `Français`. */
  readonly discipline: string;
  readonly lesson: string;
  /** Nothing where the programme doesn't say. */
  readonly week?: number;
  /** Pages of textbooks: `LE p. 12`. */
  readonly references: readonly string[];
}

/** The same lesson keeps its key when its accents or signs are corrected. */
export const lessonKey = ({ level, week, discipline, lesson }: LessonReference): string =>
  [level.toUpperCase(), week ?? '', foldLessonText(discipline), foldLessonText(lesson)].join('|');

/** The level whose programme a screen shows: the one given, else that of the active class. */
export function resolveProgrammeLevel(app: App, given?: string): Level | undefined {
  const level = (given ?? app.service(activeClass).current.value?.level)?.trim().toUpperCase();
  return isLevel(level) ? level : undefined;
}

/** Who works through the programme week by week, and remembers the last one. */
type Planner = 'journal' | 'repartition';
const weekKey = (planner: Planner, level: Level) => `${planner}_derniere_semaine_${level}`;

export const plannedWeek = ({ platform }: App, planner: Planner, level: Level): number | undefined =>
  platform.preferences.getNumber(weekKey(planner, level));

export const keepPlannedWeek = ({ platform }: App, planner: Planner, level: Level, week: number): Promise<boolean> =>
  platform.preferences.setNumber(weekKey(planner, level), week);

/** The programme's week that was last worked with: in the class journal, else in a monthly distribution. */
export const lastProgrammeWeek = (app: App, level: Level): number | undefined =>
  plannedWeek(app, 'journal', level) ?? plannedWeek(app, 'repartition', level);
