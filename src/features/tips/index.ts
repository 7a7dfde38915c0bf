import { createElement } from 'react';
import type { App } from '../../app';
import { homeSections } from '../home';
import { tips } from './tips';
import { TipSection } from './TipSection';

/** The tip of the day comes to the welcome screen once it is known: nothing then moves. */
export async function showTipOfTheDay(app: App): Promise<void> {
  await app.service(tips).ensureLoaded();
  app.service(homeSections).put('bon_a_savoir', createElement(TipSection));
}

export const findableTips = async (app: App) => (await import('./allTips')).allTips(app);
