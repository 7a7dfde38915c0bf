/*
 * Opens the preparation of a sheet for a lesson, without passing a class.
 */
import type { App } from '../../app';
import { routes } from '../../routes';
import type { LessonReference } from './lessons';

export const prepareLesson = (app: App, lesson: LessonReference) =>
  app.navigator.open(routes.sheetPreparation, { lesson });
