import { createElement } from 'react';
import type { App } from '../../../app';
import type { SheetGiven } from './sheetEntry';

/** The marks of one pupil, typed one after the other; ends when the sheet is closed. */
export async function openMarkSheet(app: App, given: SheetGiven): Promise<void> {
  const { MarkSheet } = await import('./MarkSheet');
  await app.navigator.show(createElement(MarkSheet, given));
}
