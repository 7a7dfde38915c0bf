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
  const level = (given ?? app.service(activeClass).activeClassNotifier.value?.level)?.trim().toUpperCase();
  return isLevel(level) ? level : undefined;
}
