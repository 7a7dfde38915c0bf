import type { ReactNode } from 'react';
import { Notifier } from '../../../core/notifier';
import type { ClassLesson } from '../../timetable';

/** What the card of the day tells of the lesson sheets of the active class. */
export interface SheetsOfDay {
  /** How many of the lessons have one: `2 / 5`, « fiches prêtes ». */
  readonly ready: { readonly value: string; readonly label: string };
  /** « fiche à préparer » */
  readonly status: (lesson: ClassLesson) => ReactNode;
  /** Opens the sheets of a lesson, or prepares the first. `position`: its place in the day. */
  readonly button: (lesson: ClassLesson, position: number) => ReactNode;
}

/**
 * Of the lessons of one day that take a sheet; nothing until the teacher's sheets are read, after the first screen is seen:
 * `app.service(sheetsOfDay)`.
 */
export const sheetsOfDay = () =>
  new Notifier<((lessons: readonly ClassLesson[]) => SheetsOfDay) | undefined>(undefined);
