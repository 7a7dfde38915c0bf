/*
 * Puts the `HomeTools` element into the home sections service, under the name
 * `outils_pedagogiques`.
 */
import { createElement } from 'react';
import type { App } from '../../app';
import { homeSections } from '../home';
import { HomeTools } from './HomeTools';

export const showHomeTools = (app: App): void =>
  app.service(homeSections).put('outils_pedagogiques', createElement(HomeTools));
