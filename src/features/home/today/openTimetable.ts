import type { App } from '../../../app';
import type { Level } from '../../../core/levels';
import { routes } from '../../../routes';

export const openTimetable = (app: App, level: Level | undefined): void =>
  void app.navigator.open(routes.timetable, level ? { level } : {});
