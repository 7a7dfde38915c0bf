/*
 * Puts the card on the home screen once loading was tried; a failed load does not stop it, as the
 * card draws nothing without a state.
 */
import { createElement } from 'react';
import type { App } from '../../app';
import { homeSections } from '../home';
import { DiscoverAppCard } from './DiscoverAppCard';
import { tutorials } from './tutorials';

export { TutorialsScreen } from './TutorialsScreen';

export async function showTutorialOfTheDay(app: App): Promise<void> {
  await app.service(tutorials).ensureLoaded();
  app.service(homeSections).put('tutoriels', createElement(DiscoverAppCard));
}
