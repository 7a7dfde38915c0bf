import type { ReactNode } from 'react';
import { Notifier } from '../../../core/notifier';
import type { TimetableActivity } from '../../timetable';

/** What the card of the day tells of the lesson sheets of the active class. */
export interface SheetsOfDay {
  /** How many of these lessons have one: `2 / 5`, « fiches prêtes ». */
  readonly ready: (lessons: readonly TimetableActivity[]) => { readonly value: string; readonly label: string };
  /** « fiche à préparer » */
  readonly status: (lesson: TimetableActivity) => ReactNode;
  /** Opens the sheets of a lesson, or prepares the first. `position`: its place in the day. */
  readonly button: (lesson: TimetableActivity, position: number) => ReactNode;
}

/** Nothing until the teacher's sheets are read, after the first screen is seen: `app.service(sheetsOfDay)`. */
export const sheetsOfDay = () => new Notifier<SheetsOfDay | undefined>(undefined);
