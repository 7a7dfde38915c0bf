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
  /** In how many it is taught. */
  readonly sessions?: number;
}

/** How many of its sessions an entry of the programme gives to each of its lessons: the first ones get what is left over. */
export function sessionsOfLessons(sessions: string | null, lessons: number): readonly number[] {
  const shared = Math.max(Number(sessions) || 1, lessons);
  return Array.from(
    { length: lessons },
    (_, index) => Math.floor(shared / lessons) + (index < shared % lessons ? 1 : 0),
  );
}

/** How many of the sessions of a lesson have their sheet, where any has. */
export function readySheetsText(ready: number, sessions: number): string {
  if (ready < sessions) return `${ready} fiche${ready > 1 ? 's' : ''} sur ${sessions}`;
  return sessions > 1 ? 'Fiches prêtes' : 'Fiche prête';
}

/** The same lesson keeps its key when its accents or signs are corrected. */
export const lessonKey = ({ level, week, discipline, lesson }: LessonReference): string =>
  [level.toUpperCase(), week ?? '', plainWords(discipline), plainWords(lesson)].join('|');
