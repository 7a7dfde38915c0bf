import { createElement } from 'react';
import type { App } from '../../app';
import { homeSections } from '../home';
import { DiscoverCard } from './DiscoverCard';
import { tutorials } from './tutorials';

export { TutorialList } from './TutorialList';

export async function showTutorialOfTheDay(app: App): Promise<void> {
  await app.service(tutorials).ensureLoaded();
  app.service(homeSections).put('tutoriels', createElement(DiscoverCard));
}
