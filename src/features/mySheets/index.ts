/*
 * Fills the home screen's part for lesson sheets. Two elements go into the shared section
 * registry, each under its own key, and the sheets of the day are then set up from the app.
 */
import { createElement } from 'react';
import type { App } from '../../app';
import { homeSections } from '../home';
import { LastWorkSection } from './home/LastWorkSection';
import { PrepareSheetCard } from './home/PrepareSheetCard';
import { showSheetsOfDay } from './home/showSheetsOfDay';

export { LessonSheetButton } from './home/LessonSheetButton';

/** What the welcome screen has of lesson sheets. */
export function showSheetsAtHome(app: App): void {
  const sections = app.service(homeSections);
  sections.put('preparer_fiche', createElement(PrepareSheetCard));
  sections.put('dernier_travail', createElement(LastWorkSection));
  showSheetsOfDay(app);
}
