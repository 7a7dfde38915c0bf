import { plainWords } from '../../core/labels';
import type { Level } from '../../core/levels';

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
  [level.toUpperCase(), week ?? '', plainWords(discipline), plainWords(lesson)].join('|');
