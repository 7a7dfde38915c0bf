import type { ActiveClass } from '../../../core/activeClass';
import type { Level } from '../../../core/levels';
import type { SchoolYearCalendar } from '../../calendar';
import { maxProgrammeWeek, weekNumberOf, type LevelProgramme, type ProgrammeEntry } from '../../programme';

export type ProgrammeView = 'semaine' | 'mois' | 'annee';

/** What the views of the programme are drawn from. */
export interface HubProgramme {
  readonly schoolClass: ActiveClass;
  readonly level: Level;
  readonly programme: LevelProgramme;
  readonly year: SchoolYearCalendar | undefined;
  /** The last one of the programme. */
  readonly lastWeek: number;
  /** The one shown. */
  readonly week: number;
  /** The one that the class is taught, or prepared for. */
  readonly currentWeek: number | undefined;
  /** Where the journal or a distribution has come to. */
  readonly usedWeek: number | undefined;
  /** The month chosen, `2026-10`; it follows the week until then. */
  readonly month: string | undefined;
  /** Weeks beyond the programme's are brought back to it. */
  readonly onWeek: (week: number, view?: ProgrammeView) => void;
  readonly onMonth: (month: string) => void;
}

export const clampWeek = (programme: LevelProgramme, week: number): number =>
  Math.max(1, Math.min(week, maxProgrammeWeek(programme)));

export const entriesOfWeek = ({ entries }: LevelProgramme, week: number): readonly ProgrammeEntry[] =>
  entries.filter(({ semaine }) => weekNumberOf(semaine) === week);
